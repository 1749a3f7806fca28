import type { StrellPresenceState } from '#pages/kit/presence';
import type { PresenceStatus } from '#shared/service-api/records';

export type NotificationSource =
  'chat' | 'call' | 'voicemail' | 'contactCenterAgentCall' | 'contactCenterAgentChat' | 'contactCenterAgentEmail';

/** Which sources may pop up, and which may sound. */
export type NotificationHandler = Record<'visible' | 'sound', Record<NotificationSource, boolean>>;

const sources = (calls: boolean, others: boolean) => ({
  call: calls,
  contactCenterAgentCall: calls,
  chat: others,
  voicemail: others,
  contactCenterAgentChat: others,
  contactCenterAgentEmail: others,
});

const everything: NotificationHandler = { visible: sources(true, true), sound: sources(true, true) };
const onlyCallsSound: NotificationHandler = { visible: sources(true, true), sound: sources(true, false) };
const nothing: NotificationHandler = { visible: sources(false, false), sound: sources(false, false) };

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
};
