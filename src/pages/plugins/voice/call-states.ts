/*
 * Merges news of calls into a list and turns changes of the list into bus notifications. `advance`
 * yields an update that puts a call into a list, or leaves the list alone if the news is out of
 * date. `callRecords` compares two lists and gives records for calls that came, were answered or
 * are gone. Both match calls by `callID`.
 */
import { NotificationConstants } from '#shared/channels/notification-constants';
import type { AppNotification } from '#shared/channels/types';
import type { Call, CallState, Sent } from '#shared/service-api/records';
import { upsert } from '../service/lists';
import type { Change } from '../service/live-data';
import { withSender } from '../service/names';

const { incomingCallReceived, incomingCallNotificationAnswered, incomingCallEnded } = NotificationConstants;

type CallRecord = AppNotification<
  typeof incomingCallReceived | typeof incomingCallNotificationAnswered | typeof incomingCallEnded
>;

export const callStateKeys: Record<CallState, string> = {
  ringing: 'PLUGINS.VOICE.RINGING',
  active: 'PLUGINS.VOICE.ACTIVE',
  ended: 'PLUGINS.VOICE.ENDED',
  declined: 'PLUGINS.VOICE.DECLINED',
  'answered-elsewhere': 'PLUGINS.VOICE.ANSWERED_ELSEWHERE',
  missed: 'PLUGINS.VOICE.MISSED',
};

export const isInCall = (calls: Call[]) => calls.some(({ state }) => state === 'active');

export const isOngoing = ({ state }: Call) => state === 'ringing' || state === 'active';

/**
 * Ranks the states for `advance`. The four final ones share rank 2, so one may replace another.
 */
const progress = ({ state }: Pick<Call, 'state'>) => (state === 'ringing' ? 0 : state === 'active' ? 1 : 2);

/** Answers and events travel apart and can overtake each other; a call never goes back to an earlier state, nor loses its caller. */
export function advance(call: Sent<Call>): Change<Call[]> {
  return (calls) => {
    const known = calls.find(({ callID }) => callID === call.callID);
    // With a call known as `active` (1), a late `ringing` (0) is dropped, while `ended` (2) goes
    // in. Equal ranks go in as well.
    return known && progress(known) > progress(call) ? calls : upsert(withSender(call, known?.from), 'callID')(calls);
  };
}

/** What the bus is to hear of the step from one list of ongoing calls to the next. */
export function callRecords(before: Call[], now: Call[]): CallRecord[] {
  // A call counts as ended once it is missing from `now`, whatever its last state was.
  const records: CallRecord[] = before
    .filter((call) => !now.some(({ callID }) => callID === call.callID))
    .map(({ callID }) => ({ type: incomingCallEnded, payload: callID }));
  for (const { callID, state, from } of now) {
    const former = before.find((call) => call.callID === callID)?.state;
    // A call first seen as `active` gives no record, and one that keeps its state isn't announced
    // again.
    if (state === 'ringing' && !former) {
      const { displayName, phoneNumber } = from;
      records.push({ type: incomingCallReceived, payload: { call: { callID, displayName, phoneNumber } } });
    } else if (state === 'active' && former === 'ringing') {
      records.push({ type: incomingCallNotificationAnswered, payload: callID });
    }
  }
  return records;
}
