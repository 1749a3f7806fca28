import { DestroyRef, DOCUMENT, InjectionToken, inject, signal } from '@angular/core';
import { type StrellTextKey, strellText } from '#shared/translations/strell-translations';

/**
 * Gives one of the kit's own texts; a template that calls it follows the language.
 * Unless a page provides another source, these are the delivered texts for the document's `lang`.
 */
export const STRELL_TEXT = new InjectionToken<(key: StrellTextKey) => string>('StrellText', {
  factory: () => {
    const root = inject(DOCUMENT).documentElement;
    const language = signal(root.lang);
    const observer = new MutationObserver(() => language.set(root.lang));
    observer.observe(root, { attributeFilter: ['lang'] });
    inject(DestroyRef).onDestroy(() => observer.disconnect());
    return (key) => strellText(language(), key);
  },
});
