/*
 * Looks at the sign-in screen itself: its layout and texts in several languages, its notices when
 * the service fails or is slow, and its use by keyboard. The tests steer the service through
 * outages and read the notice on the host page. Each ends with the outage switched off and the
 * provider reached again, so that recovery is checked along with the failure.
 */
import axe from 'axe-core';
import { expect, test } from 'vitest';
import { openLoginWindow, signIn, signInButton } from '../support/sign-in';
import { expectOnlyMainWindow, expectPlace, noticeOf, startSignedOut } from './stage';

/**
 * The order matters. Neighbours have different texts, so waiting for the text proves that the
 * language has changed, and the last one is what the provider must show at the end.
 */
const signInTexts = {
  'de-DE': 'Anmelden',
  'en-GB': 'Sign in',
  'es-419': 'Iniciar sesión',
  'en-AU': 'Sign in',
  'fr-CA': 'Se connecter',
  'en-US': 'Sign in',
  'it-IT': 'Accedi',
  'ja-JP': 'サインイン',
  'nl-NL': 'Aanmelden',
};

test('the screen fits the smallest window in nine languages, and the provider continues in the chosen one', async () => {
  const { product, host, service } = await startSignedOut();
  await product.inHost(({ windowManagement }) => windowManagement.setSize({ args: { width: 700, height: 720 } }));
  await host.waitForFunction(() => innerWidth === 700);
  // Failing on purpose puts a notice on the screen before the layout is measured.
  await service.control('outage', { kind: '500', area: 'provider' });
  await host.click(signInButton);
  await host.waitForURL(/authentication\/failed/);
  await noticeOf(host).toContain('can’t be reached');

  for (const [language, text] of Object.entries(signInTexts)) {
    await host.selectOption('select', language);
    await expect.poll(() => host.innerText(signInButton)).toBe(text);
    // A text without a translation would show up as its raw key.
    expect(await host.innerText('body')).not.toContain('AUTHENTICATION.');
    // Content larger than its box makes the scroll size exceed the client size, even where the
    // overflow is cut off from view.
    const overflows = (box: Element) => box.scrollWidth > box.clientWidth || box.scrollHeight > box.clientHeight;
    for (const selector of ['.viewport', 'main']) expect(await host.$eval(selector, overflows), language).toBe(false);
  }
  await host.evaluate(axe.source);
  // Mapped to rule ids, so that a failure names the broken rules.
  expect(await host.evaluate('axe.run().then(({ violations }) => violations.map(({ id }) => id))')).toEqual([]);

  await service.control('outage', { kind: 'off' });
  expect(await (await openLoginWindow(product)).innerText('h1')).toBe('Aanmelden');
});

test.each(['down', '500', 'nonsense'] as const)(
  'with the service %s, the screen says so and recovers',
  async (kind) => {
    const { product, host, service } = await startSignedOut();
    await service.control('outage', { kind });
    // The notice must appear on loading, before anybody tries to sign in.
    await host.reload();
    await noticeOf(host).toContain('can’t be reached');

    await host.click(signInButton);
    await host.waitForURL(/authentication\/failed/);
    await noticeOf(host).toContain('can’t be reached');
    await expectOnlyMainWindow(product);

    await service.control('outage', { kind: 'off' });
    // The screen notices the return by itself, without a reload or a click.
    await noticeOf(host).toContain('is back');
    await expectPlace(await signIn(product), '/main/chat');
  },
);

test('a sign-in that waits for a slow provider says so, and can be cancelled by keyboard', async () => {
  const { product, host, service } = await startSignedOut();
  // Ten minutes is far more than the test waits, so the sign-in can't finish before it is
  // cancelled.
  await service.control('outage', { kind: 'slow', area: 'provider', seconds: 600 });
  await host.reload();
  // The button has the focus after loading, so Enter works without a click.
  await host.waitForSelector(`${signInButton}:focus`);
  await host.keyboard.press('Enter');
  await noticeOf(host).toContain('slow to answer');
  expect(await host.innerText(signInButton)).toBe('Signing in…');

  // One Tab leads from the button to the control that cancels, and afterwards the focus is back on
  // the button.
  await host.keyboard.press('Tab');
  await host.keyboard.press('Enter');
  await expect.poll(() => host.innerText(`${signInButton}:focus`)).toBe('Sign in');

  await service.control('outage', { kind: 'off' });
  await noticeOf(host).toBe('');
  await expectPlace(await signIn(product), '/main/chat');
  // One match stands for the sign-in just completed, so the cancelled attempt opened no login
  // window.
  expect(product.log().match(/Open authentication window/g)).toHaveLength(1);
});
