/*
 * Holds the texts of the conversation view in eight locales, grouped by the component that reads
 * them. Each group starts with an English object, which serves both English locales and through
 * typeof gives the table its type. A new string therefore begins in that object and then needs a
 * translation in the six other languages. Placeholders such as {0} and the bold tags are part of
 * the texts and are dealt with where these are shown.
 */
import type { StringTable } from '../../../model';

const resendButton = { resend: 'Resend' };

export const resendButtonStrings: StringTable<typeof resendButton> = {
  en: resendButton,
  'en-GB': resendButton,
  nl: { resend: 'Opnieuw verzenden' },
  de: { resend: 'Erneut senden' },
  it: { resend: 'Invia di nuovo' },
  fr: { resend: 'Renvoyer' },
  ja: { resend: '再送信' },
  es: { resend: 'Reenviar' },
};

/**
 * Bot is the same word in all the languages but Japanese, yet it is repeated in each table, as the
 * tables have no fallback of their own.
 */
const chatMessageBubble = { bot: 'Bot', customerInquiry: 'Customer inquiry', you: 'You' };

/**
 * The word for the agent follows the form of address used in the service messages: formal in
 * Dutch, German, French and Spanish, familiar in Italian. A change here should be made there too,
 * or the same agent is addressed in two ways.
 */
export const chatMessageBubbleStrings: StringTable<typeof chatMessageBubble> = {
  en: chatMessageBubble,
  'en-GB': chatMessageBubble,
  nl: { bot: 'Bot', customerInquiry: 'Vraag van de klant', you: 'U' },
  de: { bot: 'Bot', customerInquiry: 'Kundenanfrage', you: 'Sie' },
  it: { bot: 'Bot', customerInquiry: 'Richiesta del cliente', you: 'Tu' },
  fr: { bot: 'Bot', customerInquiry: 'Demande du client', you: 'Vous' },
  ja: { bot: 'ボット', customerInquiry: 'お客様のお問い合わせ', you: 'あなた' },
  es: { bot: 'Bot', customerInquiry: 'Consulta del cliente', you: 'Usted' },
};

/**
 * The capitals are in the text itself, so each translation has to bring its own; Japanese has
 * none.
 */
const newMessages = { newMessages: 'NEW MESSAGES' };

export const newMessagesStrings: StringTable<typeof newMessages> = {
  en: newMessages,
  'en-GB': newMessages,
  nl: { newMessages: 'NIEUWE BERICHTEN' },
  de: { newMessages: 'NEUE NACHRICHTEN' },
  it: { newMessages: 'NUOVI MESSAGGI' },
  fr: { newMessages: 'NOUVEAUX MESSAGES' },
  ja: { newMessages: '新着メッセージ' },
  es: { newMessages: 'MENSAJES NUEVOS' },
};

/**
 * A {0} marks the place of one name, of an agent or of a queue. The text youWereAdded has no
 * placeholder, as it names nobody.
 */
const chatServiceMessage = {
  youInvitedAgent: 'You added <b>{0}</b> to the chat',
  youWereAdded: 'You were added to the chat',
  agentLeft: 'Agent <b>{0}</b> left chat',
  chatWasRedirectedToQueue: 'Chat was redirected to <b>{0}</b>',
};

/**
 * The name stands at a different place in each language: last in the English redirect text, before
 * the verb in German, at the very start of the Japanese invitation. It must be put in through {0}
 * and not joined on at either end. Every translation has to keep the same placeholders as the
 * English text, with the tags around them. The curly apostrophe in the Italian and French texts
 * also needs no escape inside single quotes.
 */
