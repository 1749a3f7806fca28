import type { PushListener } from '#shared/channels/preloaded-api';
import { TranscriptsAuthQueries, TranscriptsWindowIpcEvents } from '#shared/channels/transcripts';
import { bridge } from '#shell/bridge';
import { channels } from './common/channels';

const { CallStatusUpdated } = TranscriptsWindowIpcEvents;

const members = {
  getAuthToken: () => channels.invoke(TranscriptsAuthQueries.GetAuthToken),
  /** For the next status only. */
  onCallStatusUpdated: (callback: PushListener<typeof CallStatusUpdated>) => channels.once(CallStatusUpdated, callback),
};

// Older pages look below `remote`.
bridge.publish('preloadedApi', { ...members, remote: members });
