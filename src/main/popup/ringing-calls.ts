/*
 * Reduces the stream of notifications to a list of the calls still ringing, in order of arrival.
 * Each relevant record yields a new list and leaves the earlier one untouched; before the first
 * such record nothing is emitted.
 */
import { type Observable, scan } from 'rxjs';
import { appResetNotifications } from '#shared/channels/missed-events';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { ofBusType } from '#shared/channels/of-bus-type';
import type { AppNotification } from '#shared/channels/types';

const {
  incomingCallReceived,
  incomingCallNotificationUpdated,
  incomingCallNotificationAnswered,
  incomingCallEnded,
  ipcInitialized,
} = NotificationConstants;

export type RingingCall = AppNotification<typeof incomingCallReceived>;

/** The records of the calls that still ring, after each change. A host page that starts announces its calls anew. */
export function ringingCalls(notification$: Observable<AppNotification>): Observable<RingingCall[]> {
  return notification$.pipe(
    ofBusType(
      incomingCallReceived,
      incomingCallNotificationUpdated,
      incomingCallNotificationAnswered,
      incomingCallEnded,
      appResetNotifications,
      ipcInitialized,
    ),
    scan((calls, record): RingingCall[] => {
      if (record.type === incomingCallReceived) return [...calls, record];
      if (record.type === incomingCallNotificationUpdated) {
        const { payload } = record;
        // Only the payload is replaced, so the call keeps its type and its place. An update for a
        // call not in the list changes nothing.
        return calls.map((call) => (call.payload.call.callID === payload.call.callID ? { ...call, payload } : call));
      }
      if (record.type === appResetNotifications || record.type === ipcInitialized) return [];
      // An answered or ended record carries the bare call ID as its payload: with calls 1 and 2
      // ringing, the payload 1 leaves only 2.
      return calls.filter(({ payload }) => payload.call.callID !== record.payload);
    }, [] as RingingCall[]),
  );
}
