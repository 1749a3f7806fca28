/*
 * Holds the texts of the chat screens, one table for each part of the screen, keyed by language.
 * The English object of each table comes first and serves three times: as the type of the table,
 * as its en entry and as its en-GB entry. A new text therefore starts in the English object and
 * then needs a line in each other language.
 */
import type { StringTable } from '../../../model';

const chatViewTabPanel = { chats: 'Chats' };

/**
 * English and British English point to the same object. A British wording of its own would need a
 * separate object here, since a change to the shared one shows in both.
 */
export const chatViewTabPanelStrings: StringTable<typeof chatViewTabPanel> = {
  en: chatViewTabPanel,
  'en-GB': chatViewTabPanel,
  nl: { chats: 'Chats' },
  de: { chats: 'Chats' },
  it: { chats: 'Chat' },
  fr: { chats: 'Conversations' },
  ja: { chats: 'チャット' },
  es: { chats: 'Chats' },
};

/**
 * The type of the table below is taken from this object with typeof, so renaming a key here
 * renames it for the translations and for the code that reads them.
 */
const chatMainView = { chatDetails: 'Chat details' };

export const chatMainViewStrings: StringTable<typeof chatMainView> = {
  en: chatMainView,
  'en-GB': chatMainView,
  nl: { chatDetails: 'Chatgegevens' },
  de: { chatDetails: 'Chat-Details' },
  it: { chatDetails: 'Dettagli della chat' },
  fr: { chatDetails: 'Détails de la conversation' },
  ja: { chatDetails: 'チャットの詳細' },
  es: { chatDetails: 'Detalles del chat' },
};

const chatNavigation = { classification: 'Classification', optional: 'optional', chat: 'Chat' };

/**
 * Some words are the same in two languages, as "Classification" is in English and French. They are
 * still written out for each language, so that one can change without the other.
 */
export const chatNavigationStrings: StringTable<typeof chatNavigation> = {
  en: chatNavigation,
  'en-GB': chatNavigation,
  nl: { classification: 'Classificatie', optional: 'optioneel', chat: 'Chat' },
  de: { classification: 'Klassifizierung', optional: 'optional', chat: 'Chat' },
  it: { classification: 'Classificazione', optional: 'facoltativa', chat: 'Chat' },
  fr: { classification: 'Classification', optional: 'facultative', chat: 'Conversation' },
  ja: { classification: '分類', optional: '任意', chat: 'チャット' },
  es: { classification: 'Clasificación', optional: 'opcional', chat: 'Chat' },
};

/**
 * These texts are plain strings with no placeholders, so nothing has to be filled in before they
 * are shown.
 */
const chatCloseFooter = {
  goToClassification: 'Go to classification',
  closeAndGoAvailable: 'Close and go available',
  closeAndGoToNextChat: 'Close interaction and open next chat',
  fillInRequiredFields: 'Fill in mandatory fields',
  interactionActions: 'Interaction actions',
};

/**
 * In the six translated languages interactionActions is read from the English object, so an edit
 * of the English text changes it in all of them at once. The other four texts are written out for
 * each language, and an edit of the English leaves them as they are.
 */
export const chatCloseFooterStrings: StringTable<typeof chatCloseFooter> = {
  en: chatCloseFooter,
  'en-GB': chatCloseFooter,
  nl: {
    goToClassification: 'Naar classificatie',
    closeAndGoAvailable: 'Sluiten en beschikbaar worden',
    closeAndGoToNextChat: 'Interactie sluiten en volgende chat openen',
    fillInRequiredFields: 'Vul de verplichte velden in',
    interactionActions: chatCloseFooter.interactionActions,
  },
  de: {
    goToClassification: 'Zur Klassifizierung',
    closeAndGoAvailable: 'Schließen und verfügbar werden',
    closeAndGoToNextChat: 'Interaktion schließen und nächsten Chat öffnen',
    fillInRequiredFields: 'Pflichtfelder ausfüllen',
    interactionActions: chatCloseFooter.interactionActions,
  },
  it: {
    goToClassification: 'Vai alla classificazione',
    closeAndGoAvailable: 'Chiudi e torna disponibile',
    closeAndGoToNextChat: 'Chiudi l’interazione e apri la chat successiva',
    fillInRequiredFields: 'Compila i campi obbligatori',
    interactionActions: chatCloseFooter.interactionActions,
  },
  fr: {
    goToClassification: 'Aller à la classification',
    closeAndGoAvailable: 'Fermer et devenir disponible',
    closeAndGoToNextChat: 'Fermer et ouvrir la conversation suivante',
    fillInRequiredFields: 'Remplissez les champs obligatoires',
    interactionActions: chatCloseFooter.interactionActions,
  },
  ja: {
    goToClassification: '分類へ進む',
    closeAndGoAvailable: '閉じて対応可能にする',
    closeAndGoToNextChat: '終了して次のチャットを開く',
    fillInRequiredFields: '必須項目を入力してください',
    interactionActions: chatCloseFooter.interactionActions,
  },
  es: {
    goToClassification: 'Ir a la clasificación',
    closeAndGoAvailable: 'Cerrar y pasar a disponible',
    closeAndGoToNextChat: 'Cerrar la interacción y abrir el siguiente chat',
    fillInRequiredFields: 'Rellene los campos obligatorios',
    interactionActions: chatCloseFooter.interactionActions,
  },
};
