/*
 * Declares the payloads for starting, focusing, ending and reporting on meetings. Most are checked
 * by one of two shared records; the `typed` ones pass unread.
 */
import * as v from 'valibot';
import * as meetings from '../../meetings';
import { nothing, typed } from '../kinds';
import { address, name, record, token, webAddress } from '../values';

/**
 * Also the payload of `meetingCantLoadEvent`, so a change here alters the failure report too.
 * `authToken` may be missing but not null, whereas `AuthTokenUpdated` accepts null as well.
 */
const start = record({ meetingId: address, loginUrl: address, title: name, authToken: v.optional(token) });
const ofMeeting = record({ meetingId: address });

export type StartMeetingPayload = v.InferInput<typeof start>;

export const meetingPayloads = {
  [meetings.startMeetingEvent]: start,
  [meetings.focusMeetingEvent]: ofMeeting,
  [meetings.endMeetingEvent]: ofMeeting,
  [meetings.checkMeetingEvent]: ofMeeting,
  [meetings.meetingLogoutEvent]: nothing,
  [meetings.openWindowEvent]: webAddress,
  [meetings.AuthEvents.AuthTokenUpdated]: v.nullish(token),

  [meetings.meetingError]: typed<unknown>(),

  [meetings.meetingLoadedSuccessfullyEvent]: ofMeeting,
  [meetings.meetingCantLoadEvent]: start,
  [meetings.meetingEndedEvent]: ofMeeting,
  [meetings.meetingLeftEvent]: ofMeeting,
  [meetings.startMeetingByUrlEvent]: typed<string>(),
  [meetings.meetingHandleLaunchToken]: typed<{ loginUrl: string }>(),
  [meetings.openMeetingWithoutAuthorization]: typed<{ meetingId: string; loginUrl: string }>(),
};
