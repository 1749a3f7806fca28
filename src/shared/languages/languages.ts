/**
 * Chooses one of the available languages for a locale, by exact match, then by prefix, then by
 * default.
 */
const availableLanguages = ['en-US', 'en-GB', 'en-AU', 'de-DE', 'es-419', 'fr-CA', 'ja-JP', 'nl-NL', 'it-IT'] as const;

export type Language = (typeof availableLanguages)[number];

/**
 * `Record` demands an entry for each language. Searches follow the order of `availableLanguages`,
 * not of this table.
 */
const localeMapping: Record<Language, { prefix?: string; fullMatch?: string }> = {
  'en-US': { prefix: 'en' },
  'en-GB': { fullMatch: 'en-GB' },
  'en-AU': { fullMatch: 'en-AU' },
  'de-DE': { prefix: 'de' },
  'fr-CA': { prefix: 'fr' },
  'es-419': { prefix: 'es' },
  'nl-NL': { prefix: 'nl' },
  'it-IT': { prefix: 'it' },
  'ja-JP': { prefix: 'ja' },
};

export function getAvailableLanguages(): Language[] {
  // A copy, so that a caller who sorts or changes it leaves the shared list intact.
  return [...availableLanguages];
}

export function getDefaultLanguage(): Language {
  return 'en-US';
}

export function getLanguageFromLocale(locale?: string | null): Language {
  if (!locale) return getDefaultLanguage();
  const beginsLocale = (prefix?: string) => prefix !== undefined && locale.startsWith(prefix);
  // Exact matches must come first: 'en-AU' also begins with 'en' and would otherwise become
  // 'en-US'. 'es-ES' has no exact match and gets 'es-419' by its prefix; 'pt-BR' has neither and
  // gets the default.
  return (
    availableLanguages.find((language) => localeMapping[language].fullMatch === locale) ??
    availableLanguages.find((language) => beginsLocale(localeMapping[language].prefix)) ??
    getDefaultLanguage()
  );
}
