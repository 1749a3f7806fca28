import { type Browser, chromium, type Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { findBrowser } from '../../src/shell/browser/find-browser.js';
import { accessibilityFaults } from '../support/accessibility';
import { centerOf } from '../support/contact-center';
import { startService } from '../support/service';

let service: Awaited<ReturnType<typeof startService>>;
let browser: Browser;
let page: Page;
let pageErrors: string[];
beforeAll(async () => {
  [service, browser] = await Promise.all([startService(), chromium.launch({ executablePath: findBrowser() })]);
});
afterAll(() => Promise.all([browser.close(), service.stop()]));
beforeEach(async () => {
  await service.control('reset');
  page = await browser.newPage({ locale: 'en-US' });
  pageErrors = [];
  page.on('pageerror', ({ message }) => pageErrors.push(message));
  page.on('console', (line) => line.text().includes('Content Security Policy') && pageErrors.push(line.text()));
});
afterEach(async () => {
  await page.close();
  expect(pageErrors).toEqual([]);
});

const sessions = async () => (await centerOf(service)).sessions;
const latestCall = async () => (await centerOf(service)).calls.at(-1);
const button = (name: string) => page.getByRole('button', { name, exact: true });
const open = (path: string) => page.goto(`http://agent.orvane.localhost:${service.port}${path}`);

async function passPortal(link: string): Promise<void> {
  await page.goto(service.origin);
  await page.getByRole('link', { name: link }).click();
  await page.fill('[name=login]', 'agent');
  await page.fill('[name=password]', 'agent');
  await page.keyboard.press('Enter');
}

async function registerPhone(): Promise<void> {
  await page.locator('#phone-number-entry:focus').waitFor();
  await page.keyboard.type('4711\n');
}

async function expectDashboard(): Promise<void> {
  await page.getByText('Technical support').first().waitFor();
  expect(new URL(page.url())).toMatchObject({ pathname: '/monitoring', search: '' });
  await expect.poll(sessions).toMatchObject([{ agent: 'agent', isRegistered: true }]);
}

test.each([
  ['the portal', true, 'sts'],
  ['single sign-on', false, 'sso'],
  ['a uCode', true, 'ucode'],
])('an agent signs in by %s, and leaves for its sign-in again', async (link, asksForPhone, road) => {
  await passPortal(link);
  if (asksForPhone) await registerPhone();
  await expectDashboard();

  await page.getByRole('combobox', { name: 'Language' }).click();
  await page.getByText(/^Current Version: \d/).waitFor();
  await page.getByRole('combobox', { name: 'My agent status' }).click();
  await page.getByRole('option', { name: /^Sign out/ }).click();
  await page.waitForURL(({ pathname }) => pathname === `/portal/${road}`);
  expect(await sessions()).toEqual([]);
  expect(await page.evaluate(() => document.cookie)).not.toContain('secondary.session');
});

test('after an expiry the agent is told why the page asks again, and a reload needs only the phone', async () => {
  await passPortal('the portal');
  await registerPhone();
  await expectDashboard();
  await page.reload();
  await registerPhone();
  await expectDashboard();

  await service.control('end-session', { how: 'expired' });
  await page.getByRole('combobox', { name: 'My agent status' }).click();
  await page.getByRole('option', { name: 'Lunch' }).click();
  await page.fill('[name=login]', 'agent');
  await page.fill('[name=password]', 'agent');
  await page.keyboard.press('Enter');
  await page.getByText('Your session has expired').waitFor();
});

test.each(['/sso?code=used&podId=7', '/sso', '/auth/sts?code=forged&state=1', '/auth/ucode?uCode=1'])(
  '%s signs nobody in, and says so',
  async (path) => {
    await open(path);
    await page.getByRole('main').getByRole('button').waitFor();
    expect(await page.locator('#phone-registration').count()).toBe(0);
    expect(await sessions()).toEqual([]);
  },
);

test('the element of the call bar works a call, and makes it a conference', async () => {
  const bar = page.locator('app-call-bar');
  const from = `<b>Maya</b> ${'שלום '.repeat(15)}`.trim();
  await passPortal('single sign-on');
  await expectDashboard();
  await service.control('call-settings', { ringMs: 30 });
  await service.control('agent-status', { status: 'Available' });
  await service.control('queue-call', { from });
  await bar.getByText(from).waitFor();
  await bar.getByText('Pick up your phone').waitFor();

  await service.control('pick-up');
  await button('Record').click();
  await button('Mute').click();
  await expect.poll(latestCall).toMatchObject({ talk: { isRecording: true, isMuted: true } });
  await button('Add to call').click();
  await page.getByRole('tabpanel').locator('input').first().fill('Amara');
  await page.getByRole('option', { name: /Amara/ }).click();
  await page.getByRole('radio', { name: /landline/ }).press('Space');
  await page.click('#complete-call-transfer');
  await button('Join calls').click();
  await expect.poll(latestCall).toMatchObject({ talk: { guests: [expect.stringContaining('Amara')] } });
  await button('Attendees').click();
  await page.waitForURL(/conference-attendees$/);
  await page.setViewportSize({ width: 640, height: 600 });
  expect(await bar.evaluate((element) => element.scrollWidth)).toBeLessThanOrEqual(640);
  expect(await accessibilityFaults(page)).toEqual([]);

  await button('End call').click();
  await bar.waitFor({ state: 'detached' });
  expect(await latestCall()).toMatchObject({ stage: 'ended' });
});

test('the tone of a new message can be played', async () => {
  await open('/sso');
  const seconds = await page.evaluate(async () => {
    const file = await fetch('sounds/new-message.wav');
    return (await new AudioContext().decodeAudioData(await file.arrayBuffer())).duration;
  });
  expect(seconds).toBeCloseTo(0.4);
});
