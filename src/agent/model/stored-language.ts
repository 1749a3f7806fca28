import { getCookie, setCookie } from './cookies';

const languageCookie = 'lang';
let language = '';

/** Dates and numbers can't be written in any other, and a link may name what it likes. */
function isLanguageTag(text = ''): text is string {
  try {
    return Intl.getCanonicalLocales(text).length > 0;
  } catch {
    return false;
  }
}

export function getStoredLanguage(): string {
  const stored = getCookie(languageCookie);
  language ||= isLanguageTag(stored) ? stored : navigator.language;
  return language;
}

export function storeLanguage(tag: string): void {
  if (!isLanguageTag(tag)) return;
  language = tag;
  setCookie(languageCookie, tag);
}
