import { expect, test, vi } from 'vitest';
import { page } from '../testing/fake-shell';
import { TranslationService } from './translation-service';

vi.mock('#shell', () => import('../testing/fake-shell'));

test.each([
  ['de-CH', undefined, undefined, 'de-DE'],
  ['de-CH', '', undefined, 'de-DE'],
  ['de-CH', 'ja-JP', undefined, 'ja-JP'],
  ['de-CH', 'es-ES', undefined, 'en-US'],
  ['ja-JP', undefined, ['de-DE', 'fr-CA'], 'en-US'],
])('with the locale %s, %j stored and %j offered, starts in %s', (locale, stored, offered, language) => {
  const service = new TranslationService();
  service.initialize(locale, stored, offered);
  expect([service.currentLanguage, service.detectedLocale]).toEqual([language, locale]);
});

test("follows the host window's language, and announces real changes only", () => {
  const service = new TranslationService();
  const texts: string[] = [];
  service.languageChanged$.subscribe(() => texts.push(service.translate('MISSED_CALL_PLURAL', { count: 2 })));
  service.initialize('fr-FR');
  for (const language of ['fr-CA', 'de-DE', 'de-DE', '', 'es-419', 'constructor']) {
    page.send('settings:languageChange', language);
  }
  expect(texts).toEqual(['2 Anrufe in Abwesenheit', '2 llamadas perdidas', '2 missed calls']);
});

test('takes a parameter as it stands', () => {
  expect(new TranslationService().translate('OPEN_APP', { appName: '$& {{count}}' })).toBe('Open $& {{count}}');
});
