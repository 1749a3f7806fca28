import { put, select } from 'typed-redux-saga';
import { createLocalizedStrings, getStoredLanguage } from '../model';
import { selectLanguage, type Toast, toastActions } from '../state';
import { chatToastMessages } from './toasts.strings';

export function* showToastMessage(key: keyof typeof chatToastMessages.en, look: Omit<Toast, 'text'>) {
  const language = (yield* select(selectLanguage)) ?? getStoredLanguage();
  yield* put(toastActions.showToast({ text: createLocalizedStrings(chatToastMessages, language)[key], ...look }));
}
