/*
 * Holds the wording of the toasts for each language. The English object sets the keys, and the
 * table is typed by it. A toast is made by choosing the strings for the agent's language and then
 * the text for a key; the key travels with the toast, so that it can later be withdrawn by the
 * same key. The texts are complete sentences without placeholders, so they can be shown as they
 * stand, and a message that needs a varying part could not be expressed here without changing
 * `translateToast`.
 */
import type { StringTable } from '../model';

/**
 * `ToastKey` is derived from these keys, so `showToastMessage` and `withdrawToastMessage` accept
 * no others, and renaming a key shows up in their callers when they are compiled. `translateToast`
 * is the exception: it takes any string and casts it, so a wrong key passes there unnoticed. The
 * values are typed as plain strings and not as these exact texts, which is what lets `typeof en`
 * describe the translations too. Some texts also tell the agent what to do next, such as entering
 * the number by hand, and a translation has to keep that part.
 */
const en = {
  supervisorChangeStatus: 'Supervisor changed your agent status',
  stopNewChatFailed: 'Unable to stop chats, please try again',
  allowNewChatFailed: 'Unable to allow new chats, please try again',
  genericError: 'Something went wrong. Please try again',
  chatEndNotSaved: 'The end of the chat could not be saved. The customer may still see it as open',
  invitationFailed: 'The agent could not be added to the chat. Please try again',
  finishBeforeDialling: 'Close the current interaction before you dial another number',
  noNumberInLink: 'This link holds no phone number to dial. Enter the number yourself',
  transferInfoNotSaved: 'The information for the transferred call could not be saved. Tell the next agent yourself',
};

/**
 * Entries are found by language and then by key, so their order does not matter, unlike in the
 * notification texts, which are given by position. 'en-GB' is the same object as `en`: changing an
 * English text changes both, and a British wording of its own would need a separate object. For
 * example, 'genericError' under 'nl' is the Dutch sentence that starts with 'Er is iets fout
 * gegaan'. Mind the apostrophes when editing: a straight one would end a single-quoted string, so
 * such texts stand in double quotes, while the typographic ’ can be used in either.
 */
