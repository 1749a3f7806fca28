/*
 * Patches the prototype of the kit's connection once, then puts a proxy in place of
 * RTCPeerConnection that constructs the kit's connections instead. The patched methods return
 * promises where the kit expects callbacks, and both wrappers share answerOf for logging failures.
 * Event handlers are set on each new connection, listener methods and senders on the prototype.
 */
import { configureConnectionEventHandlers, configureEventListenerMethods } from './connection-events';
import { type CitrixKit, type Failure, firstAnswer, type KitConnection, log, type Success } from './kit';

/** Gives the kit's connection the standard's form, and puts it in the place of the page's own. */
export function configureCitrixPeerConnection(kit: CitrixKit): void {
  const { prototype } = kit.CitrixPeerConnection;
  // The two groups differ in where the kit takes its callbacks: before the options here, after the
  // description below.
  promisifyArgsLast(prototype, 'createAnswer');
  promisifyArgsLast(prototype, 'createOffer');
  promisifyArgsFirst(prototype, 'setRemoteDescription', takesRemoteDescription);
  promisifyArgsFirst(prototype, 'setLocalDescription');
  configureEventListenerMethods(prototype);
  configureSenders(prototype);

  window.RTCPeerConnection = new Proxy(RTCPeerConnection, {
    construct(_PagePeerConnection, [configuration]) {
      const sdpSemantics = kit.isFeatureOn('webrtc1.0') ? 'unified' : 'plan-b';
      // The page's configuration is spread first, so the two settings after it win over any of the
      // same name.
      const connection = new kit.CitrixPeerConnection({ ...configuration, sdpSemantics, enableDtlsSrtp: true });
      configureConnectionEventHandlers(connection);
      log.debug('[Connection] created', { connectionId: connection.oid });
      return connection;
    },
  });
}

function promisifyArgsLast(prototype: KitConnection, methodName: string): void {
  // The kit's method is read before it is overwritten, since the wrapper calls it.
  const method = Reflect.get(prototype, methodName);
  Reflect.set(prototype, methodName, function (this: KitConnection, options?: object) {
    return answerOf('[promisifyArgsLast]', methodName, (success, failure) =>
      method.call(this, success, failure, { ...options, video: {}, audio: {} }),
    );
  });
}

function promisifyArgsFirst(
  prototype: KitConnection,
  methodName: string,
  precondition?: typeof takesRemoteDescription,
) {
  const method = Reflect.get(prototype, methodName);
  Reflect.set(prototype, methodName, async function (this: KitConnection, description?: RTCSessionDescriptionInit) {
    // A description that is turned down resolves with undefined, and the kit never hears of it.
    if (precondition && !precondition(this, description)) return undefined;
    return answerOf('[promisifyArgsFirst]', methodName, (success, failure) =>
      method.call(this, description, success, failure),
    );
  });
}

function answerOf(wrapper: string, methodName: string, call: (success: Success<unknown>, failure: Failure) => unknown) {
  // Logs the failure and throws it again, so the page's own handling still runs.
  return firstAnswer(call).catch((error) => {
    log.error(`${wrapper} Error occurred`, { methodName, errorMessage: error?.message });
    throw error;
  });
}

function takesRemoteDescription({ iceConnectionState, oid }: KitConnection, description?: RTCSessionDescriptionInit) {
  log.debug('[Connection] setRemoteDescription validator', {
    iceConnectionState,
    connectionId: oid,
    descriptionType: description?.type,
  });
  // Once the ICE state has left 'new', a further remote description is passed over.
  return iceConnectionState === 'new';
}

function configureSenders(prototype: KitConnection): void {
  const { getSenders } = prototype;
  prototype.getSenders = function () {
    const senders = getSenders.call(this);
    for (const { dtmf } of senders) {
      // Skips senders without dtmf, and those given the method by an earlier call of getSenders.
      if (!dtmf || 'addEventListener' in dtmf) continue;
      // A listener for 'tonechange' is stored as ontonechange, the property through which the kit
      // can call it.
      Reflect.set(dtmf, 'addEventListener', (name: string, listener: unknown) =>
        Reflect.set(dtmf, `on${name}`, listener),
      );
    }
    return senders;
  };
}
