/*
 * Describes for each presence status how it looks, which text names it and which notifications may
 * pop up or sound. The rows share three ready-made handlers, and statusOf turns a contact's
 * optional presence into a key that the table is sure to have.
 */
import type { StrellPresenceState } from '#pages/kit/presence';
import type { Contact, PresenceStatus } from '#shared/service-api/records';

export type NotificationSource =
  'chat' | 'call' | 'voicemail' | 'contactCenterAgentCall' | 'contactCenterAgentChat' | 'contactCenterAgentEmail';

/** Which sources may pop up, and which may sound. */
export type NotificationHandler = Record<'visible' | 'sound', Record<NotificationSource, boolean>>;

/**
 * Two switches cover six sources, and voicemail goes with the others, not with the calls. For
 * example, sources(true, false) gives true for call and contactCenterAgentCall, and false for
 * chat, voicemail and the agent's chats and e-mails.
 */
const sources = (calls: boolean, others: boolean) => ({
  call: calls,
  contactCenterAgentCall: calls,
  chat: others,
  voicemail: others,
  contactCenterAgentChat: others,
  contactCenterAgentEmail: others,
});

/**
 * Several rows below point to the same handler object, so changing one in place would change every
 * status that uses it.
 */
const everything: NotificationHandler = { visible: sources(true, true), sound: sources(true, true) };
const onlyCallsSound: NotificationHandler = { visible: sources(true, true), sound: sources(true, false) };
const nothing: NotificationHandler = { visible: sources(false, false), sound: sources(false, false) };

/**
 * The Record type makes the compiler demand a row for each PresenceStatus. A similar look doesn't
 * mean the same handler: busy silences everything but calls, while agent_busy and agent_oncall
 * look busy and still let all sources sound.
 */
export const presences: Record<
  PresenceStatus,
  { look: StrellPresenceState; textKey: string; handler: NotificationHandler }
> = {
  online: { look: 'online', textKey: 'STRELL.ONLINE', handler: everything },
  away: { look: 'away', textKey: 'STRELL.AWAY', handler: everything },
  busy: { look: 'busy', textKey: 'STRELL.BUSY', handler: onlyCallsSound },
  dnd: { look: 'do-not-disturb', textKey: 'STRELL.DO_NOT_DISTURB', handler: nothing },
  offline: { look: 'offline', textKey: 'STRELL.OFFLINE', handler: everything },
  agent_available: { look: 'online', textKey: 'STRELL.ONLINE', handler: everything },
  agent_oncall: { look: 'busy', textKey: 'STRELL.BUSY', handler: everything },
  agent_busy: { look: 'busy', textKey: 'STRELL.BUSY', handler: everything },
  onPhone: { look: 'busy', textKey: 'PLUGINS.CONTACTS.PRESENCE.ON_PHONE', handler: onlyCallsSound },
  inMeeting: { look: 'busy', textKey: 'PLUGINS.CONTACTS.PRESENCE.IN_MEETING', handler: onlyCallsSound },
  screenSharing: { look: 'busy', textKey: 'PLUGINS.CONTACTS.PRESENCE.SCREEN_SHARING', handler: onlyCallsSound },
  onbreak: { look: 'away', textKey: 'PLUGINS.CONTACTS.PRESENCE.ON_BREAK', handler: everything },
  vacationing: { look: 'offline', textKey: 'PLUGINS.CONTACTS.PRESENCE.ON_VACATION', handler: everything },
  outsick: { look: 'offline', textKey: 'PLUGINS.CONTACTS.PRESENCE.OUT_SICK', handler: everything },
  offwork: { look: 'offline', textKey: 'PLUGINS.CONTACTS.PRESENCE.OFF_WORK', handler: everything },
  unknown: { look: 'offline', textKey: 'PLUGINS.CONTACTS.PRESENCE.UNKNOWN', handler: everything },
};

/** The service may leave it out, or know one that is newer than this application. */
export function statusOf({ presence }: Pick<Contact, 'presence'>): PresenceStatus {
  // Object.hasOwn ignores inherited names, so a status such as 'toString' also ends as 'unknown',
  // which looks offline.
  return presence && Object.hasOwn(presences, presence.status) ? presence.status : 'unknown';
}
