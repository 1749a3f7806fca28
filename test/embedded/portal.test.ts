/*
 * Tests the portal, a web view inside the main window, from both sides: `host` is the window's
 * page and `portal` the frame of the embedded one. The tests cover what the portal may reach, how
 * it follows the window's size, how its failures are shown and mended, and how long its stored
 * data lasts. Most of them open the tab through the helpers, which return a frame only after it
 * has greeted the user. A frame is of no use once its view is detached, so the helpers hand out a
 * new one after a retry.
 */
import { chromium, type Frame, type Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { frameAt } from '../support/frames';
import { signIn, signOut } from '../support/sign-in';
import { openTab, startSignedIn } from '../support/signed-in';
import { userWithService } from '../support/user-with-service';

/**
 * For failures that the product may take a while to notice, such as a portal that never finishes
 * loading.
 */
const patience = { timeout: 45_000 };
const webView = '[autotest-selector=webview-portal]';

/** Waits until the portal shows and has been told who the user is. */
async function shownPortal(host: Page): Promise<Frame> {
  await host.waitForSelector(webView);
  const portal = await frameAt(host, 'http://portal.');
  await portal.getByText('Welcome, ').waitFor();
  return portal;
}

async function startAtPortal() {
  const started = await startSignedIn();
  await openTab(started.host, 'portal');
  return { ...started, portal: await shownPortal(started.host) };
}

/**
 * Waiting for the view to go keeps a later opening of the tab from finding the old one.
 */
async function leavePortal(host: Page): Promise<void> {
  await openTab(host, 'chat');
  await host.waitForSelector(webView, { state: 'detached' });
}

/** The page may end under the click, so playwright must not wait for that. */
const clickAndGo = (portal: Frame, text: string) =>
  portal.getByText(text, { exact: true }).evaluate((button: HTMLElement) => void setTimeout(() => button.click()));

/** The user is told, nothing covers the explanation, and the button brings the portal back. */
async function expectFailure(host: Page, heading: string, mend?: () => Promise<unknown>): Promise<Frame> {
  await host.getByRole('alert').getByText(heading).waitFor(patience);
  expect(await host.locator(webView).isVisible()).toBe(false);
  // The old view must be gone before the retry, or the search for the portal could return the
  // frame that failed.
  await host.waitForSelector(webView, { state: 'detached' });
  // Runs between the message and the retry, so the cause is still there when the failure is shown
  // and removed when the portal is loaded again.
  await mend?.();
  await host.getByRole('button', { name: 'Try again' }).click();
  return shownPortal(host);
}

test('the portal exchanges messages, sends its links to the browser, and has nothing but its channel', async () => {
  const { product, host, portal, service } = await startAtPortal();
  expect(await portal.locator('h1').innerText()).toBe('Welcome, Robin Ashby');
  await portal.getByLabel('Note').fill('<b>Back at two</b>');
  await portal.getByLabel('Note').press('Enter');
  // The tags are looked for as visible text, so a note rendered as markup would not be found.
  await host.getByText('<b>Back at two</b>').waitFor();

  await portal.getByText('Open a new window').click();
  await expect.poll(() => product.home.opened()).toEqual(['https://support.orvane.example/help']);
  // Three navigations that no user asked for. They run before and after the key press on a real
  // link, and none of the six may reach the browser; the press must not open the way for those
  // that follow it.
  const strayUnasked = () =>
    portal.evaluate("for (const path of 'abc') location.assign('https://stray.example/' + path)");
  await strayUnasked();
  // This navigation leaves the portal where it is, so playwright is told not to wait for one.
  await portal.getByText('Navigate away').press('Enter', { noWaitAfter: true });
  await strayUnasked();
  await host.getByText('Pages outside the portal open in your browser.').waitFor();
  await expect.poll(() => product.home.opened().slice(1)).toEqual(['https://www.orvane.example/']);
  expect(portal.url()).toBe(`http://portal.orvane.localhost:${service.port}/`);

  // Passed as text because it is evaluated in the portal, where `preloadedApi` is a global. The
  // exact lists make the test fail as soon as the portal is given one more member.
  const members = await portal.evaluate('[preloadedApi, preloadedApi.channel].map(Object.keys)');
  expect(members).toEqual([['channel'], ['addEventListener', 'removeEventListener', 'send']]);
  // The portal tries to get an address allowed for itself. The note is sent second, so its arrival
  // shows that the first message has had its turn before the address is tried.
  await portal.evaluate(`
    preloadedApi.channel.send('web-view:allow-webview-url', '${service.origin}/control');
    preloadedApi.channel.send('note', 'All is said');
  `);
  await host.getByText('All is said').waitFor();
  const failure = await host.evaluate((src) => {
    const element = document.createElement('shell-guest');
    element.setAttribute('src', src);
    document.body.append(element);
    // The listener can be added after the element, as the load fails later and not within this
    // call.
    return new Promise((resolve) => element.addEventListener('load-failed', ({ detail }) => resolve(detail)));
  }, `${service.origin}/control`);
  expect(failure).toMatchObject({ description: 'net::ERR_BLOCKED_BY_CLIENT' });
  await expect.poll(() => product.log()).toContain('Prevented attemp to attach not registered webview');

  // The relative address belongs to the portal's own origin, where control calls must not be
  // answered.
  expect(await portal.evaluate(async () => (await fetch('/control/call', { method: 'POST' })).status)).toBe(404);
});

test('the portal covers its placeholder in every frame that is drawn while the window is resized', async () => {
  const { product, host, portal, service } = await startAtPortal();
  // Observers run before a frame is drawn, in the order in which they were made: this one last.
  const sizes = await host.evaluateHandle((selector) => {
    // The list stays in the page and grows there; every `jsonValue` call copies its present state
    // to the test.
    const seen: { placeholder: DOMRect; view: DOMRect }[] = [];
    const [placeholder, view] = ['app-portal-screen .placeholder', selector].map((s) => document.querySelector(s));
    // A plain object is stored because it keeps the numbers of that moment and can be copied out
    // of the page.
    const boxOf = (element?: Element | null) => element?.getBoundingClientRect().toJSON();
    new ResizeObserver(() => seen.push({ placeholder: boxOf(placeholder), view: boxOf(view) })).observe(
      placeholder as Element,
    );
    return seen;
  }, webView);
  const { id } = await product.mainWindow();
  // The sizes change in different directions: from the first to the second the window gets
  // narrower but taller, then it grows both ways.
  for (const [width, height] of [
    [1100, 760],
    [1030, 820],
    [1240, 900],
  ] as const) {
    await product.set(`window.${id}`, { width, height });
    // The placeholder reaches the window's right edge, so its right side equals the width once the
    // new size is drawn. Waiting for that keeps two sizes from merging into one.
    await expect.poll(async () => (await sizes.jsonValue()).at(-1)?.placeholder.right).toBe(width);
  }
  const top = (await sizes.jsonValue()).at(-1)?.placeholder.top ?? 0;
  // A call pushes the placeholder down without any change of the window, and the view must follow
  // that as well.
  await service.control('call');
  await expect.poll(async () => (await sizes.jsonValue()).at(-1)?.placeholder.top).toBeGreaterThan(top);

  const seen = await sizes.jsonValue();
  // Compares the boxes pair by pair, so a single frame in which the view lagged behind fails the
  // test.
  expect(seen.map(({ view }) => view)).toEqual(seen.map(({ placeholder }) => placeholder));
  // The portal learns its new width in its own time, hence the poll.
  await expect.poll(() => portal.evaluate(() => innerWidth)).toBe(seen.at(-1)?.placeholder.width);
});

// Each row pairs the text clicked in the portal with the heading that the window must then show.
test.each([
  ['Flood messages', 'The portal was closed'],
  ['Load for ever', 'The portal takes too long to load'],
  ['Go to a missing page', 'The portal could not be loaded'],
  ['Redirect to a stranger', 'The portal led to an unknown site'],
])('after "%s" the window says "%s" and stays usable', async (misdeed, heading) => {
  const { host, portal } = await startAtPortal();
  await clickAndGo(portal, misdeed);
  await expectFailure(host, heading);
  await leavePortal(host);
  // Clicking a chat after leaving shows that the window still reacts.
  await host.getByRole('link', { name: 'Amara Nwosu' }).click();
});

test('after a crash the window says so and stays usable', async () => {
  const { product, portal } = await startAtPortal();
  await clickAndGo(portal, 'Crash');
  // The log is the evidence here, as the page object from the start cannot be relied on after the
  // crash.
  await expect.poll(() => product.log(), patience).toContain('removed webview');

  // Playwright takes a frame's crash for its page's, and gives that page up.
  const browser = await chromium.connectOverCDP(`http://127.0.0.1:${(await product.ready()).debuggingPort}`, {
    noDefaults: true,
  });
  // The new connection has its own page objects, so the window is found again by its address.
  const host = browser
    .contexts()[0]
    ?.pages()
    .find((page) => page.url().includes('portal'));
  await expect(host?.locator(':focus').textContent(), 'the keyboard goes on here').resolves.toContain('Try again');
  await expectFailure(host as Page, 'The portal stopped working');
});

test('a portal that is down or does not answer can be left, and tried again', async () => {
  const { host, service } = await startSignedIn();
  // The portal would answer after an hour, so the progress bar stays and the tab is left while
  // loading.
  await service.control('outage', { kind: 'slow', area: 'portal', seconds: 3600 });
  await openTab(host, 'portal');
  await host.locator('app-portal-screen').getByRole('progressbar').waitFor();
  await leavePortal(host);

  await service.control('outage', { kind: 'down', area: 'portal' });
  await openTab(host, 'portal');
  await expectFailure(host, 'The portal could not be loaded', () => service.control('outage', { kind: 'off' }));
});

test("the portal's data lasts until the next sign-in; that of other origins outlasts it", async () => {
  const { product, host, portal, service } = await startAtPortal();
  const otherOrigin = `http://stranger.localhost:${service.port}/`;
  // An address has to be allowed before a guest with it may load; here the test does that itself.
  await product.send('web-view:allow-webview-url', otherOrigin);
  await host.evaluate((src) => {
    document.body.insertAdjacentHTML(
      'beforeend',
      `<shell-guest src="${src}" partition="persist:other" style="display: none">`,
    );
  }, otherOrigin);
  const other = await frameAt(host, otherOrigin);
  // The same key is written in three origins, so the later checks can tell which of them were
  // cleared.
  for (const frame of [portal, other, host]) await frame.evaluate(() => localStorage.setItem('note', 'Mine'));

  await leavePortal(host);
  await openTab(host, 'portal');
  // Leaving the tab and coming back within one session must keep the note.
  expect(await (await shownPortal(host)).getByLabel('Note').inputValue()).toBe('Mine');

  await signOut(host);
  await signIn(product, 'agent');
  await openTab(host, 'portal');
  const next = await shownPortal(host);
  expect([await next.locator('h1').innerText(), await next.getByLabel('Note').inputValue()]).toEqual([
    'Welcome, Sam Okafor',
    '',
  ]);
  for (const frame of [other, host]) expect(await frame.evaluate(() => localStorage.getItem('note'))).toBe('Mine');
});

test('the next user does not find the portal data of one who quit without signing out', async () => {
  // The service must keep its port, or the portal would have another origin.
  const { home } = await userWithService();

  const first = await startSignedIn('user', { home });
  await openTab(first.host, 'portal');
  await (await shownPortal(first.host)).evaluate(() => localStorage.setItem('note', 'Mine'));
  // Quits without signing out, so the clearing cannot depend on the sign-out.
  await first.product.quit();

  const second = await startSignedIn('agent', { home });
  await openTab(second.host, 'portal');
  expect(await (await shownPortal(second.host)).getByLabel('Note').inputValue()).toBe('');
});
