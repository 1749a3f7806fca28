/*
 * Runs the agent's page in an ordinary browser, without the desktop product around it: the ways to
 * sign in and out, several tabs, calls, and the reply to an e-mail. One service and one browser
 * serve all the tests, while `beforeEach` resets the service and opens a new context and page. The
 * helpers go by steps: `passPortal` reaches the sign-in, `registerPhone` follows where a phone is
 * asked for, and `expectDashboard` confirms that the agent is in. Errors the pages report are
 * gathered along the way and fail the test at its end.
 */
import { type Browser, type BrowserContext, chromium, type Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { findBrowser } from '../../src/shell/browser/find-browser.js';
import { accessibilityFaults } from '../support/accessibility';
import { centerOf } from '../support/contact-center';
import { startService } from '../support/service';
import { letters } from './letters';

let service: Awaited<ReturnType<typeof startService>>;
let browser: Browser;
let context: BrowserContext;
let page: Page;
/**
 * Filled by the listeners of the context, so it covers the further tabs a test opens as well as
 * `page`.
 */
let pageErrors: string[];
beforeAll(async () => {
  [service, browser] = await Promise.all([startService(), chromium.launch({ executablePath: findBrowser() })]);
});
afterAll(() => Promise.all([browser.close(), service.stop()]));
beforeEach(async () => {
  // The service outlives each test, so sessions, calls and settings of the one before have to go
  // first.
  await service.control('reset');
  context = await browser.newContext({ locale: 'en-US' });
  pageErrors = [];
  context.on('weberror', (report) => pageErrors.push(report.error().message));
  // A breach of the content security policy is written to the console and throws nothing, so such
  // lines are collected with the errors.
  context.on('console', (line) => line.text().includes('Content Security Policy') && pageErrors.push(line.text()));
  page = await context.newPage();
});
afterEach(async () => {
  await context.close();
  // Checked after the context is closed, so that errors reported up to then count too.
  expect(pageErrors).toEqual([]);
});

const sessions = async () => (await centerOf(service)).sessions;
const calls = async () => (await centerOf(service)).calls;
const latestCall = async () => (await calls()).at(-1);
/**
 * A default such as `tab = page` is worked out at each call, so the helper follows the page that
 * `beforeEach` has just made.
 */
const button = (name: string, tab = page) => tab.getByRole('button', { name, exact: true });
const open = (path: string, tab = page) => tab.goto(`http://agent.orvane.localhost:${service.port}${path}`);

/**
 * The test accounts use their login as password, so one argument fills both fields.
 */
async function fillSignIn(login = 'agent', tab = page): Promise<void> {
  await tab.fill('[name=login]', login);
  await tab.fill('[name=password]', login);
  await tab.keyboard.press('Enter');
}

async function passPortal(link: string, login?: string, tab = page): Promise<void> {
  await tab.goto(service.origin);
  await tab.getByRole('link', { name: link }).click();
  await fillSignIn(login, tab);
}

/**
 * Waits for the focus, since the keys go to whatever has it; the line break at the end acts as
 * Enter.
 */
async function registerPhone(tab = page, phoneNumber = '4711'): Promise<void> {
  await tab.locator('#phone-number-entry:focus').waitFor();
  await tab.keyboard.type(`${phoneNumber}\n`);
}

/**
 * Besides the view, this asks that nothing of the sign-in is left in the address, and that the
 * service has the agent registered.
 */
async function expectDashboard(agent = 'agent', tab = page): Promise<void> {
  await tab.getByText('Technical support').first().waitFor();
  expect(new URL(tab.url())).toMatchObject({ pathname: '/monitoring', search: '' });
  await expect.poll(sessions).toContainEqual(expect.objectContaining({ agent, isRegistered: true }));
}

// Each row holds the name of the portal's link, whether a phone must be registered, and the last
// part of the address the sign-out has to return to.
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
  // The reload goes straight to the phone entry: had the login been asked for again,
  // `registerPhone` would wait in vain.
  await page.reload();
  await registerPhone();
  await expectDashboard();

  // Ends the session in the service and then picks a status, which makes the page send something
  // and so find out.
  const expire = async () => {
    await service.control('end-session', { how: 'expired' });
    await page.getByRole('combobox', { name: 'My agent status' }).click();
    await page.getByRole('option', { name: 'Lunch' }).click();
  };
  await expire();
  // Here the sign-in form comes by itself and the reason is shown after it. With single sign-on,
  // further down, a dialog tells the reason first and closing it leads to the sign-in.
  await fillSignIn();
  await page.getByText('Your session has expired').waitFor();

  await passPortal('single sign-on');
  await expectDashboard();
  await expire();
  await page.getByRole('alertdialog', { name: 'Your session has expired' }).waitFor();
  // The dimming covers the page's top bar too.
  expect(await page.evaluate(() => document.elementFromPoint(innerWidth / 2, 1)?.className)).toBe(
    'strell-dialog-layer',
  );
  await page.keyboard.press('Escape');
  await page.waitForURL(({ pathname }) => pathname === '/portal/sso');
});

