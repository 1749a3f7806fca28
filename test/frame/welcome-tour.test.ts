import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import type { AccountName } from '../../service/accounts/accounts';
import { accessibilityFaults } from '../support/accessibility';
import { type RunningProduct, startProduct } from '../support/product';
import { serviceOf } from '../support/service';
import { openLoginWindow, signOut, submitLogin } from '../support/sign-in';
import { expectFocusOn, startWith } from './stage';

async function firstScreenOf(product: RunningProduct, account: AccountName): Promise<string> {
  await submitLogin(await openLoginWindow(product), account);
  const screen = await (await product.hostPage()).waitForSelector('app-tour, app-frame');
  return screen.evaluate(({ localName }) => localName);
}

const expectMargin = (host: Page, margin: number) =>
  expect.poll(() => host.$eval('app-tour ul', (row) => row.getBoundingClientRect().left)).toBe(margin);

test('the tour and the choice of the call mode come once, and not again after a sign-out', async () => {
  const first = await startProduct();
  expect(await firstScreenOf(first, 'user')).toBe('app-tour');
  const host = await first.hostPage();
  await expectFocusOn(host, 'Next');
  await (await serviceOf(first.userData)).control('call');
  await host.getByRole('button', { name: 'Answer' }).click();
  await host.getByText('In a call').waitFor();
  await host.getByRole('button', { name: 'Next' }).press('Enter');
  await host.waitForSelector('app-call-mode-selection input:focus');
  await host.getByText('In a call').waitFor();
  expect(await accessibilityFaults(host)).toEqual([]);
  await host.getByRole('button', { name: 'Hang up' }).click();
  await host.getByText('In a call').waitFor({ state: 'detached' });
  await host.focus('app-call-mode-selection input');
  await host.keyboard.press('ArrowDown');
  await host.keyboard.press('Enter');
  await host.waitForSelector('app-chat-screen');
  await expect.poll(() => first.stored().callMode).toBe('"clickToCall"');

  await host.reload();
  expect(await firstScreenOf(first, 'user')).toBe('app-frame');
  await signOut(host);
  expect(await firstScreenOf(first, 'agent')).toBe('app-frame');

  for (const absentArea of ['files/some/folder', 'archiving']) {
    await host.click('.settings-tab button');
    await host.waitForSelector('#language');
    await host.evaluate(
      `history.pushState(null, '', 'main/${absentArea}'); dispatchEvent(new PopStateEvent('popstate'))`,
    );
    await host.waitForSelector('app-chat-screen');
  }
});

test('the carousel moves within its bounds by pointer and keyboard, and all its pictures are there', async () => {
  const { product, host } = await startWith({ showAdditionalLogos: true });
  await firstScreenOf(product, 'user');
  await host.setViewportSize({ width: 1000, height: 720 });
  const loaded = (images: HTMLImageElement[]) => images.filter(({ naturalWidth }) => naturalWidth > 0).length;
  await expect.poll(() => host.$$eval('app-tour img', loaded)).toBe(7);
  expect(await accessibilityFaults(host)).toEqual([]);

  expect(await host.isVisible('.arrow.left')).toBe(false);
  for (const margin of [-288, -576, -728]) {
    await host.click('.arrow.right');
    await expectMargin(host, margin);
  }
  await host.waitForSelector('.arrow.right', { state: 'hidden' });
  await host.focus('.arrow.left');
  for (const margin of [-440, -152, 0]) {
    await host.keyboard.press('Enter');
    await expectMargin(host, margin);
  }
  await expectFocusOn(host, 'Show previous features');

  await host.keyboard.press('Tab');
  await host.keyboard.press('Tab');
  await expectFocusOn(host, 'iOS');
  await expectMargin(host, -728);
  expect(await host.getAttribute(':focus', 'href')).toBe('https://apps.store.example/app/kessa');

  await host.setViewportSize({ width: 1800, height: 720 });
  await expectMargin(host, 24);
});
