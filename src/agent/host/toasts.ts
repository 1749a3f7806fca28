import { put, select } from 'typed-redux-saga';
import { createLocalizedStrings, getStoredLanguage } from '../model';
import { selectLanguage, type Toast, toastActions } from '../state';
import { chatToastMessages } from './toasts.strings';

const readingMs = 8000;

/** What the agent has to see to is shown with the `ttl` 0, until it is closed. */
export function* showToastMessage(key: keyof typeof chatToastMessages.en, look: Omit<Toast, 'text'>) {
  const language = (yield* select(selectLanguage)) ?? getStoredLanguage();
  const text = createLocalizedStrings(chatToastMessages, language)[key];
  yield* put(toastActions.showToast({ text, ttl: readingMs, ...look }));
}
