/*
 * Holds the texts of the chat list in eight languages, one table for each component that shows
 * them. The English object comes first and its type is the pattern for the table, so a new key
 * starts there and then goes into the translations. British English shares that same object.
 */
import type { StringTable } from '../../../model';

/**
 * Names the listbox for screen readers; it isn't shown as text.
 */
const chatList = { chatConversations: 'Chat Conversations' };

export const chatListStrings: StringTable<typeof chatList> = {
  en: chatList,
  'en-GB': chatList,
  nl: { chatConversations: 'Chatgesprekken' },
  de: { chatConversations: 'Chat-Unterhaltungen' },
  it: { chatConversations: 'Conversazioni in chat' },
  fr: { chatConversations: 'Conversations' },
  ja: { chatConversations: 'チャットの会話' },
  es: { chatConversations: 'Conversaciones de chat' },
};

/**
 * The tag beside the customer's name, drawn for text message chats only.
 */
const chatListItem = { SMS: 'SMS' };

export const chatListItemStrings: StringTable<typeof chatListItem> = {
  en: chatListItem,
  'en-GB': chatListItem,
  nl: { SMS: 'Sms' },
  de: { SMS: 'SMS' },
  it: { SMS: 'SMS' },
  fr: { SMS: 'SMS' },
  ja: { SMS: 'SMS' },
  es: { SMS: 'SMS' },
};

/**
 * `{0}` takes the customer's id, so 42 gives "Customer ID 42". A translation needs the placeholder
 * too, at whatever place its grammar wants, or the id is lost.
 */
const chatCustomerName = { customerId: 'Customer ID {0}' };

export const chatCustomerNameStrings: StringTable<typeof chatCustomerName> = {
  en: chatCustomerName,
  'en-GB': chatCustomerName,
  nl: { customerId: 'Klant-ID {0}' },
  de: { customerId: 'Kunden-ID {0}' },
  it: { customerId: 'ID cliente {0}' },
  fr: { customerId: 'ID client {0}' },
  ja: { customerId: '顧客ID {0}' },
  es: { customerId: 'ID de cliente {0}' },
};

/**
 * `failed` and `you` are followed by a colon that the component adds, as in "Failed: Hello", so
 * they carry none themselves. The other two are whole texts, shown where a message has no content
 * or there is no message yet.
 */
const chatMessagePreview = {
  waitingForYou: 'Waiting for you',
  failed: 'Failed',
  you: 'You',
  youWereAdded: 'You were added to the chat',
};

export const chatMessagePreviewStrings: StringTable<typeof chatMessagePreview> = {
  en: chatMessagePreview,
  'en-GB': chatMessagePreview,
  nl: { waitingForYou: 'Wacht op u', failed: 'Mislukt', you: 'U', youWereAdded: 'U bent aan de chat toegevoegd' },
  de: {
    waitingForYou: 'Wartet auf Sie',
    failed: 'Fehlgeschlagen',
    you: 'Sie',
    youWereAdded: 'Sie wurden zum Chat hinzugefügt',
  },
  it: {
    waitingForYou: 'Ti sta aspettando',
    failed: 'Non riuscito',
    you: 'Tu',
    youWereAdded: 'Sei stato aggiunto alla chat',
  },
  fr: {
    waitingForYou: 'Vous attend',
    failed: 'Échec',
    you: 'Vous',
    youWereAdded: 'Vous avez été ajouté à la conversation',
  },
  ja: { waitingForYou: '応答を待っています', failed: '失敗', you: 'あなた', youWereAdded: 'チャットに追加されました' },
  es: { waitingForYou: 'Le está esperando', failed: 'Error', you: 'Usted', youWereAdded: 'Se le ha añadido al chat' },
};

/**
 * Read out with a colon and the number behind it, as in "New messages: 3", while the page shows
 * the bare number.
 */
const chatUnreadCounter = { new_messages: 'New messages' };

export const chatUnreadCounterStrings: StringTable<typeof chatUnreadCounter> = {
  en: chatUnreadCounter,
  'en-GB': chatUnreadCounter,
  nl: { new_messages: 'Nieuwe berichten' },
  de: { new_messages: 'Neue Nachrichten' },
  it: { new_messages: 'Nuovi messaggi' },
  fr: { new_messages: 'Nouveaux messages' },
  ja: { new_messages: '新着メッセージ' },
  es: { new_messages: 'Mensajes nuevos' },
};
