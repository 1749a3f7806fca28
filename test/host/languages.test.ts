import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { getLanguageOverride } from '#shared/languages/file-languages';
import { getAvailableLanguages } from '#shared/languages/languages';
import { Home } from '../support/home';
import { copyProduct } from '../support/product';
import { userWithService } from '../support/user-with-service';
import { buttonText, openFirstScreen, textsOf } from './first-screen';

const german = { language: '"de-DE"' };
const delivered = textsOf('de-DE').AUTHENTICATION.SIGN_IN;

test('speaks the language of the system, then each one that is chosen, and the last one after a restart', async () => {
  const env = { LANG: 'fr_FR.UTF-8' };
  const { product, page } = await openFirstScreen({ env });
  expect(await buttonText(page)).toBe(textsOf('fr-CA').AUTHENTICATION.SIGN_IN);

  for (const language of getAvailableLanguages()) {
    const { AUTHENTICATION, CORE } = textsOf(getLanguageOverride(language));
    await page.selectOption('select', language);
    await page.waitForSelector(`html[lang="${language}"]`);
    await expect.poll(() => buttonText(page)).toBe(AUTHENTICATION.SIGN_IN);
    await expect.poll(() => page.getAttribute('.win-btn-hide', 'aria-label')).toBe(CORE.TITLE_BAR.MINIMIZE);
  }
  expect(product.log()).not.toContain('Missing localization key');

  await expect.poll(() => product.stored().language).toBe('"it-IT"');
  await product.quit();
  const restarted = await openFirstScreen({ env, home: product.home });
  expect(await buttonText(restarted.page)).toBe(textsOf('it-IT').AUTHENTICATION.SIGN_IN);
});

test('without the language of the system among those offered, the list shows it until another is chosen', async () => {
  const { page } = await openFirstScreen({ env: { LANG: 'en_US.UTF-8' }, args: ['--languages=de-DE'] });
  const list = page.locator('select');
  expect((await list.locator('option:checked').innerText()).trim()).toBe('English (United States)');
  await list.press('ArrowDown');
  await expect.poll(() => buttonText(page)).toBe(delivered);
  expect(await list.locator('option').allInnerTexts()).toEqual(['Deutsch']);
});

test.each(['down', 'slow', '500', 'nonsense'] as const)(
  'with the localization service %s the delivered texts serve, and its own once it is back',
  async (kind) => {
    const { home, service } = await userWithService();
    await service.control('translation', { key: 'AUTHENTICATION.SIGN_IN', text: 'Hinein', language: 'de-DE' });
    await service.control('outage', { kind, area: 'localization', seconds: 3600 });
    const { product, page } = await openFirstScreen({ home, stored: german });
    expect(await buttonText(page)).toBe(delivered);
    await expect.poll(() => product.log()).toContain('Fallback to local files used');

    await service.control('outage', { kind: 'off', area: 'localization' });
    // An overloaded machine can miss the three seconds that an answer may take.
    await expect.poll(() => page.reload().then(() => buttonText(page)), { timeout: 60_000 }).toBe('Hinein');
  },
);

test('takes unchanged texts from its cache', async () => {
  const { home, service } = await userWithService();
  await service.control('translation', { key: 'AUTHENTICATION.SIGN_IN', text: 'Hinein', language: 'de-DE' });
  const { product, page } = await openFirstScreen({ home, stored: german });
  const afterReload = async () => {
    const logged = product.log().length;
    await page.reload();
    return [await buttonText(page), product.log().slice(logged).split('Loaded cached localization files').length - 1];
  };
  await expect.poll(afterReload, { timeout: 60_000 }).toEqual(['Hinein', 2]);
});

test('shows the English text for a key that the language lacks everywhere', async () => {
  const home = new Home();
  const application = copyProduct(home.path);
  const texts = textsOf('de-DE');
  delete texts.AUTHENTICATION.SIGN_IN;
  writeFileSync(join(application, 'assets/i18n/de-DE.json'), JSON.stringify(texts));
  const program = join(application, 'main.js');
  const { page } = await openFirstScreen({ home, program, stored: german, args: ['--force-local-localization'] });

  expect(await buttonText(page)).toBe(textsOf('en-US').AUTHENTICATION.SIGN_IN);
  expect(await page.innerText('body')).toContain(texts.AUTHENTICATION.LEAD);
});
