import { ConnectedGate } from './citrix/connected-gate';
import { type CitrixEvent, type CitrixKit, log } from './citrix/kit';
import { configureMediaDevices } from './citrix/media-devices';
import { configureMediaStream } from './citrix/media-stream';
import { configureCitrixPeerConnection } from './citrix/peer-connection';

/** Puts the Citrix kit in place of the page's own media streams, devices and peer connections. */
export function initializeCitrix(): void {
  const kit: CitrixKit | undefined = Reflect.get(window, 'CitrixWebRTC');
  if (!kit || Object.getOwnPropertyNames(kit).length === 0) {
    log.error('Expected CitrixWebRTC to be defined before initialization');
    return;
  }
  const gate = new ConnectedGate();
  kit.setVMEventCallback((event) => onEvent(event, gate));
  Object.assign(window, { getCitrixWebrtcRedir: async () => '1' });
  configureMediaStream(kit);
  configureMediaDevices(kit, gate);
  configureCitrixPeerConnection(kit);
  log.debug('Citrix configuration end');
}

function onEvent({ event, version, reason, msg }: CitrixEvent, gate: ConnectedGate): void {
  if (event === 'vdiClientConnected') {
    gate.resolveCitrixConnected();
    log.system('VMClient successfully connected', {
      redirectionSdk: version?.type_script,
      clientRedirectionEngine: version?.webrpc,
      citrixWorkspaceApp: version?.receiver,
      nativeWebRTC: version?.webrtc_codecs,
    });
    Object.assign(window, { isVdiClientConnected: true });
  } else if (event === 'vdiClientDisconnected') {
    gate.resetCitrixConnectedPromise();
    log.debug('VMClient disconnected', { reasonMessage: msg, reason });
  }
}
