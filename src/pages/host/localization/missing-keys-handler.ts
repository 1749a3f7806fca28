import { Injectable, inject } from '@angular/core';
import type { TranslocoConfig, TranslocoMissingHandler, TranslocoMissingHandlerData } from '@jsverse/transloco';
import { firstValueFrom, timer } from 'rxjs';
import { type FileLanguage, getLanguageOverride } from '#shared/languages/file-languages';
import { getAvailableLanguages, getDefaultLanguage } from '#shared/languages/languages';
import { LoggerService } from '#shared/logging/logger-service';
import { placeholderPattern } from './placeholders';
import { findText, type Translation } from './translation';
import { TranslationProjects } from './translation-projects';

type Parameters = Record<string, unknown>;

/** The other languages must not compete with the first screen. */
const preloadDelay = 5000;

/** Stands in for a text that the loaded translation lacks: the delivered text, else the English one, else the key. */
@Injectable({ providedIn: 'root' })
export class MissingKeysHandler implements TranslocoMissingHandler {
  private readonly projects = inject(TranslationProjects);
  private readonly logger = inject(LoggerService);
  private readonly dictionary = new Map<FileLanguage, Translation>();
  private readonly loads = new Map<FileLanguage, Promise<void>>();
  private readonly reported = new Set<string>();
  private placeholders = placeholderPattern();

  async initialize(config: Pick<TranslocoConfig, 'interpolation'>): Promise<void> {
    this.placeholders = placeholderPattern(config.interpolation);
    await firstValueFrom(timer(preloadDelay));
    for (const tag of getAvailableLanguages()) await this.load(tag);
  }

  /** Settles when `handle` can answer for a language. */
  prepare(tag: string): Promise<unknown> {
    return Promise.all([this.load(tag), this.load(getDefaultLanguage())]);
  }

  async getDelivered(tag: string): Promise<Translation | undefined> {
    await this.load(tag);
    return this.dictionary.get(getLanguageOverride(tag));
  }

  handle(key: string, { activeLang: language }: TranslocoMissingHandlerData, parameters?: Parameters): string {
    const delivered = this.dictionary.get(getLanguageOverride(language));
    const text = findText(delivered, key);
    if (!delivered) {
      this.logger.error('Missing localization key, local translations still not loaded during access', {
        key,
        language,
      });
    } else if (text) {
      this.reportOnce('warn', 'Missing localization key, translation loaded from local files', key, language);
    } else {
      this.reportOnce('error', 'Missing localization key, translation not found in local files', key, language);
    }
    const shown = text ?? findText(this.dictionary.get('en-US'), key);
    return shown ? this.fill(shown, parameters) : key;
  }

  private load(tag: string): Promise<void> {
    const language = getLanguageOverride(tag);
    const load =
      this.loads.get(language) ??
      firstValueFrom(this.projects.loadDelivered(language)).then(
        (translation) => void this.dictionary.set(language, translation),
        (error) => this.logger.error('The delivered localization files could not be read', { language }, error),
      );
    this.loads.set(language, load);
    return load;
  }

  private fill(text: string, parameters: Parameters = {}): string {
    if (Object.keys(parameters).length === 0) return text;
    return text.replace(this.placeholders, (_placeholder, name: string) => String(parameters[name.trim()] || ''));
  }

  private reportOnce(level: 'warn' | 'error', message: string, key: string, language: string): void {
    const report = `${level} ${language} ${key}`;
    if (this.reported.has(report)) return;
    this.reported.add(report);
    this.logger[level](message, { key, language });
  }
}
