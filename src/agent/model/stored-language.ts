import { getCookie, setCookie } from './cookies';

const languageCookie = 'lang';
let language = '';

export function getStoredLanguage(): string {
  language ||= getCookie(languageCookie) || navigator.language;
  return language;
}

export function storeLanguage(tag: string): void {
  language = tag;
  setCookie(languageCookie, tag);
}

export function getBrowserLanguage(): string {
  return navigator.language === 'en' ? 'en-US' : navigator.language;
}
