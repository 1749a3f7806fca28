/*
 * Checks where the kit's texts come from, with the spinner's accessible name as the sample: the
 * document's language by default, and loaded translations first once Transloco provides them.
 */
import { TestBed } from '@angular/core/testing';
import { provideTransloco, TranslocoService } from '@jsverse/transloco';
import { expect, it, vi } from 'vitest';
import { StrellSpinner } from './spinner';
import { provideStrellTranslocoTexts } from './transloco-texts';

/**
 * Returns a reader, so that each call renders again before it looks.
 */
function spinnerLabel() {
  const fixture = TestBed.createComponent(StrellSpinner);
  return () => {
    fixture.detectChanges();
    return fixture.nativeElement.getAttribute('aria-label');
  };
}

it('follows the language of the document without any provider', async () => {
  const label = spinnerLabel();
  expect(label()).toBe('Loading…');
  document.documentElement.lang = 'es-419';
  // A MutationObserver reports asynchronously, so the new language is not there at once.
  await vi.waitFor(() => expect(label()).toBe('Cargando…'));
});

it('prefers the loaded translation to the delivered text', () => {
  TestBed.configureTestingModule({
    providers: [
      provideTransloco({ config: { defaultLang: 'nl-NL', availableLangs: ['nl-NL', 'de-DE'] } }),
      provideStrellTranslocoTexts(),
    ],
  });
  const label = spinnerLabel();
  // No translation is loaded for this language, so the delivered text stands in.
  expect(label()).toBe('Laden…');

  const transloco = TestBed.inject(TranslocoService);
  // Emits no change, which leaves the switch of language to trigger the update.
  transloco.setTranslation({ STRELL: { LOADING: 'Moment…' } }, 'de-DE', { emitChange: false });
  transloco.setActiveLang('de-DE');
  expect(label()).toBe('Moment…');
});
