import type { ContactCenterNoticePayload } from '#shared/channels/notices';
import { NotificationConstants as Bus } from '#shared/channels/notification-constants';
import type { AppNotification, CallId } from '#shared/channels/types';
import { formatDuration } from '#shared/values/format-duration';
import { newGuid } from '#shared/values/new-guid';

export type CardKind = 'call' | 'chat' | 'text' | 'voicemail' | 'queueCall' | 'queueChat' | 'queueEmail';

export interface Card {
  kind: CardKind;
  /** Of its call, conversation or interaction. A later notice of the same kind and id takes the card over. */
  id: CallId;
  name: string;
  text: string;
  /** Follows the heading: a voicemail's length, an interaction's queue. */
  detail?: string;
  /** How many notices the card stands for. */
  count: number;
  /** What a click on it puts on the bus. */
  open: AppNotification;
}

type Notice = AppNotification<(typeof Bus)[keyof typeof Bus]>;

/** More than a card has room for. */
const maxLength = 300;

/** The first that is a text. Most payloads reach the popup unchecked. */
function firstText(...values: unknown[]): string {
  const text = values.find((value): value is string => typeof value === 'string' && value.trim() !== '');
  return text?.trim().slice(0, maxLength) ?? '';
}

function card(kind: CardKind, id: CallId, open: AppNotification, name: string, text: string, detail?: string): Card {
  return { kind, id, open, name, text, detail, count: 1 };
}

function queueCard(kind: CardKind, openType: string, notice: ContactCenterNoticePayload): Card {
  const { id, displayName, phoneNumber, text, queue } = notice;
  const open = { type: openType, payload: { id } };
  return card(kind, id, open, firstText(displayName, phoneNumber), firstText(text), firstText(queue));
}

/** The card for a bus record; none for a record that is no notice. */
export function cardOf(record: AppNotification): Card | undefined {
  if (!record.payload) return undefined;
  const { type, payload } = record as Notice;
  switch (type) {
    case Bus.incomingCallReceived:
    case Bus.incomingCallNotificationUpdated: {
      const { callID, displayName, phoneNumber } = payload.call;
      const [name, number] = [firstText(displayName, phoneNumber), firstText(phoneNumber)];
      return card('call', callID, { type: Bus.selectCall, payload: callID }, name, number === name ? '' : number);
    }
    case Bus.chatMessage: {
      const { conversationId, displayName, text } = payload;
      const open = { type: Bus.openChat, payload: { conversationId } };
      return card('chat', conversationId, open, firstText(displayName), firstText(text));
    }
    case Bus.appTextMessage:
      return card('text', newGuid(), { type: Bus.showApp }, firstText(payload.title), firstText(payload.text));
    case Bus.voicemailPopupNotification: {
      const { voicemailId, displayName, phoneNumber, transcript, durationSeconds } = payload;
      const open = { type: Bus.voicemailOpen, payload: { voicemailId } };
      const length = durationSeconds > 0 ? formatDuration(durationSeconds) : undefined;
      return card('voicemail', voicemailId, open, firstText(displayName, phoneNumber), firstText(transcript), length);
    }
    case Bus.ccaIncomingCall:
    case Bus.ccaIncomingCallNotificationUpdated:
      return queueCard('queueCall', Bus.openCcaCall, payload);
    case Bus.ccaIncomingChat:
    case Bus.ccaIncomingChatMessage:
      return queueCard('queueChat', Bus.openCcaChat, payload);
    case Bus.ccaIncomingEmail:
      return queueCard('queueEmail', Bus.openCcaEmail, payload);
    default:
      return undefined;
  }
}
