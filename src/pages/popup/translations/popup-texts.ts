import { DOCUMENT, effect, Injectable, inject, signal } from '@angular/core';
import { type FileLanguage, getLanguageOverride } from '#shared/languages/file-languages';
import { getDefaultLanguage } from '#shared/languages/languages';
import { WindowArgsService } from '../../common/window-args/window-args-service';
import de from './de-DE.json';
import enGB from './en-GB.json';
import en from './en-US.json';
import es from './es-ES.json';
import fr from './fr-CA.json';
import it from './it-IT.json';
import ja from './ja-JP.json';
import nl from './nl-NL.json';

export type PopupTextKey = keyof typeof en;

const translations: Record<FileLanguage, Record<PopupTextKey, string>> = {
  'en-US': en,
  'en-GB': enGB,
  'de-DE': de,
  'es-ES': es,
  'fr-CA': fr,
  'it-IT': it,
  'ja-JP': ja,
  'nl-NL': nl,
};

/** Compiled in, so that a call never waits for a file. A template that calls `get` follows the language. */
@Injectable({ providedIn: 'root' })
export class PopupTexts {
  readonly language = signal(inject(WindowArgsService).getLanguage() ?? getDefaultLanguage());

  constructor() {
    const root = inject(DOCUMENT).documentElement;
    effect(() => root.setAttribute('lang', this.language()));
  }

  get(key: PopupTextKey, count?: number): string {
    return translations[getLanguageOverride(this.language())][key].replace('{{count}}', String(count));
  }
}
