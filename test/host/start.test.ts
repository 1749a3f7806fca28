import { mkdirSync, readdirSync, renameSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import type { FileLanguage } from '#shared/languages/file-languages';
import { Home } from '../support/home';
import { copyProduct, startProduct } from '../support/product';
import { signInButton } from '../support/sign-in';
import { openFirstScreen, textsOf } from './first-screen';

const stored = { language: '"de-DE"' };

const failureNotice = (page: Page, language: FileLanguage) =>
  page.getByRole('heading', { name: textsOf(language).CORE.START_FAILURE.HEADING }).waitFor();

test.each([
  ['script', 'bootstrap-', 'de-DE'],
  ['texts', 'i18n', 'en-US'],
] as const)(
  'without its %s the page says that it could not start, and can try again',
  async (_what, file, language) => {
    const home = new Home();
    const application = copyProduct(home.path);
    const assets = join(application, 'assets');
    const lost = join(assets, String(readdirSync(assets).find((name) => name.startsWith(file))));
    renameSync(lost, `${lost}.away`);
    const program = join(application, 'main.js');
    const page = await (await startProduct({ home, program, stored, args: ['--force-local-localization'] })).hostPage();
    await failureNotice(page, language);

    renameSync(`${lost}.away`, lost);
    await page.keyboard.press('Enter');
    await page.waitForSelector(signInButton);
  },
);

test('the page opens from a folder with any name', async () => {
  const home = new Home();
  const folder = join(home.path, '[old] ~me a|b a^b {c} `d` "e" 50% #1 who? Büro');
  mkdirSync(folder);
  const product = await startProduct({ home, program: join(copyProduct(folder), 'main.js') });
  await (await product.hostPage()).waitForSelector(signInButton);
});

test('a failing initialiser stops the start, is logged, and the page says so', async () => {
  const { product, page } = await openFirstScreen({ stored });
  await page.addInitScript(() => {
    Storage.prototype.clear = () => {
      throw new Error('The storage is damaged');
    };
  });
  await page.reload();
  await failureNotice(page, 'de-DE');
  await expect.poll(() => product.log()).toContain('[Unhandled error] Error: The storage is damaged');
});

test('while nobody is signed in, every address leads to the sign-in screen', async () => {
  const { page } = await openFirstScreen();
  for (const path of ['', 'main/chat', 'contact-center', 'welcome-tour', 'no/such/page']) {
    await page.evaluate((address) => history.replaceState(null, '', address), `/host/${path}`);
    await page.reload();
    await page.waitForSelector(signInButton);
    expect(new URL(page.url()).pathname).toBe('/host/authentication');
  }
});

test('the page runs no injected script, and connects to no host that its deployment does not name', async () => {
  const { page } = await openFirstScreen();
  const refused = await page.evaluate(() => {
    // Each of the page's two policies reports for itself.
    const refusals = new Set<string>();
    return new Promise<string[]>((resolve) => {
      document.addEventListener('securitypolicyviolation', ({ effectiveDirective, blockedURI }) => {
        if (refusals.add(`${effectiveDirective} ${blockedURI}`).size === 3) resolve([...refusals].sort());
      });
      document.body.append(Object.assign(document.createElement('script'), { textContent: 'document.title = 1' }));
      document.body.append(Object.assign(document.createElement('script'), { src: 'http://api.orvane.localhost/' }));
      fetch('http://elsewhere.localhost:8080/').catch(() => {});
    });
  });
  expect(refused).toEqual([
    'connect-src http://elsewhere.localhost:8080/',
    'script-src-elem http://api.orvane.localhost/',
    'script-src-elem inline',
  ]);
});
