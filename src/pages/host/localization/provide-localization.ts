import { type EnvironmentProviders, makeEnvironmentProviders } from '@angular/core';
import { provideTransloco, provideTranslocoTranspiler, TRANSLOCO_MISSING_HANDLER } from '@jsverse/transloco';
import { getAvailableLanguages, getDefaultLanguage } from '#shared/languages/languages';
import { provideStrellTranslocoTexts } from '../../kit/transloco-texts';
import { MissingKeysHandler } from './missing-keys-handler';
import { SinglePassTranspiler } from './placeholders';
import { TranslationLoader } from './translation-loader';

export function provideLocalization(): EnvironmentProviders {
  return makeEnvironmentProviders([
    provideTransloco({
      config: {
        availableLangs: getAvailableLanguages(),
        defaultLang: getDefaultLanguage(),
        fallbackLang: getDefaultLanguage(),
        failedRetries: 1,
        prodMode: true,
        reRenderOnLangChange: true,
      },
      loader: TranslationLoader,
    }),
    provideTranslocoTranspiler(SinglePassTranspiler),
    { provide: TRANSLOCO_MISSING_HANDLER, useExisting: MissingKeysHandler },
    provideStrellTranslocoTexts(),
  ]);
}
