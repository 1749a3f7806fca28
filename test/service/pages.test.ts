/*
 * Opens the sign-in pages and the control page of a service in a real browser, and checks their
 * texts, languages, keyboard use and accessibility. Service, OAuth client and browser are shared,
 * while each test gets a page of its own. A sign-in starts from an address made by the OAuth
 * client and ends with a redirect to the application's own scheme, which the tests catch as a
 * request.
 */
import axe from 'axe-core';
import { type Browser, chromium, type Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { findBrowser } from '../../src/shell/browser/find-browser.js';
import { startService } from '../support/service';
import { apiClient, oauthClient, signIn } from './client';

let service: Awaited<ReturnType<typeof startService>>;
let oauth: Awaited<ReturnType<typeof oauthClient>>;
let browser: Browser;
let page: Page;
beforeAll(async () => {
  service = await startService();
  oauth = await oauthClient(service);
  browser = await chromium.launch({ executablePath: findBrowser() });
});
afterAll(() => Promise.all([browser.close(), service.stop()]));
beforeEach(async () => {
  // Such a page has its own browser context, so no cookies pass between tests. The locale is what
  // the sign-in page falls back on when it speaks none of the requested languages.
  page = await browser.newPage({ locale: 'nl-BE' });
});
afterEach(() => page.close());

/**
 * Loads axe into the current document and returns the ids of the violated rules. Loading is
 * repeated at each call because a navigation discards it.
 */
async function accessibilityFaults(): Promise<string[]> {
  await page.evaluate(axe.source);
  return page.evaluate('axe.run().then(({ violations }) => violations.map(({ id }) => id))');
}

async function redirectAfter(action: () => Promise<unknown>): Promise<string> {
  // The wait is set up before the action runs, or a quick redirect could be missed.
  const [request] = await Promise.all([page.waitForRequest(/^orvane:/), action()]);
  return request.url();
}

test('a wrong password is explained, and the keyboard alone then signs in', async () => {
  await page.goto(await oauth.authorizationUrl({ ui_locales: 'de-DE' }));
  await page.locator('[name=login]:focus').waitFor();
  // The capital is deliberate: the sign-in below must still end in the account 'supervisor'.
  await page.keyboard.type('Supervisor');
  await page.keyboard.press('Tab');
  // The line break presses Enter, which submits the form.
  await page.keyboard.type('wrong\n');
  expect(await page.getByRole('alert').textContent()).toContain('Benutzername oder Passwort ist falsch');
  await page.locator('[name=password]:focus').waitFor();
  expect(await accessibilityFaults()).toEqual([]);

  // Only the password is typed again, so the page must have kept the name.
  const { access_token } = await oauth.exchange(await redirectAfter(() => page.keyboard.type('supervisor\n')));
  expect((await apiClient(service, access_token).ask('ownContact')).id).toBe('supervisor');
});

test('a rejected name comes back as text', async () => {
  // The quote and bracket would end the attribute if they were not escaped, and `$&` would be
  // replaced by the matched text if the name were used as a replacement string.
  const login = '"><h1>$&';
  await page.goto(await oauth.authorizationUrl());
  await page.locator('[name=login]').fill(login);
  await page.locator('[name=password]').fill('wrong');
  await page.getByRole('button').click();
  await page.getByRole('alert').waitFor();
  expect(await page.locator('[name=login]').inputValue()).toBe(login);
});

// Languages are tried in the order given. In the third row pt-BR is not available, and es-MX leads
// to es-419 before Italian is considered; in the last nothing fits, so the browser's nl-BE leads
// to nl-NL.
test.each([
  ['ja-JP', 'ja-JP'],
  ['en-AU', 'en-AU'],
  ['pt-BR es-MX it', 'es-419'],
  ['pt-BR', 'nl-NL'],
])('with ui_locales "%s" the page speaks %s', async (ui_locales, language) => {
  await page.goto(await oauth.authorizationUrl({ ui_locales }));
  expect(await page.locator('html').getAttribute('lang')).toBe(language);
});

// The addresses are functions because this table is built before `beforeAll` has set the service
// and the client.
test.each([
  ['an expired sign-in', async () => `${service.origin}/user/sign-in/gone?ui_locales=it-IT`],
  ['a foreign redirect address', () => oauth.authorizationUrl({ ui_locales: 'it', redirect_uri: 'https://evil.test' })],
])('%s leads back to the application', async (_name, address) => {
  await page.goto(await address());
  expect(await accessibilityFaults()).toEqual([]);
  const back = page.getByRole('link', { name: 'Torna a Orvane Kessa' });
  // The link leads to the application's own address, even when the request named a foreign one.
  expect(await back.getAttribute('href')).toBe('orvane://ststoken?error=login_required');
});

test('the control page does what its forms say, and shows refusals', async () => {
  const api = apiClient(service, await signIn(service, 'agent'));
  await page.goto(service.origin);
  const submit = async (name: string) => {
    const form = page.getByRole('form', { name });
    await form.getByRole('button').click();
    // Filtering out the interim text makes `textContent` wait for the final answer.
    return form.getByRole('status').filter({ hasNotText: 'Sending…' }).textContent();
  };

  expect(await submit('End a call')).toBe('No call is ringing or going on.');
  await page.getByRole('form', { name: 'Incoming call' }).getByLabel('From').fill('Ada');
  expect(await submit('Incoming call')).toContain('Ada is calling');
  // Asks the service itself, so that the message on the page is not the only evidence of a call.
  expect((await api.ask('calls')).items).toMatchObject([{ state: 'ringing', from: { displayName: 'Ada' } }]);
  expect(await accessibilityFaults()).toEqual([]);
});
