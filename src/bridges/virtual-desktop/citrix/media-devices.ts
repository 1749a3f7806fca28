/*
 * Replaces the page's device methods with ones that wait for the gate's promise and then ask the
 * Citrix kit. Requests for a screen go to getDisplayMedia, others to getUserMedia, each with its
 * constraints rewritten first. Audio output stays with the page's own elements, so setSinkId
 * translates a kit id into a page id.
 */
import type { ConnectedGate } from './connected-gate';
import { type Constraints, isScreenCapture, updateDisplayConstraints, updateMediaConstraints } from './constraints';
import { type CitrixKit, type Failure, firstAnswer, log, type Success } from './kit';

export function configureMediaDevices(kit: CitrixKit, gate: ConnectedGate): void {
  const { mediaDevices } = navigator;
  // Must be taken before the assignment below replaces the method, or configureAudioOutput would
  // compare the kit's list with itself. It is bound because it is later called without its object.
  const enumeratePageDevices = mediaDevices.enumerateDevices.bind(mediaDevices);
  const getUserMedia = (constraints: Constraints) =>
    gate.citrixConnectedPromise.then(() => handleGetUserMedia(kit, constraints));

  Object.assign(mediaDevices, {
    enumerateDevices: () => gate.citrixConnectedPromise.then(() => kit.enumerateDevices()),
    getUserMedia,
  });
  // The older form with callbacks shares the promise version above, and so its waiting too.
  Object.assign(navigator, {
    getUserMedia(constraints: Constraints, success: Success<MediaStream>, failure: Failure) {
      getUserMedia(constraints).then(success, failure);
    },
  });
  configureAudioOutput(enumeratePageDevices);
}

function handleGetUserMedia(kit: CitrixKit, constraints: Constraints): Promise<MediaStream> {
  if (isScreenCapture(constraints)) return kit.getDisplayMedia(updateDisplayConstraints(constraints));
  return firstAnswer((success, failure) => kit.getUserMedia(updateMediaConstraints(constraints), success, failure));
}

/** The page now learns the ids of the user's devices, while its elements still play on those of the virtual desktop. */
function configureAudioOutput(enumeratePageDevices: () => Promise<MediaDeviceInfo[]>): void {
  const { setSinkId } = HTMLMediaElement.prototype;
  HTMLMediaElement.prototype.setSinkId = async function (sinkId) {
    try {
      // The id may already be one of the page's. Only the error for an unknown device leads on to
      // the translation.
      return await setSinkId.call(this, sinkId);
    } catch (error) {
      if ((error as Error).message !== 'Requested device not found') throw error;
    }
    // The second list comes from the replaced method, hence from the kit.
    const [pageDevices, kitDevices] = await Promise.all([
      enumeratePageDevices(),
      navigator.mediaDevices.enumerateDevices(),
    ]);
    const wanted = kitDevices.find(({ deviceId }) => deviceId === sinkId);
    // A page label 'Headset' matches a kit label 'Headset (USB)' of the same kind. If the kit
    // doesn't know the id, nothing is found.
    const found = pageDevices.find(({ label, kind }) => kind === wanted?.kind && wanted.label.startsWith(label));
    log.debug('[HTMLMediaElement] Trying to find device', {
      sinkId,
      citrixDevice: { label: wanted?.label, id: wanted?.deviceId },
      originalDevice: { label: found?.label, id: found?.deviceId },
    });
    // With no match the same id is tried again, and the caller gets that call's result or error.
    return setSinkId.call(this, found?.deviceId ?? sinkId);
  };
}
