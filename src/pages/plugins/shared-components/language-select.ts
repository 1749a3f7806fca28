/*
 * Turns a native select into a language picker whose options come from the language service.
 * `current` follows the service, not the list, and decides which option is marked selected. A
 * choice is sent to the service; if that fails, the list is put back and the failure reported.
 */
import { ChangeDetectionStrategy, Component, ElementRef, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { Subscription } from 'rxjs';
import type { Language } from '#shared/languages/languages';
import { CORE_API } from '../registry/plugin-context';
import { FailureReporter } from '../service/failure-reporter';

/** Each in its own words, so that it can be found from any other. */
const names: Record<string, string | undefined> = {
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
  selector: 'select[appLanguageSelect]',
  template: `
    @if (!offered.includes(current())) {
      <option selected hidden disabled [value]="current()" [lang]="current()">
        {{ names[current()] ?? current() }}
      </option>
    }
    @for (tag of offered; track tag) {
      <option [value]="tag" [lang]="tag" [selected]="tag === current()">{{ names[tag] ?? tag }}</option>
    }
  `,
  host: { class: 'strell-select', '(change)': 'choose()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LanguageSelect {
  private readonly list = inject<ElementRef<HTMLSelectElement>>(ElementRef).nativeElement;
  private readonly failures = inject(FailureReporter);
  private change?: Subscription;

  private readonly languageService = inject(CORE_API).languageService;
  /** The language in use may be missing. Without it, the first of them would seem chosen already. */
  protected readonly offered = this.languageService.getAvailableLanguages();
  /**
   * The initial value covers the time before the stream's first emission, so the template needs no
   * undefined case.
   */
  protected readonly current = toSignal(this.languageService.language$, {
    initialValue: this.languageService.getCurrentLanguage(),
  });
  protected readonly names = names;

  /** Outlives the screen; only a later choice abandons it. */
  protected choose(): void {
    // Drops the earlier choice's outcome, so that its late failure can't set the list back over
    // the newer one.
    this.change?.unsubscribe();
    this.change = this.languageService.setLanguage(this.list.value).subscribe({
      error: (error) => {
        // The browser has already moved the selection, and `current` may not have changed, so no
        // binding would put it back.
        this.list.value = this.languageService.getCurrentLanguage();
        this.failures.report('PLUGINS.SETTINGS.LANGUAGE_FAILED', error);
      },
    });
  }
}
