/*
 * Declares the payloads of the update flow, from the check through download to install. Requests
 * to check and to cancel are tested by a schema; results, progress and failures carry a type
 * alone, so their readers get them unread.
 */
import * as v from 'valibot';
import * as update from '../../update';
import { nothing, typed } from '../kinds';
import { name, record } from '../values';

export const updatePayloads = {
  [update.CHECK_REQUEST]: record({
    channel: v.optional(name),
    additionalHeaders: v.optional(v.record(name, v.string())),
  }),
  [update.CHECK_RESULT]: typed<{ isAvailable: boolean; update?: { version: string; channel?: string } }>(),
  [update.DOWNLOAD]: nothing,
  [update.PROGRESS]: typed<number>(),
  [update.DOWNLOADED]: nothing,
  [update.CANCEL]: record({ initiator: name }),
  [update.CANCELLED]: nothing,
  [update.INSTALL]: nothing,
  [update.FAILED]: typed<string>(),
  [update.NETWORK_ERROR]: typed<unknown>(),
  [update.CUSTOM_CHANNEL_REQUEST]: nothing,
  [update.CUSTOM_CHANNEL_RESULT]: typed<string | undefined>(),
};
