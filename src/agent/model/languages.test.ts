/*
 * Checks that the string tables agree with each other and that browser languages resolve as
 * intended. Tables are found by file name and reduced to a list of paths and placeholders, which
 * has to equal the English list.
 */
import { describe, expect, test } from 'vitest';
import { EmailComposerMessages } from './email-composer.strings';
import { createLocalizedStrings, resolveEmailLanguage, SUPPORTED_LANGUAGES, supportedLanguageFor } from './languages';

type Texts = { [key: string]: string | Texts };

/**
 * A new .strings.ts file is picked up without being registered here. Each of its exports is
 * treated as a table, so it can't export anything else.
 */
const modules = import.meta.glob<Record<string, Record<string, Texts>>>('../**/*.strings.ts', { eager: true });
const tables = Object.values(modules).flatMap((exports) => Object.entries(exports));

/** Each text's path, with its placeholders; an empty text shows as missing. */
function shapeOf(texts: Texts, path = ''): string[] {
  const lines = Object.entries(texts).flatMap(([key, text]) => {
    if (typeof text !== 'string') return shapeOf(text, `${path}${key}.`);
    // Placeholders are sorted, as word order differs between languages: "{name} sent {0}" under
    // a.b becomes "a.b {0}{name}".
    return text.trim() ? [`${path}${key} ${(text.match(/\{\w+\}/g) ?? []).sort().join('')}`] : [];
  });
  return lines.sort();
}

describe('string tables', () => {
  test.each(tables)('%s has the texts and placeholders of English in every language', (_name, table) => {
    // The first key is the fallback language.
    expect(Object.keys(table)[0]).toBe('en');
    expect(Object.keys(table)).toEqual(expect.arrayContaining([...SUPPORTED_LANGUAGES]));
    for (const [language, texts] of Object.entries(table)) {
      expect(shapeOf(texts), language).toEqual(shapeOf(table.en ?? {}));
    }
  });
});

// 'en-GB' is offered as 'en' because that entry comes first and is a prefix of it; e-mail looks
// for the exact tag first.
test.each([
  ['fr-FR', 'fr', 'fr', 'Courriel envoyé'],
  ['fr-CA', 'fr', 'fr-CA', 'Courriel envoyé'],
  ['en-GB', 'en', 'en-GB', 'Email sent'],
  ['en-AU', 'en', 'en-AU', 'Email sent'],
  ['pt-BR', 'en', 'en', 'Email sent'],
])('%s is offered as %s, and as %s for e-mail', (tag, supported, email, text) => {
  expect(supportedLanguageFor(tag)).toBe(supported);
  expect(resolveEmailLanguage(tag)).toBe(email);
  expect(createLocalizedStrings(EmailComposerMessages, tag).sentNotification).toBe(text);
});
