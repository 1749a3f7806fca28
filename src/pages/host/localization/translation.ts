import type { FileLanguage } from '#shared/languages/file-languages';

/** Nested groups whose leaves are texts with "{{name}}" placeholders. */
export interface Translation {
  [name: string]: string | Translation;
}

export interface TranslationRecord {
  language: FileLanguage;
  ETag: string;
  translation: Translation;
}

export function isTranslation(value: unknown): value is Translation {
  if (typeof value !== 'object' || value === null || Array.isArray(value)) return false;
  return Object.values(value).every((member) => typeof member === 'string' || isTranslation(member));
}

/** The text under a dotted key, unless it is missing or empty. */
export function findText(translation: Translation | undefined, key: string): string | undefined {
  let found: Translation | string | undefined = translation;
  for (const name of key.split('.')) found = typeof found === 'object' ? found[name] : undefined;
  return typeof found === 'string' && found !== '' ? found : undefined;
}
