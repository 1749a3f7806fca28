import type { StringTable } from '../model';

const en = {
  supervisorChangeStatus: 'Supervisor changed your agent status',
  stopNewChatFailed: 'Unable to stop chats, please try again',
  allowNewChatFailed: 'Unable to allow new chats, please try again',
  genericError: 'Something went wrong. Please try again',
};

export const chatToastMessages: StringTable<typeof en> = {
  en,
  nl: {
    supervisorChangeStatus: 'Supervisor heeft uw agentstatus gewijzigd',
    stopNewChatFailed: 'Chats kunnen niet worden gestopt. Probeer het opnieuw.',
    allowNewChatFailed: 'Nieuwe chats kunnen niet worden toegestaan. Probeer het opnieuw.',
    genericError: 'Er is iets fout gegaan. Probeer het alstublieft opnieuw',
  },
  de: {
    supervisorChangeStatus: 'Vorgesetzter hat Ihren Agentstatus geändert',
    stopNewChatFailed: 'Chats können nicht gestoppt werden. Bitte versuchen Sie es erneut.',
    allowNewChatFailed: 'Neue Chats können nicht zugelassen werden. Bitte versuchen Sie es erneut.',
    genericError: 'Etwas ist schiefgelaufen. Bitte versuchen Sie es erneut',
  },
  ja: {
    supervisorChangeStatus: 'スーパーバイザーがあなたのステータスを変更しました',
    stopNewChatFailed: 'チャットを停止できません。再試行してください。',
    allowNewChatFailed: '新規チャットを許可できません。再試行してください。',
    genericError: '何か問題が発生しました。もう一度やり直してください',
  },
  it: {
    supervisorChangeStatus: 'Il supervisore ha modificato lo stato di agente',
    stopNewChatFailed: 'Impossibile fermare le chat, riprova',
    allowNewChatFailed: 'Impossibile consentire nuove chat, riprova',
    genericError: 'Qualcosa non ha funzionato. Riprovare',
  },
  fr: {
    supervisorChangeStatus: 'Votre superviseur a modifié votre statut d’agent',
    stopNewChatFailed: "Impossible d'arrêter les dialogues en ligne. Veuillez réessayer",
    allowNewChatFailed: "Impossible d'autoriser de nouveaux dialogues en ligne. Veuillez réessayer",
    genericError: 'Un problème est survenu. Veuillez réessayer',
  },
  'en-GB': en,
  es: {
    supervisorChangeStatus: 'El supervisor modificó su estatus de agente',
    stopNewChatFailed: 'No se pueden detener los chats, inténtelo de nuevo',
    allowNewChatFailed: 'No se pueden permitir chats nuevos, inténtelo de nuevo',
    genericError: 'Algo salió mal. Inténtelo de nuevo',
  },
};