export const chatServiceMessageStrings: StringTable<typeof chatServiceMessage> = {
  en: chatServiceMessage,
  'en-GB': chatServiceMessage,
  nl: {
    youInvitedAgent: 'U hebt <b>{0}</b> aan de chat toegevoegd',
    youWereAdded: 'U bent aan de chat toegevoegd',
    agentLeft: 'Agent <b>{0}</b> heeft de chat verlaten',
    chatWasRedirectedToQueue: 'Chat is doorgestuurd naar <b>{0}</b>',
  },
  de: {
    youInvitedAgent: 'Sie haben <b>{0}</b> zum Chat hinzugefügt',
    youWereAdded: 'Sie wurden zum Chat hinzugefügt',
    agentLeft: 'Agent <b>{0}</b> hat den Chat verlassen',
    chatWasRedirectedToQueue: 'Chat wurde an <b>{0}</b> weitergeleitet',
  },
  it: {
    youInvitedAgent: 'Hai aggiunto <b>{0}</b> alla chat',
    youWereAdded: 'Sei stato aggiunto alla chat',
    agentLeft: 'L’agente <b>{0}</b> ha lasciato la chat',
    chatWasRedirectedToQueue: 'La chat è stata reindirizzata a <b>{0}</b>',
  },
  fr: {
    youInvitedAgent: 'Vous avez ajouté <b>{0}</b> à la conversation',
    youWereAdded: 'Vous avez été ajouté à la conversation',
    agentLeft: 'L’agent <b>{0}</b> a quitté la conversation',
    chatWasRedirectedToQueue: 'La conversation a été redirigée vers <b>{0}</b>',
  },
  ja: {
    youInvitedAgent: '<b>{0}</b> をチャットに追加しました',
    youWereAdded: 'チャットに追加されました',
    agentLeft: 'エージェント <b>{0}</b> がチャットから退出しました',
    chatWasRedirectedToQueue: 'チャットは <b>{0}</b> に転送されました',
  },
  es: {
    youInvitedAgent: 'Ha añadido a <b>{0}</b> al chat',
    youWereAdded: 'Se le ha añadido al chat',
    agentLeft: 'El agente <b>{0}</b> ha salido del chat',
    chatWasRedirectedToQueue: 'El chat se redirigió a <b>{0}</b>',
  },
};

/**
 * The word customer also serves the conversation view as the name of a customer who has none, so
 * it has to read well inside the farewell sentence and not just as a label.
 */
const chatHistory = { customer: 'Customer', newSmsMessages: 'New SMS chat started' };

export const chatHistoryStrings: StringTable<typeof chatHistory> = {
  en: chatHistory,
  'en-GB': chatHistory,
  nl: { customer: 'Klant', newSmsMessages: 'Nieuwe sms-chat gestart' },
  de: { customer: 'Kunde', newSmsMessages: 'Neuer SMS-Chat gestartet' },
  it: { customer: 'Cliente', newSmsMessages: 'Nuova chat SMS avviata' },
  fr: { customer: 'Client', newSmsMessages: 'Nouvelle conversation par SMS' },
  ja: { customer: 'お客様', newSmsMessages: '新しいSMSチャットが開始されました' },
  es: { customer: 'Cliente', newSmsMessages: 'Nuevo chat por SMS iniciado' },
};

/**
 * The farewell is filled in two steps: the view replaces {1} with the time, and {0}, the name, is
 * still open after that. If the time reads 14:05, the first step gives "{0} left the chat at
 * 14:05", with the tags still around {0}.
 */
const chatConversation = {
  conversation: 'Conversation',
  noMessages: 'No messages yet',
  leftTheChat: '<b>{0}</b> left the chat at {1}',
};

/**
 * Each translation needs {1} exactly once, because the view's replace with a plain string changes
 * only the first match. Its place is free: German has it before the verb, Japanese in the middle,
 * English at the end.
 */
export const chatConversationStrings: StringTable<typeof chatConversation> = {
  en: chatConversation,
  'en-GB': chatConversation,
  nl: {
    conversation: 'Gesprek',
    noMessages: 'Nog geen berichten',
    leftTheChat: '<b>{0}</b> heeft de chat verlaten om {1}',
  },
  de: {
    conversation: 'Unterhaltung',
    noMessages: 'Noch keine Nachrichten',
    leftTheChat: '<b>{0}</b> hat den Chat um {1} verlassen',
  },
  it: {
    conversation: 'Conversazione',
    noMessages: 'Ancora nessun messaggio',
    leftTheChat: '<b>{0}</b> ha lasciato la chat alle {1}',
  },
  fr: {
    conversation: 'Conversation',
    noMessages: 'Aucun message pour l’instant',
    leftTheChat: '<b>{0}</b> a quitté la conversation à {1}',
  },
  ja: {
    conversation: '会話',
    noMessages: 'メッセージはまだありません',
    leftTheChat: '<b>{0}</b> が {1} にチャットから退出しました',
  },
  es: {
    conversation: 'Conversación',
    noMessages: 'Aún no hay mensajes',
    leftTheChat: '<b>{0}</b> salió del chat a las {1}',
  },
};
