/*
 * Ties each type of the app notification bus to its payload and derives the types that senders and
 * receivers use from that one table. An entry is either a valibot schema, which is run on what a
 * page sends, or a `typed` marker, which exists for the compiler alone. `PayloadOf` reads the type
 * out of either kind, `BusPayload` looks it up by bus type, and `AppNotification` and
 * `PayloadArgument` build on that. The whole table then becomes the check of a single channel in
 * `busChannels`.
 */
import * as v from 'valibot';
import * as missed from '../missed-events';
import type { ChatNotice, ContactCenterNoticePayload, TextNotice, VoicemailNotice } from '../notices';
import { NotificationConstants } from '../notification-constants';
import * as update from '../update';
import { message, push, type Typed, typed } from './kinds';
import { address, count, name, record, typedRecord } from './values';

/**
 * Ids come as numbers or as names, so compare them with care: 7 and "7" both pass and are not
 * strictly equal.
 */
const callId = v.union([name, v.number()]);
const webAddress = v.pipe(address, v.regex(/^https?:\/\//i), v.url());
/**
 * A payload of undefined is what makes `payload` optional in the types below, so such a type can
 * be sent without one.
 */
const nothing = typed<undefined>();
/**
 * `callID` is required. The two texts may be missing, but null is not a string and fails the
 * check, and with it the notice.
 */
const callNotice = v.object({
  call: v.object({ callID: callId, displayName: v.optional(v.string()), phoneNumber: v.optional(v.string()) }),
});
const contactCenterNotice = typed<ContactCenterNoticePayload>();
const interaction = typed<{ id: string }>();

export type CallId = v.InferInput<typeof callId>;

/**
 * The payload of each bus type: with a check where the main process reads what a page sent. All others, most of the
 * popup's notices and actions among them, pass unread.
 */
const busPayloads = {
  [NotificationConstants.authenticationOnAuthenticating]: record({ isLogin: v.boolean(), redirectUrl: webAddress }),
  [NotificationConstants.authenticationOnAuthenticated]: nothing,
  [NotificationConstants.authenticationOnStateChange]: v.pipe(name, v.nonEmpty()),
  [NotificationConstants.authenticationAuthCode]: typed<{ searchParams: string; codeVerifier?: string }>(),
  [NotificationConstants.authenticationAuthError]: typed<Error>(),

  [NotificationConstants.incomingCallReceived]: callNotice,
  [NotificationConstants.incomingCallNotificationUpdated]: callNotice,
  [NotificationConstants.incomingCallNotificationAnswered]: callId,
  [NotificationConstants.incomingCallEnded]: callId,

  [NotificationConstants.appTextMessage]: typed<TextNotice>(),
  [NotificationConstants.chatMessage]: typed<ChatNotice>(),
  [NotificationConstants.voicemailPopupNotification]: typed<VoicemailNotice>(),
  [NotificationConstants.voicemailSoundNotification]: nothing,
  [NotificationConstants.ccaIncomingCall]: contactCenterNotice,
  [NotificationConstants.ccaIncomingCallNotificationUpdated]: contactCenterNotice,
  [NotificationConstants.ccaIncomingChat]: contactCenterNotice,
  [NotificationConstants.ccaIncomingChatMessage]: contactCenterNotice,
  [NotificationConstants.ccaIncomingEmail]: contactCenterNotice,

  [NotificationConstants.showApp]: nothing,
  [NotificationConstants.selectCall]: typed<CallId>(),
  [NotificationConstants.answerCall]: typed<CallId>(),
  [NotificationConstants.declineCall]: typed<CallId>(),
  [NotificationConstants.openChat]: typed<{ conversationId: string }>(),
  [NotificationConstants.voicemailOpen]: typed<{ voicemailId: string }>(),
  [NotificationConstants.openCcaCall]: interaction,
  [NotificationConstants.openCcaChat]: interaction,
  [NotificationConstants.openCcaEmail]: interaction,

  [missed.missedCalls]: count,
  [missed.unreadChats]: count,
  [missed.unreadCompanySms]: count,
  [missed.voicemailUnreadChanged]: count,
  [missed.appResetNotifications]: nothing,

  [NotificationConstants.appBeforeQuit]: nothing,
  [NotificationConstants.ipcInitialized]: nothing,
  [NotificationConstants.restartWithDiagnostics]: nothing,
  [NotificationConstants.loggerRotated]: nothing,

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

/**
 * A schema yields its input type, which is what the sender writes before any transformation. A
 * marker yields the type inside its one-element tuple; the tuple lets a payload of undefined be
 * told apart from a marker without a type.
 */
type PayloadOf<Declared> = Declared extends v.GenericSchema
  ? v.InferInput<Declared>
  : Declared extends Typed<infer Payload>
    ? Payload
    : never;

/**
 * A type outside the table gives unknown, and so does plain `string`. As undefined fits into
 * unknown, `AppNotification` without an argument ends up with an optional payload, whereas
 * `update.PROGRESS` gives number and makes the payload required.
 */
export type BusPayload<Type extends string> = Type extends keyof typeof busPayloads
  ? PayloadOf<(typeof busPayloads)[Type]>
  : unknown;

/** A record of the app notification bus: of any type, or of the given ones with their payloads. */
export type AppNotification<Type extends string = string> = Type extends unknown
  ? undefined extends BusPayload<Type>
    ? { type: Type; payload?: BusPayload<Type> }
    : { type: Type; payload: BusPayload<Type> }
  : never;

/** The rest parameter of a `notify(type, ...payload)`. */
export type PayloadArgument<Type extends string> =
  undefined extends BusPayload<Type> ? [payload?: BusPayload<Type>] : [payload: BusPayload<Type>];

/**
 * Both directions share one channel: records from a page are checked against the table, while
 * records pushed to a page carry just their type.
 */
export const busChannels = {
  [NotificationConstants.appNotification]: {
    ...message(typedRecord(busPayloads)),
    ...push<[notification: AppNotification]>(),
  },
};
