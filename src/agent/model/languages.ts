import LocalizedStrings from 'localized-strings';

/** A browser's language selects the first entry that it starts with. */
export const SUPPORTED_LANGUAGES = ['en', 'en-GB', 'nl', 'de', 'it', 'fr', 'ja', 'es'] as const;
export const DEFAULT_LANGUAGE = 'en';

/** The e-mail screens tell more regions apart than the others. */
export const EMAIL_LANGUAGES = ['en', 'en-GB', 'en-AU', 'de', 'es', 'fr', 'fr-CA', 'it', 'ja', 'nl'] as const;

export type SupportedLanguage = (typeof SUPPORTED_LANGUAGES)[number];
export type EmailLanguage = (typeof EMAIL_LANGUAGES)[number];

/** The texts of one view in every language. "en" comes first: it stands in for a language that the table lacks. */
export type StringTable<Texts> = Record<SupportedLanguage, Texts> & Partial<Record<EmailLanguage | 'ru', Texts>>;

export type Strings<Texts> = Texts & {
  /** Replaces "{0}", "{1}" … by the values, and "{name}" by that member of the first. */
  formatString(template: string, ...values: (string | number | Record<string, string | number>)[]): string;
  setLanguage(language: string): void;
  getLanguage(): string;
};

/** Without a language, the texts are in the browser's. */
export function createLocalizedStrings<Texts extends object>(
  table: StringTable<Texts>,
  language?: string,
): Strings<Texts> {
  const strings = new LocalizedStrings<Texts>(table, { logsEnabled: false });
  if (language) strings.setLanguage(language);
  return strings as Strings<Texts>;
}

export function supportedLanguageFor(browserLanguage: string): SupportedLanguage {
  return SUPPORTED_LANGUAGES.find((tag) => browserLanguage.startsWith(tag)) ?? DEFAULT_LANGUAGE;
}

/** The tag itself, else its language without the region, else English. */
export function resolveEmailLanguage(language: string): EmailLanguage {
  const known = (wanted?: string) => EMAIL_LANGUAGES.find((tag) => tag === wanted);
  return known(language) ?? known(language.split('-')[0]) ?? DEFAULT_LANGUAGE;
}
