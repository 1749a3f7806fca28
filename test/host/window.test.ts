import { expect, test } from 'vitest';
import { accessibilityFaults } from '../support/accessibility';
import { useDesktop } from '../support/desktop';
import { signInButton } from '../support/sign-in';
import { openFirstScreen } from './first-screen';

const desktop = useDesktop();

test('the title bar maximizes, restores, minimizes and quits, by keyboard alone', async () => {
  const { product, page } = await openFirstScreen({ desktop });
  const focused = () => page.evaluate(() => document.activeElement?.className);
  await page.waitForSelector(`${signInButton}:focus`);
  await page.keyboard.press('Shift+Tab');
  await page.keyboard.press('Shift+Tab');

  for (const [button, maximized] of [
    ['win-btn-expand', true],
    ['win-btn-collapse', false],
  ] as const) {
    await expect.poll(focused).toBe(button);
    await page.keyboard.press('Enter');
    await expect.poll(() => product.mainWindow()).toMatchObject({ maximized });
  }

  await page.keyboard.press('Shift+Tab');
  await page.keyboard.press('Space');
  await expect.poll(() => product.mainWindow()).toMatchObject({ minimized: true });

  await page.$eval('.win-btn-close', (button: HTMLElement) => void setTimeout(() => button.click()));
  expect(await product.exited).toBe(0);
});

test('the smallest window keeps its buttons within reach, also over a page that is wider', async () => {
  const { product, page } = await openFirstScreen({ desktop });
  await product.inHost(({ windowManagement }) => windowManagement.setSize({ args: { width: 700, height: 720 } }));
  await page.waitForFunction(() => innerWidth === 700);
  await page.$eval('app-sign-in-screen', (screen) => screen.removeAttribute('data-fits-window'));

  expect(await page.locator('app-root .page').boundingBox()).toMatchObject({ y: 32, width: 800 });
  expect(await page.locator('.win-btn-close').boundingBox()).toEqual({ x: 660, y: 0, width: 40, height: 32 });
  expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(700);
});

test('the first screen has no serious accessibility fault, and the start logs no error', async () => {
  const { product, page } = await openFirstScreen({ desktop });
  expect(await accessibilityFaults(page)).toEqual([]);
  expect(await page.title()).toBe('Orvane Kessa');
  await expect.poll(() => product.log()).toContain('[MainWindow process];Process launched');
  expect(product.log()).not.toContain('error; [MainWindow process]');
});
