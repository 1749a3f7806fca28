import type { HostPreloadedApi } from '#shared/channels/preloaded-api';
import { getLanguageOverride } from '#shared/languages/file-languages';
import { getLanguageFromLocale } from '#shared/languages/languages';
import { findText } from '../localization/translation';

// Works on the page's own markup and needs nothing of the framework: that may be what failed.

const patience = 30_000;
let watchdog: ReturnType<typeof setTimeout> | undefined;

const notice = () => document.querySelector<HTMLElement>('#start-failure');

/** A start that neither ends nor fails counts as failed after a while. */
export function watchStart(): void {
  watchdog = setTimeout(showStartFailure, patience);
}

/** The first screen is there, be it late. */
export function endStart(): void {
  clearTimeout(watchdog);
  notice()?.remove();
}

export function showStartFailure(): void {
  const shown = notice();
  if (!shown?.hidden) return;
  const { preloadedApi } = globalThis as { preloadedApi?: HostPreloadedApi };
  const [retry, close] = shown.querySelectorAll('button');
  retry?.addEventListener('click', () => location.reload());
  close?.addEventListener('click', () => (preloadedApi?.windowManagement ?? window).close());
  shown.hidden = false;
  retry?.focus();
  // Without the delivered texts, the English ones of the markup stay.
  translate(shown).catch(() => {});
}

async function translate(shown: HTMLElement): Promise<void> {
  const language = new URLSearchParams(location.search).get('language') ?? getLanguageFromLocale(navigator.language);
  const texts = await (await fetch(`./assets/i18n/${getLanguageOverride(language)}.json`)).json();
  for (const element of shown.querySelectorAll<HTMLElement>('[data-text]')) {
    element.textContent = findText(texts, `CORE.START_FAILURE.${element.dataset.text}`) ?? element.textContent;
  }
  shown.lang = language;
}
