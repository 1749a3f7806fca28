import { Subject } from 'rxjs';
import { languageChange } from '#shared/channels/names';
import { getAvailableLanguages, getDefaultLanguage, getLanguageFromLocale } from '#shared/languages/languages';
import { channels } from '../messaging/channels';
import deDE from './dictionaries/de-DE.json';
import enGB from './dictionaries/en-GB.json';
import enUS from './dictionaries/en-US.json';
import esES from './dictionaries/es-ES.json';
import frCA from './dictionaries/fr-CA.json';
import itIT from './dictionaries/it-IT.json';
import jaJP from './dictionaries/ja-JP.json';
import nlNL from './dictionaries/nl-NL.json';

export type TranslationKey = keyof typeof enUS;

const translationDictionaries = new Map<string, Record<TranslationKey, string>>([
  ['en-US', enUS],
  ['en-GB', enGB],
  ['en-AU', enGB],
  ['fr-CA', frCA],
  ['de-DE', deDE],
  ['es-ES', esES],
  ['es-419', esES],
  ['it-IT', itIT],
  ['ja-JP', jaJP],
  ['nl-NL', nlNL],
]);

/** The texts of menus and the tray, in the language that the host window shows. */
export class TranslationService {
  private currentLanguageField: string = getDefaultLanguage();
  private detectedLocaleField = '';
  private readonly languageChangedSubject = new Subject<string>();

  /** Later changes only: neither the current language nor the choice at start is announced. */
  readonly languageChanged$ = this.languageChangedSubject.asObservable();

  get currentLanguage(): string {
    return this.currentLanguageField;
  }

  get detectedLocale(): string {
    return this.detectedLocaleField;
  }

  initialize(detectedLocale: string, initialLanguage?: string, startupLanguages?: readonly string[]): void {
    const offered = startupLanguages ?? getAvailableLanguages();
    const wanted = initialLanguage || getLanguageFromLocale(detectedLocale);
    this.detectedLocaleField = detectedLocale;
    this.currentLanguageField = offered.some((language) => language === wanted) ? wanted : getDefaultLanguage();
    channels.on(languageChange, (_event, language) => this.changeLanguage(language));
  }

  /** In American English when the current language has no dictionary. */
  translate(key: TranslationKey, params: Record<string, string | number> = {}): string {
    const text = (translationDictionaries.get(this.currentLanguageField) ?? enUS)[key];
    return text.replace(/\{\{(\w+)\}\}/g, (placeholder, name: string) => String(params[name] ?? placeholder));
  }

  changeLanguage(language: string): void {
    if (!language || language === this.currentLanguageField) return;
    this.currentLanguageField = language;
    this.languageChangedSubject.next(language);
  }
}

export const translationService = new TranslationService();
