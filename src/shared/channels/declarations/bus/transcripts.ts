/*
 * Declares the checked payloads for the transcripts window. Opening needs a call id, token and
 * address, an update needs id and status, and closing may leave out the id.
 */
import * as v from 'valibot';
import { TranscriptsNotificationEvents } from '../../transcripts';
import { name, record, token, webAddress } from '../values';

const windowProps = record({ callId: name, authToken: token, url: webAddress, status: v.optional(name) });

export type TranscriptsWindowProps = v.InferInput<typeof windowProps>;

export const transcriptPayloads = {
  [TranscriptsNotificationEvents.OpenTranscripts]: windowProps,
  [TranscriptsNotificationEvents.CloseTranscripts]: record({ callId: v.optional(name) }),
  [TranscriptsNotificationEvents.UpdateTranscriptsStatus]: record({ callId: name, status: name }),
};
