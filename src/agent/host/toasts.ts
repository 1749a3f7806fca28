import { put, select } from 'typed-redux-saga';
import { createLocalizedStrings, getStoredLanguage } from '../model';
import { selectLanguage, type Toast, toastActions } from '../state';
import { chatToastMessages } from './toasts.strings';

type ToastKey = keyof typeof chatToastMessages.en;

const readingMs = 8000;

export const translateToast = (key: string, language: string): string =>
  createLocalizedStrings(chatToastMessages, language)[key as ToastKey];

/** What the agent has to see to is shown with the `ttl` 0, until it is closed or withdrawn. */
export function* showToastMessage(key: ToastKey, look: Omit<Toast, 'key' | 'text'>) {
  const language = (yield* select(selectLanguage)) ?? getStoredLanguage();
  yield* put(toastActions.showToast({ key, text: translateToast(key, language), ttl: readingMs, ...look }));
}

/** When what it told of has been made good. */
export const withdrawToastMessage = (key: ToastKey) => put(toastActions.withdraw(key));
