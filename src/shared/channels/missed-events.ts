export const missedCalls = 'voice:missed-calls';
export const unreadChats = 'chat:unread-chats';
export const voicemailUnreadChanged = 'voicemail:unread-count-changed';
export const unreadCompanySms = 'chat:unread-company-sms';
export const appResetNotifications = 'app:reset-notifications';

/** The bus types whose counts add up to the badge. */
export const missedEventKeys = [missedCalls, unreadChats, voicemailUnreadChanged, unreadCompanySms] as const;

export type MissedEventKey = (typeof missedEventKeys)[number];
