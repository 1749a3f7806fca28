/** The languages that have translation files, each with the name of the kit's file at the localization service. */
export const kitCodes = {
  'en-US': 'en',
  'en-GB': 'en-GB',
  'de-DE': 'de',
  'es-ES': 'es',
  'fr-CA': 'fr-CA',
  'it-IT': 'it',
  'ja-JP': 'ja',
  'nl-NL': 'nl',
} as const;

export type FileLanguage = keyof typeof kitCodes;
export const fileLanguages = Object.keys(kitCodes) as FileLanguage[];

const overrides = new Map([
  ['es-419', 'es-ES'],
  ['en-AU', 'en-GB'],
]);

/** The language whose files serve a tag. A tag without files, which a command line can ask for, reads English. */
export function getLanguageOverride(tag: string): FileLanguage {
  const wanted = overrides.get(tag) ?? tag;
  return fileLanguages.find((language) => language === wanted) ?? 'en-US';
}
