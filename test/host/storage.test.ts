import { rmSync } from 'node:fs';
import { expect, test } from 'vitest';
import { openFirstScreen } from './first-screen';

test('what the page stores comes back from the main process when the browser has lost it', async () => {
  const { product, page } = await openFirstScreen({ stored: { welcomeTourCompleted: 'true' } });
  const { profile } = await product.ready();
  await page.selectOption('select', 'nl-NL');
  await expect.poll(() => product.stored().language).toBe('"nl-NL"');

  await page.evaluate(() => Object.assign(localStorage, { welcomeTourCompleted: 'false', stray: '1' }));
  await page.reload();
  await page.waitForSelector('app-sign-in-screen');
  const restored = { welcomeTourCompleted: 'true', language: '"nl-NL"' };
  expect(await page.evaluate(() => ({ ...localStorage }))).toMatchObject(restored);
  expect(await page.evaluate(() => localStorage.getItem('stray'))).toBeNull();

  await product.quit();
  rmSync(profile, { recursive: true, maxRetries: 5 });
  const restarted = await openFirstScreen({ home: product.home });
  expect(await restarted.page.evaluate(() => ({ ...localStorage }))).toMatchObject(restored);
});
