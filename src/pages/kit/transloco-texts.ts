import { inject, type Provider } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoService } from '@jsverse/transloco';
import { type StrellTextKey, strellText } from '#shared/translations/strell-translations';
import { STRELL_TEXT } from './texts';

/** Takes the kit's texts from the page's loaded translation, so that the localization service can change them. */
export function provideStrellTranslocoTexts(): Provider {
  return {
    provide: STRELL_TEXT,
    useFactory: () => {
      const transloco = inject(TranslocoService);
      const language = toSignal(transloco.langChanges$, { requireSync: true });
      return (key: StrellTextKey): string =>
        transloco.getTranslation(language())[`STRELL.${key}`] || strellText(language(), key);
    },
  };
}
