/*
 * Decides by plain lookup whether a bus record may become a popup or a sound. A table gives each
 * noticeable type its source and what it can do at all; the presence handler and the user's
 * settings are then asked about that source. Popup and sound are judged apart, and each needs the
 * consent of all three. Nothing is stored between calls, so the same arguments give the same
 * decision.
 */
import { NotificationConstants as types } from '#shared/channels/notification-constants';
import type { NotificationHandler, NotificationSource } from '../../plugins/contacts/presence';
import type { ApplicationSettings } from '../../plugins/settings/application-settings';

interface Notice {
  /**
   * The key under which both the presence handler and the settings are consulted.
   */
  source: NotificationSource;
  visible: boolean;
  playable: boolean;
}

/** The bus types that may become a popup or a sound. All others are system records. */
const notices = new Map<string, Notice>([
  [types.appTextMessage, { source: 'chat', visible: true, playable: true }],
  [types.chatMessage, { source: 'chat', visible: true, playable: true }],
  [types.incomingCallReceived, { source: 'call', visible: true, playable: false }],
  [types.incomingCallNotificationUpdated, { source: 'call', visible: true, playable: false }],
  [types.voicemailPopupNotification, { source: 'voicemail', visible: true, playable: false }],
  [types.voicemailSoundNotification, { source: 'voicemail', visible: false, playable: true }],
  [types.ccaIncomingCall, { source: 'contactCenterAgentCall', visible: true, playable: false }],
  [types.ccaIncomingCallNotificationUpdated, { source: 'contactCenterAgentCall', visible: true, playable: false }],
  [types.ccaIncomingChat, { source: 'contactCenterAgentChat', visible: true, playable: true }],
  [types.ccaIncomingChatMessage, { source: 'contactCenterAgentChat', visible: true, playable: true }],
  [types.ccaIncomingEmail, { source: 'contactCenterAgentEmail', visible: true, playable: true }],
]);

/**
 * A type missing from the table bypasses the presence and the settings and is treated as a system
 * record, so a new kind of notice needs an entry.
 */
export const isNoticeable = (type: string): boolean => notices.has(type);

/** Whether the user's presence, through its handler, and the user's settings let a notice pop up and sound. */
export function decideNotice(
  type: string,
  handler: NotificationHandler | undefined,
  settings: ApplicationSettings | undefined,
): { shouldShow: boolean; shouldPlay: boolean } {
  const notice = notices.get(type);
  if (!notice || !handler) return { shouldShow: false, shouldPlay: false };
  const wanted = wantedBySettings(notice.source, settings);
  // Boolean turns an absent setting into a refusal. A chat message with showChatNotifications true
  // and enableChatSounds absent gives shouldShow true and shouldPlay false, if the handler allows
  // both.
  return {
    shouldShow: Boolean(notice.visible && handler.visible[notice.source] && wanted.popup),
    shouldPlay: Boolean(notice.playable && handler.sound[notice.source] && wanted.sound),
  };
}

/**
 * Before the settings have arrived, all sources but e-mail are refused, as e-mail has no setting
 * here. Calls return no sound wish, which fits their playable: false in the table.
 */
function wantedBySettings(
  source: NotificationSource,
  settings: ApplicationSettings | undefined,
): { popup?: boolean; sound?: boolean } {
  switch (source) {
    case 'chat':
    case 'contactCenterAgentChat':
      return { popup: settings?.showChatNotifications, sound: settings?.enableChatSounds };
    case 'call':
    case 'contactCenterAgentCall':
      return { popup: settings?.showCallNotifications };
    case 'voicemail':
      return {
        popup: settings?.voicemails?.enablePopupNotifications,
        sound: settings?.voicemails?.enableSoundNotifications,
      };
    case 'contactCenterAgentEmail':
      return { popup: true, sound: true };
  }
}
