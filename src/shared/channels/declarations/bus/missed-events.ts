/*
 * Has the missed and unread figures checked with `count`, while the reset carries no payload.
 */
import * as missed from '../../missed-events';
import { nothing } from '../kinds';
import { count } from '../values';

export const missedEventPayloads = {
  [missed.missedCalls]: count,
  [missed.unreadChats]: count,
  [missed.unreadCompanySms]: count,
  [missed.voicemailUnreadChanged]: count,
  [missed.appResetNotifications]: nothing,
};
