/*
 * Chooses the spelling dictionaries from the keyboard layouts and hands them to the session.
 * setSpellCheckerLanguages() asks getSpellCheckerLanguages() for the list and falls back to the
 * default language if that throws. logDictionaryEvents() is independent of both and logs until its
 * subscription is ended.
 */
import { map, merge, type Subscription } from 'rxjs';
import { getDefaultLanguage } from '#shared/languages/languages';
import { createPrefixedLogger } from '#shared/logging/prefixed-logger';
import { desktop, session } from '#shell';
import { logger } from '../../logging/logger';
import { fromShellEvent } from '../../subscriptions/shell-events';

const spellLogger = createPrefixedLogger('[SpellChecker]', logger);

/** Every other code stands for itself. */
const localesToSpellcheckLanguageMap = new Map([
  ['fr-CA', 'fr-FR'],
  ['es-419', 'es-ES'],
]);

const dictionaryEvents = ['download-begin', 'download-failure', 'download-success', 'initialized'] as const;

/** The dictionaries for the languages in which the user types, as the keyboard layouts tell. */
export function getSpellCheckerLanguages(availableLanguages: readonly string[]): string[] {
  const layouts = desktop.keyboardLayouts();
  logger.debug('[SpellCheckHelper] keyboard layouts found', { layouts: layouts.join(',') });
  // Each layout is tried in full and cut at its first hyphen. With fr-CA and fr on offer, the
  // layout fr-CA gives fr-FR and fr. The filter runs before the renaming, so it compares the codes
  // as offered. Duplicates stay.
  return layouts
    .flatMap((layout) => [layout, layout.replace(/-.*/, '')])
    .filter((code) => availableLanguages.includes(code))
    .map((code) => localesToSpellcheckLanguageMap.get(code) ?? code);
}

export function logDictionaryEvents(): Subscription {
  const events = dictionaryEvents.map((type) =>
    fromShellEvent(session, `spellcheck-dictionary-${type}`).pipe(map((code) => ({ type, code }))),
  );
  return merge(...events).subscribe((event) => spellLogger.debug('session event received', event));
}

/** Never throws: a window is of use without spelling too. */
export function setSpellCheckerLanguages(): void {
  const { spellchecker } = session;
  let languages: string[] = [getDefaultLanguage()];
  try {
    // The default survives only a throw. An empty result, when no layout matches, replaces it and
    // is passed on as it is.
    languages = getSpellCheckerLanguages(spellchecker.offered);
  } catch (error) {
    spellLogger.error('getSpellCheckerLanguages failed', error);
  }
  spellLogger.debug('setSpellCheckerLanguages languages', { languages: languages.join(',') });
  try {
    spellchecker.choose(languages);
  } catch (error) {
    spellLogger.error('setSpellCheckerLanguages failed', error);
  }
}
