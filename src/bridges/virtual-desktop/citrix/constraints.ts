/**
 * Translates the page's media constraints into the older form, in which a mandatory record carries
 * plain minimums and maximums. isScreenCapture reads that record to tell a screen from a camera.
 * updateMediaConstraints then writes the record for cameras and microphones, while
 * updateDisplayConstraints goes the other way and builds standard ranges out of it for a screen.
 */
type Range = { min?: number; max?: number };
type DeviceId = string | { exact?: string };

interface VideoConstraints {
  deviceId?: DeviceId;
  width?: Range;
  height?: Range;
  frameRate?: Range | number;
  mandatory?: Record<string, unknown>;
}

export interface Constraints {
  audio?: boolean | { deviceId?: DeviceId };
  video?: boolean | VideoConstraints;
}

const defaultFrameRate = 30;
const screenFrameRate = 15;

const exactOf = (deviceId?: DeviceId) => (typeof deviceId === 'object' ? deviceId.exact : deviceId);
const mandatoryOf = ({ video }: Constraints) => (typeof video === 'object' ? video.mandatory : undefined);

export function isScreenCapture(constraints: Constraints): boolean {
  return mandatoryOf(constraints)?.chromeMediaSource !== undefined;
}

/** The kit knows only the older form of constraints. Changes the record in place. */
export function updateMediaConstraints(constraints: Constraints): Constraints {
  const { audio, video } = constraints;
  if (audio === false) delete constraints.audio;
  // { exact: 'mic1' } becomes 'mic1'. An object without an exact id stays as it is.
  if (typeof audio === 'object' && exactOf(audio.deviceId)) audio.deviceId = exactOf(audio.deviceId);

  // A record that is already there is kept. { width: { max: 1280 } } turns into maxWidth 1280 with
  // maxFrameRate 30, and true into the default rate alone.
  if (!video) delete constraints.video;
  else if (!mandatoryOf(constraints)) constraints.video = { mandatory: toMandatory(video === true ? {} : video) };
  return constraints;
}

function toMandatory({ deviceId, width, height, frameRate }: VideoConstraints) {
  return {
    sourceId: exactOf(deviceId),
    minWidth: width?.min,
    maxWidth: width?.max,
    minHeight: height?.min,
    maxHeight: height?.max,
    maxFrameRate: (typeof frameRate === 'object' ? frameRate.max : frameRate) ?? defaultFrameRate,
  };
}

export function updateDisplayConstraints(constraints: Constraints): object {
  // Without a mandatory record both maximums are undefined.
  const { maxWidth, maxHeight } = mandatoryOf(constraints) ?? {};
  return {
    ...constraints,
    video: { frameRate: screenFrameRate, width: { max: maxWidth }, height: { max: maxHeight } },
  };
}