test('after a mistyped number and a link to a wrong pod the agent can still sign in, but only in one tab', async () => {
  await passPortal('the portal');
  await registerPhone(page, 'abc');
  await page.getByRole('alert').getByText('Please try again').waitFor();
  // The mistyped entry stays in the field, where it can be corrected.
  expect(await page.inputValue('#phone-number-entry')).toBe('abc');

  // The phone is registered in vain for this pod. The button then begins again, and the second
  // registration succeeds.
  await open('/sts?podId=99');
  await registerPhone();
  await page.getByRole('main').getByRole('button').click();
  await registerPhone();
  await expectDashboard();

  const second = await context.newPage();
  // Tabs of one context share their cookies, so the second gets as far as the phone without a
  // login.
  await open('/sts', second);
  await registerPhone(second);
  await expectDashboard('agent', second);
  // The newer tab takes over and the first one falls back to its sign-in. The list of sessions
  // must then hold a single entry, as `toMatchObject` also compares the length.
  await page.locator('[name=login]').waitFor();
  await button('Go available', second).click();
  await expect.poll(sessions).toMatchObject([{ isRegistered: true, state: { status: 'Available' } }]);
});

test('two agents in two tabs, each with a call and a chat, do not notice one another', async () => {
  // The supervisor's tab is in the same context as the agent's, so both work with one set of
  // cookies.
  const tabs = [
    ['agent', page],
    ['supervisor', await context.newPage()],
  ] as const;
  for (const [agent, tab] of tabs) {
    await passPortal('single sign-on', agent, tab);
    await expectDashboard(agent, tab);
  }
  // Somebody opens the address of a sign-in, and leaves it at that.
  const idle = await context.newPage();
  await open('/sts', idle);
  await idle.locator('[name=login]').waitFor();

  for (const [agent, tab] of tabs) {
    // One agent at a time is made available and given a call, so that each call reaches the agent
    // it is named after.
    await service.control('agent-status', { agent, status: 'Available' });
    await service.control('queue-call', { from: `Caller of ${agent}` });
    await tab.getByText('Pick up your phone').waitFor();
    await service.control('pick-up', { agent });
  }
  for (const [, tab] of tabs) await button('Hold', tab).click();
  await expect.poll(calls).toMatchObject([{ talk: { isOnHold: true } }, { talk: { isOnHold: true } }]);
  // Expects the browser's own question before a page is left, and declines it. The reload runs
  // from a timer so that `evaluate` can return before the dialog blocks the page, and the wait
  // starts first so that the dialog is not missed.
  async function expectQuestion() {
    const question = page.waitForEvent('dialog');
    await page.evaluate(() => void setTimeout(() => location.reload()));
    await (await question).dismiss();
  }
  // Asked twice: here for a running call, and below for notes that are not saved yet.
  await expectQuestion();
  await button('End call').click();
  await button('Close and go available').waitFor();
  await page.getByRole('tab', { name: 'Classification' }).click();
  await page.getByRole('textbox', { name: /^Interaction notes/ }).fill('Asked why');
  await expectQuestion();

  for (const [agent, tab] of tabs) {
    // The call in `page` was already ended above.
    if (tab !== page) await button('End call', tab).click();
    await button('Close and go available', tab).click();
    await service.control('queue-chat', { customer: `Visitor of ${agent}` });
    await tab.getByText(`Visitor of ${agent}`).first().waitFor();
    // So that the next chat is the other's.
    await button('Stop new chats', tab).click();
  }
  await page.reload();
  await page.waitForURL(({ pathname }) => pathname === '/portal/sso');
  // The empty object matches whatever the first agent's session has become; what counts is that
  // the supervisor is still registered.
  await expect.poll(sessions).toMatchObject([{}, { agent: 'supervisor', isRegistered: true }]);
  await tabs[1][1].getByText('Visitor of supervisor').first().waitFor();
});

test('a held key opens a list, and neither chooses in it nor presses what comes next', async () => {
  await passPortal('single sign-on');
  await expectDashboard();
  const menu = page.getByRole('combobox', { name: 'My agent status' });
  for (const key of ['Enter', ' ']) {
    await menu.focus();
    // Repeated `down` without `up` is how a held key reports itself. The first opens the list, and
    // the others must not choose the option that now has the focus.
    for (let times = 0; times < 5; times++) await page.keyboard.down(key);
    await page.keyboard.up(key);
    await page.locator('[role="option"]:focus').press('Escape');
  }
  // A status other than NotSet would mean that one of the repeats had chosen something.
  expect(await sessions()).toMatchObject([{ state: { status: 'NotSet' } }]);
});

