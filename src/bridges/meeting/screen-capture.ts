import { DesktopCapturerQueries } from '#shared/channels/meetings';
import { channels } from '../common/channels';

interface DesktopVideo {
  mandatory?: { chromeMediaSource?: string; chromeMediaSourceId?: string };
}

const watchIntervalMs = 1000;

/** A track that the page stops raises no event. */
function whenEnded(stream: MediaStream, action: () => void): void {
  const tracks = stream.getVideoTracks();
  const timer = setInterval(() => {
    if (tracks.some(({ readyState }) => readyState === 'live')) return;
    clearInterval(timer);
    action();
  }, watchIntervalMs);
}

/** Lets `getUserMedia` take the ids of `desktopCapturer.getSources`, which the browser itself doesn't know. */
export function acceptCaptureSources(): void {
  const { mediaDevices } = navigator;
  // Absent outside a secure context.
  if (!mediaDevices) return;
  const getUserMedia = mediaDevices.getUserMedia.bind(mediaDevices);

  mediaDevices.getUserMedia = async (constraints) => {
    const { mandatory } = (constraints?.video ?? {}) as DesktopVideo;
    if (mandatory?.chromeMediaSource !== 'desktop' || !mandatory.chromeMediaSourceId) return getUserMedia(constraints);

    const streamId = await channels.invoke(DesktopCapturerQueries.StartSharing, mandatory.chromeMediaSourceId);
    const release = () => void channels.invoke(DesktopCapturerQueries.StopSharing, streamId);
    try {
      const video = { mandatory: { ...mandatory, chromeMediaSourceId: streamId } } as MediaTrackConstraints;
      const stream = await getUserMedia({ video });
      whenEnded(stream, release);
      return stream;
    } catch (error) {
      release();
      throw error;
    }
  };
}
