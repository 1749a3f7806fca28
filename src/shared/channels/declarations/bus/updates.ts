import * as update from '../../update';
import { nothing, typed } from '../kinds';

export const updatePayloads = {
  [update.CHECK_REQUEST]: typed<{ channel?: string; additionalHeaders?: Record<string, string> }>(),
  [update.CHECK_RESULT]: typed<{ isAvailable: boolean; update?: { version: string; channel?: string } }>(),
  [update.DOWNLOAD]: nothing,
  [update.PROGRESS]: typed<number>(),
  [update.DOWNLOADED]: nothing,
  [update.CANCEL]: typed<{ initiator: string }>(),
  [update.CANCELLED]: nothing,
  [update.INSTALL]: nothing,
  [update.FAILED]: typed<string>(),
  [update.NETWORK_ERROR]: typed<unknown>(),
  [update.CUSTOM_CHANNEL_REQUEST]: nothing,
  [update.CUSTOM_CHANNEL_RESULT]: typed<string | undefined>(),
};
