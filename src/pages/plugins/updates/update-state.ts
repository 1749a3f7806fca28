/*
 * Works out the updater's next state from the present one and a bus record, without side effects.
 * `UpdatesApi` feeds it the update records in turn and stores the result in its signal. The steps
 * `managed` and `failed` don't come from here but are set there.
 */
import type { AppNotification, BusType } from '#shared/channels/types';
import * as update from '#shared/channels/update';

export type UpdateState =
  | { step: 'unknown' | 'managed' | 'checking' | 'current' | 'unreachable' | 'downloaded' | 'installing' | 'failed' }
  | { step: 'available'; version: string }
  | { step: 'downloading'; version: string; percent: number }
  | { step: 'refused'; reason: string };

/** Follows the requests and the main process's answers, which all travel on the bus. */
export function nextUpdateState(state: UpdateState, record: AppNotification<BusType>): UpdateState {
  // Unknown to a page that was reloaded during the download.
  const version = 'version' in state ? state.version : '';
  switch (record.type) {
    case update.CUSTOM_CHANNEL_REQUEST:
      return { step: 'checking' };
    case update.CHECK_RESULT:
      return record.payload.update
        ? { step: 'available', version: record.payload.update.version }
        : { step: 'current' };
    case update.DOWNLOAD:
      return { step: 'downloading', version, percent: 0 };
    case update.PROGRESS:
      return { step: 'downloading', version, percent: record.payload };
    case update.CANCELLED:
      // After cancelling the download of 1.1.0, that version is on offer again; without a known
      // version the step falls back to `unknown`.
      return version ? { step: 'available', version } : { step: 'unknown' };
    case update.DOWNLOADED:
      return { step: 'downloaded' };
    case update.INSTALL:
      return { step: 'installing' };
    case update.FAILED:
      return { step: 'refused', reason: record.payload };
    case update.NETWORK_ERROR:
      return { step: 'unreachable' };
    default:
      // Returns the same object, so a signal holding it doesn't notify.
      return state;
  }
}
