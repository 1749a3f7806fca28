/*
 * Declares the payloads of message and voicemail notices and of the actions that open them.
 * Nothing here is a schema, so these records pass unread and their readers rely on the type alone.
 */
import type { ChatNotice, TextNotice, VoicemailNotice } from '../../notices';
import { NotificationConstants } from '../../notification-constants';
import { nothing, typed } from '../kinds';

export const noticePayloads = {
  [NotificationConstants.appTextMessage]: typed<TextNotice>(),
  [NotificationConstants.chatMessage]: typed<ChatNotice>(),
  [NotificationConstants.voicemailPopupNotification]: typed<VoicemailNotice>(),
  [NotificationConstants.voicemailSoundNotification]: nothing,

  [NotificationConstants.showApp]: nothing,
  [NotificationConstants.openChat]: typed<{ conversationId: string }>(),
  [NotificationConstants.voicemailOpen]: typed<{ voicemailId: string }>(),
};
