/*
 * Holds the wording of the notices for each language. Three of the keys equal the values of
 * `IncomingInteractionKind`, by which the text is looked up; `incomingChat` serves chat messages
 * that have no text.
 */
import type { StringTable } from '../model';

/**
 * The texts are matched by position, so two in the wrong order would still compile.
 */
const texts = (incomingChat: string, incomingCall: string, callbackCall: string, scheduledDialoutCall: string) => ({
  incomingChat,
  incomingCall,
  callbackCall,
  scheduledDialoutCall,
});

const en = texts('Incoming chat', 'Incoming call', 'Callback', 'Scheduled dialout');

export const interactionNotificationTexts: StringTable<typeof en> = {
  en,
  'en-GB': en,
  de: texts('Eingehender Chat', 'Eingehender Anruf', 'Rückruf', 'Geplante Auswahl'),
  es: texts('Chat entrante', 'Llamada entrante', 'Devolución de llamada', 'Marcación programada'),
  fr: texts('Conversation entrante', 'Appel entrant', 'Rappeler', 'Appel sortant programmé'),
  it: texts('Chat in arrivo', 'Chiamate in arrivo', 'Richiamata', 'Chiamata in uscita programmata'),
  ja: texts('受信チャット', '着信', '折り返し電話', 'スケジュ ールされた発信'),
  nl: texts('Inkomend gesprek', 'Binnenkomend gesprek', 'Terugbellen', 'Gepland uitgaand bellen'),
};
