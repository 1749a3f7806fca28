/*
 * Declares the payloads of the phone call notices, which are checked, and of the user's answers to
 * them, which pass on their type alone.
 */
import * as v from 'valibot';
import { NotificationConstants } from '../../notification-constants';
import { typed } from '../kinds';
import { name } from '../values';

const callId = v.union([name, v.number()]);

export type CallId = v.InferInput<typeof callId>;

/** A call must ring whatever is known of the caller, so nothing but its id is checked. */
const callNotice: v.GenericSchema<{
  /**
   * This type promises more than the schema tests: a `displayName` of 42 would pass at run time,
   * so a reader should not count on a string.
   */
  call: { callID: CallId; displayName?: string | null; phoneNumber?: string | null };
}> = v.object({ call: v.object({ callID: callId }) });

export const callPayloads = {
  [NotificationConstants.incomingCallReceived]: callNotice,
  [NotificationConstants.incomingCallNotificationUpdated]: callNotice,
  [NotificationConstants.incomingCallNotificationAnswered]: callId,
  [NotificationConstants.incomingCallEnded]: callId,

  [NotificationConstants.selectCall]: typed<CallId>(),
  [NotificationConstants.answerCall]: typed<CallId>(),
  [NotificationConstants.declineCall]: typed<CallId>(),
};
