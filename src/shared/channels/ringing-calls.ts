import { appResetNotifications } from './missed-events';
import { NotificationConstants as Bus } from './notification-constants';
import type { AppNotification, CallId } from './types';

/** What announces a call, on the phone or from a queue, with all that is known by now of the caller. */
export type RingingCall = AppNotification<typeof Bus.incomingCallReceived | typeof Bus.ccaIncomingCall>;

type CallRecord =
  | RingingCall
  | AppNotification<typeof Bus.incomingCallNotificationUpdated | typeof Bus.ccaIncomingCallNotificationUpdated>;

const updateTypes: readonly string[] = [Bus.incomingCallNotificationUpdated, Bus.ccaIncomingCallNotificationUpdated];
const callTypes: readonly string[] = [Bus.incomingCallReceived, Bus.ccaIncomingCall, ...updateTypes];

const callClosingNotificationTypes: readonly string[] = [Bus.incomingCallNotificationAnswered, Bus.incomingCallEnded];

const isCallRecord = (record: AppNotification): record is CallRecord => callTypes.includes(record.type);

/** It tells more of a call that rings, and makes none ring. */
export const isCallUpdate = ({ type }: AppNotification) => updateTypes.includes(type);

/** The call that a bus record announces or updates; none if the record is malformed. */
export function callIdOf(record: AppNotification): CallId | undefined {
  if (!isCallRecord(record)) return undefined;
  const { call, id }: { call?: { callID: CallId } | null; id?: CallId } = record.payload ?? {};
  return call ? call.callID : id;
}

/** Whether a call rings no more after a bus record. A host page that starts announces its calls anew. */
export function endsRinging({ type, payload }: AppNotification, callId: CallId | undefined): boolean {
  if (type === appResetNotifications || type === Bus.ipcInitialized) return true;
  return callClosingNotificationTypes.includes(type) && payload === callId;
}

/** The calls that ring after the next bus record, the newest last: the same list if it changes nothing. */
export function ringingAfter(calls: RingingCall[], record: AppNotification): RingingCall[] {
  const id = callIdOf(record);
  if (id === undefined) {
    const ringing = calls.filter((call) => !endsRinging(record, callIdOf(call)));
    return ringing.length < calls.length ? ringing : calls;
  }
  const place = calls.findIndex((call) => callIdOf(call) === id);
  if (place < 0) return isCallUpdate(record) ? calls : [...calls, record as RingingCall];
  return calls.with(place, { ...calls[place], payload: record.payload } as RingingCall);
}
