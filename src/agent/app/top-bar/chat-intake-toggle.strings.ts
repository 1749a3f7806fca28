import type { StringTable } from '../../model';

const en = {
  stopNewChats: 'Stop new chats',
  allowNewChat: 'Allow new chat',
  chatsAreDisabled: 'New chats are disabled',
};

export const chatIntakeStrings: StringTable<typeof en> = {
  en,
  'en-GB': en,
  nl: {
    stopNewChats: 'Nieuwe chats stoppen',
    allowNewChat: 'Nieuwe chat toestaan',
    chatsAreDisabled: 'Nieuwe chats zijn uitgeschakeld',
  },
  de: {
    stopNewChats: 'Neue Chats stoppen',
    allowNewChat: 'Neuen Chat zulassen',
    chatsAreDisabled: 'Neue Chats sind deaktiviert',
  },
  it: {
    stopNewChats: 'Interrompi nuove chat',
    allowNewChat: 'Consenti nuova chat',
    chatsAreDisabled: 'Le nuove chat sono disattivate',
  },
  fr: {
    stopNewChats: 'Arrêter les nouvelles conversations',
    allowNewChat: 'Autoriser',
    chatsAreDisabled: 'Nouvelles conversations désactivées',
  },
  ja: {
    stopNewChats: '新しいチャットを停止',
    allowNewChat: '新しいチャットを許可',
    chatsAreDisabled: '新しいチャットは無効です',
  },
  es: {
    stopNewChats: 'Detener chats nuevos',
    allowNewChat: 'Permitir chat nuevo',
    chatsAreDisabled: 'Los chats nuevos están desactivados',
  },
};
