/*
 * Replaces the MediaStream constructor: with the feature on, the kit makes the stream, otherwise
 * the page's own constructor does. Either way the stream's addTrack also enables the track.
 */
import { type CitrixKit, log } from './kit';

export function configureMediaStream(kit: CitrixKit): void {
  window.MediaStream = new Proxy(MediaStream, {
    construct(PageMediaStream, args) {
      const stream: MediaStream = kit.isFeatureOn('webrtc1.0')
        ? kit.createMediaStream(...args)
        : Reflect.construct(PageMediaStream, args);
      log.debug('New media stream created', { streamId: stream.id });

      // Kept before the override, which would otherwise call itself.
      const addTrack = stream.addTrack.bind(stream);
      stream.addTrack = (track) => {
        addTrack(track);
        track.enabled = true;
        log.debug('Added track to media stream', { trackId: track.id, streamId: stream.id });
      };
      return stream;
    },
  });
}
