/*
 * Checks the order in which a locale is matched: exact text, then prefix, then US English.
 */
import { expect, test } from 'vitest';
import { getLanguageFromLocale } from './languages';

// 'EN-GB' falls through to the default because matching respects case; 'en-CA' gets there by its
// prefix.
test.each([
  ['en-GB', 'en-GB'],
  ['en-CA', 'en-US'],
  ['EN-GB', 'en-US'],
  ['es-ES', 'es-419'],
  ['fr-FR', 'fr-CA'],
  ['de', 'de-DE'],
  ['pt-BR', 'en-US'],
  [undefined, 'en-US'],
])('the locale %s gives %s', (locale, language) => {
  expect(getLanguageFromLocale(locale)).toBe(language);
});
