/*
 * Declares the transcripts window's token request, whose reply may be undefined, and the push of
 * call status.
 */
import { TranscriptsAuthQueries, TranscriptsWindowIpcEvents } from '../transcripts';
import { push, request } from './kinds';

export const transcriptChannels = {
  [TranscriptsAuthQueries.GetAuthToken]: request().replies<string | undefined>(),
  [TranscriptsWindowIpcEvents.CallStatusUpdated]: push<[status: string]>(),
};
