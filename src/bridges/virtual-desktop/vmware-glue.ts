/*
 * Starts the VMware Horizon kit if the page has one, and keeps a flag on the window in step with
 * its connection events. On connecting it also logs the versions of the parts involved.
 */
import { createGlueLog } from './glue-log';

const versionFields = [
  'haVersion',
  'hcVersion',
  'shimVersion',
  'webrtcClientVer',
  'webRTCRedirAgentVersion',
  'webRTCRedirClientVersion',
] as const;

interface HorizonEvent {
  event: string;
  version?: Partial<Record<(typeof versionFields)[number], string>>;
}

interface VMwareKit {
  initSDK(options: object, name: string, onEvent: (event: HorizonEvent) => void): unknown;
}

const log = createGlueLog('[VMware Horizon]');

/** Hands the kit what it needs to reach the Horizon client, and tells the page whether it has. */
export function initializeVMware(wssPortNumber: string, clientId: string): void {
  const kit: VMwareKit | undefined = Reflect.get(window, 'VMwareWebRtcRedirectionAPI');
  if (!kit) return;
  // Set before initSDK, so that both functions are there as soon as the kit looks for them. They
  // are async and give their values as promises.
  Object.assign(window, { getHorizonWSSPort: async () => wssPortNumber, getHorizonClientID: async () => clientId });
  kit.initSDK({}, 'Initialize Application SDK', onEvent);
}

function onEvent({ event, version }: HorizonEvent): void {
  if (event === 'vdiClientDisconnected') Object.assign(window, { isVdiClientConnected: false });
  // Events other than connecting end here, a disconnection after its flag has been cleared.
  if (event !== 'vdiClientConnected') return;
  Object.assign(window, { isVdiClientConnected: true });
  const versions = versionFields.map((field) => [field, version?.[field]]);
  // One missing or empty version is enough for nothing to be logged.
  if (versions.every(([, value]) => value)) log.system('Client connected', Object.fromEntries(versions));
}