export const chatToastMessages: StringTable<typeof en> = {
  en,
  nl: {
    supervisorChangeStatus: 'Supervisor heeft uw agentstatus gewijzigd',
    stopNewChatFailed: 'Chats kunnen niet worden gestopt. Probeer het opnieuw.',
    allowNewChatFailed: 'Nieuwe chats kunnen niet worden toegestaan. Probeer het opnieuw.',
    genericError: 'Er is iets fout gegaan. Probeer het alstublieft opnieuw',
    chatEndNotSaved: 'Het einde van de chat kon niet worden opgeslagen. De klant ziet de chat mogelijk nog als open',
    invitationFailed: 'De agent kon niet aan de chat worden toegevoegd. Probeer het opnieuw',
    finishBeforeDialling: 'Sluit de huidige interactie voordat u een ander nummer belt',
    noNumberInLink: 'Deze link bevat geen nummer dat kan worden gebeld. Voer het nummer zelf in',
    transferInfoNotSaved:
      'De informatie bij het doorverbonden gesprek kon niet worden opgeslagen. Geef deze zelf door aan de volgende agent',
  },
  de: {
    supervisorChangeStatus: 'Vorgesetzter hat Ihren Agentstatus geändert',
    stopNewChatFailed: 'Chats können nicht gestoppt werden. Bitte versuchen Sie es erneut.',
    allowNewChatFailed: 'Neue Chats können nicht zugelassen werden. Bitte versuchen Sie es erneut.',
    genericError: 'Etwas ist schiefgelaufen. Bitte versuchen Sie es erneut',
    chatEndNotSaved:
      'Das Ende des Chats konnte nicht gespeichert werden. Für den Kunden ist er möglicherweise noch offen',
    invitationFailed: 'Der Agent konnte nicht zum Chat hinzugefügt werden. Bitte versuchen Sie es erneut',
    finishBeforeDialling: 'Schließen Sie die aktuelle Interaktion, bevor Sie eine andere Nummer wählen',
    noNumberInLink: 'Dieser Link enthält keine wählbare Nummer. Bitte geben Sie die Nummer selbst ein',
    transferInfoNotSaved:
      'Die Angaben zum weitergeleiteten Anruf konnten nicht gespeichert werden. Bitte geben Sie sie selbst weiter',
  },
  ja: {
    supervisorChangeStatus: 'スーパーバイザーがあなたのステータスを変更しました',
    stopNewChatFailed: 'チャットを停止できません。再試行してください。',
    allowNewChatFailed: '新規チャットを許可できません。再試行してください。',
    genericError: '何か問題が発生しました。もう一度やり直してください',
    chatEndNotSaved: 'チャットの終了を保存できませんでした。お客様側では継続中と表示されている可能性があります',
    invitationFailed: 'エージェントをチャットに追加できませんでした。再試行してください',
    finishBeforeDialling: '別の番号に発信する前に、現在の対応を終了してください',
    noNumberInLink: 'このリンクには発信できる番号がありません。番号を入力してください',
    transferInfoNotSaved: '転送した通話の情報を保存できませんでした。次の担当者に直接お伝えください',
  },
  it: {
    supervisorChangeStatus: 'Il supervisore ha modificato lo stato di agente',
    stopNewChatFailed: 'Impossibile fermare le chat, riprova',
    allowNewChatFailed: 'Impossibile consentire nuove chat, riprova',
    genericError: 'Qualcosa non ha funzionato. Riprovare',
    chatEndNotSaved: 'Impossibile salvare la fine della chat. Il cliente potrebbe vederla ancora aperta',
    invitationFailed: 'Impossibile aggiungere l’agente alla chat. Riprovare',
    finishBeforeDialling: 'Chiudi l’interazione in corso prima di comporre un altro numero',
    noNumberInLink: 'Questo link non contiene un numero che si possa comporre. Inserire il numero manualmente',
    transferInfoNotSaved:
      'Impossibile salvare le informazioni sulla chiamata trasferita. Comunicarle direttamente al prossimo agente',
  },
  fr: {
    supervisorChangeStatus: 'Votre superviseur a modifié votre statut d’agent',
    stopNewChatFailed: "Impossible d'arrêter les dialogues en ligne. Veuillez réessayer",
    allowNewChatFailed: "Impossible d'autoriser de nouveaux dialogues en ligne. Veuillez réessayer",
    genericError: 'Un problème est survenu. Veuillez réessayer',
    chatEndNotSaved: 'La fin de la conversation n’a pas pu être enregistrée. Le client peut la voir encore ouverte',
    invitationFailed: 'L’agent n’a pas pu être ajouté à la conversation. Veuillez réessayer',
    finishBeforeDialling: 'Fermez l’interaction en cours avant de composer un autre numéro',
    noNumberInLink: 'Ce lien ne contient aucun numéro à composer. Saisissez le numéro vous-même',
    transferInfoNotSaved:
      'Les informations sur l’appel transféré n’ont pas pu être enregistrées. Transmettez-les vous-même à l’agent suivant',
  },
  'en-GB': en,
  es: {
    supervisorChangeStatus: 'El supervisor modificó su estatus de agente',
    stopNewChatFailed: 'No se pueden detener los chats, inténtelo de nuevo',
    allowNewChatFailed: 'No se pueden permitir chats nuevos, inténtelo de nuevo',
    genericError: 'Algo salió mal. Inténtelo de nuevo',
    chatEndNotSaved: 'No se pudo guardar el fin del chat. Es posible que el cliente aún lo vea abierto',
    invitationFailed: 'No se pudo añadir el agente al chat. Inténtelo de nuevo',
    finishBeforeDialling: 'Cierre la interacción actual antes de marcar otro número',
    noNumberInLink: 'Este enlace no contiene ningún número que se pueda marcar. Introduzca el número usted mismo',
    transferInfoNotSaved:
      'No se pudo guardar la información de la llamada transferida. Comuníquela usted mismo al siguiente agente',
  },
};
