import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import type { Language } from '#shared/languages/languages';
import { CORE_API } from '../registry/plugin-context';

/** Each in its own words, so that people find theirs in a window that speaks another. */
const names: Record<string, string> = {
  'en-US': 'English (United States)',
  'en-GB': 'English (United Kingdom)',
  'en-AU': 'English (Australia)',
  'de-DE': 'Deutsch',
  'es-419': 'Español',
  'fr-CA': 'Français (Canada)',
  'it-IT': 'Italiano',
  'ja-JP': '日本語',
  'nl-NL': 'Nederlands',
} satisfies Record<Language, string>;

@Component({
  selector: 'app-language-select',
  imports: [TranslocoPipe],
  template: `
    <select #select class="strell-select" [attr.aria-label]="'AUTHENTICATION.LANGUAGE' | transloco" (change)="choose(select.value)">
      @for (tag of languageService.getAvailableLanguages(); track tag) {
        <option [value]="tag" [lang]="tag" [selected]="tag === current()">{{ names[tag] ?? tag }}</option>
      }
    </select>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LanguageSelect {
  protected readonly languageService = inject(CORE_API).languageService;
  protected readonly current = toSignal(this.languageService.language$);
  protected readonly names = names;

  protected choose(tag: string): void {
    this.languageService.setLanguage(tag).subscribe();
  }
}