// These addresses carry a used, missing, forged or invalid code. The page must offer a way to
// begin again without asking for a phone or opening a session.
test.each(['/sso?code=used&podId=7', '/sso', '/auth/sts?code=forged&state=1', '/auth/ucode?uCode=1'])(
  '%s signs nobody in and says so, and a reload begins anew',
  async (path) => {
    await open(path);
    await page.getByRole('main').getByRole('button').waitFor();
    expect(await page.locator('#phone-registration').count()).toBe(0);
    expect(await sessions()).toEqual([]);
    await page.getByRole('main').getByRole('button').click();
    await page.locator('[name=login]').waitFor();
  },
);

test('the element of the call bar works a call, and makes it a conference', async () => {
  const bar = page.locator('app-call-bar');
  // The tags must appear as plain letters, and the long right-to-left name puts the bar's layout
  // to the test.
  const from = `<b>Maya</b> ${'שלום '.repeat(15)}`.trim();
  await passPortal('single sign-on');
  await expectDashboard();
  // Nothing below picks up for the added colleague, so joining the calls relies on this short
  // ring.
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
  // The colleague is listed as a guest by the service, which tells a conference from two separate
  // calls.
  await expect.poll(latestCall).toMatchObject({ talk: { guests: [expect.stringContaining('Amara')] } });
  await button('Attendees').click();
  await page.waitForURL(/conference-attendees$/);
  await page.setViewportSize({ width: 640, height: 600 });
  // In a window of 640 pixels the bar must not need more width than that.
  expect(await bar.evaluate((element) => element.scrollWidth)).toBeLessThanOrEqual(640);
  expect(await accessibilityFaults(page)).toEqual([]);

  await button('End call').click();
  await bar.waitFor({ state: 'detached' });
  expect(await latestCall()).toMatchObject({ stage: 'ended' });
});

test('in the quote of a reply the customer reads each letter as a browser shows it, blank by blank', async () => {
  // Puts the letters under headings in one e-mail, so that a difference can be traced to the
  // program it came from.
  const original = Object.entries(letters).map(
    ([program, letter]) => `<h2>${program}</h2><section>${letter}</section>`,
  );
  const body = original.join('');
  await passPortal('single sign-on');
  await expectDashboard();
  await service.control('classification', { mode: 'DISABLED' });
  await service.control('agent-status', { status: 'Available' });
  await service.control('queue-email', { body });
  // Each time the draft is opened again, it is read from what was written.
  for (const word of ['Thank ', 'you ', 'both']) {
    await button('Reply').click();
    await page.locator('[aria-label="Email text"]:focus').waitFor();
    await page.keyboard.type(word);
    // Leaving for the list stores the draft. After the last word the view stays open, because the
    // reply is sent from it.
    if (word !== 'both') await page.getByRole('tab', { name: 'Emails' }).click();
  }
  await button('Send').click();
  const outbox = async () => (await centerOf(service)).email.outbox;
  await expect.poll(outbox).toHaveLength(1);

  // Lets the browser lay the markup out and returns the text as lines. No-break spaces count as
  // blanks, blanks at a line's end and empty lines are dropped, and a tab between table cells
  // splits too: the row of the Excel letter gives "Part no. 7" and "1 500". This replaces the
  // agent's page, so it has to come after the sending.
  async function linesOf(html: string, selector: string) {
    await page.setContent(html);
    const text = await page.locator(selector).first().innerText();
    const lines = text.replaceAll('\u00a0', ' ').split(/[\n\t]/);
    return lines.map((line) => line.trimEnd()).filter(Boolean);
  }
  const [sent] = await outbox();
  // Both sides go through the same browser and the same function, so what differs was changed by
  // the reply.
  expect(await linesOf(sent?.htmlBody ?? '', 'blockquote')).toEqual(await linesOf(body, 'body'));
});

test('the tone of a new message can be played', async () => {
  // Any page of the service will do; it gives the relative address of the sound something to start
  // from.
  await open('/sso');
  const seconds = await page.evaluate(async () => {
    const file = await fetch('sounds/new-message.wav');
    return (await new AudioContext().decodeAudioData(await file.arrayBuffer())).duration;
  });
  // `toBeCloseTo` compares to two decimals here, so a length within 0.005 seconds of 0.4 passes. A
  // file that cannot be decoded throws before that.
  expect(seconds).toBeCloseTo(0.4);
});
