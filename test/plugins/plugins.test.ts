/*
 * Drives the signed-in host page against a service that the tests control: service.control makes
 * calls, messages, voicemails and outages happen, and the page is then checked for what the user
 * sees, hears or can reach. Most checks poll, because an event travels from the service to the
 * page in its own time. Checks that read once, such as count() or innerText() under a plain
 * expect, therefore come after a wait for something that shows the page is ready.
 */
import { expect, test } from 'vitest';
import { accessibilityFaults } from '../support/accessibility';
import { launchProduct } from '../support/product';
import { signIn } from '../support/sign-in';
import { counter, openTab, startSignedIn } from '../support/signed-in';

test('a call is answered and hung up; a missed one counts until it is marked as seen', async () => {
  const { host, service } = await startSignedIn();
  const panel = host.locator('app-calls-panel');
  await service.control('call');
  // Keys are used instead of clicks because the focus is checked as well: it must move into the
  // call once that is answered, and on to the main area once the call has gone, so that a keyboard
  // user does not lose their place.
  await panel.getByRole('button', { name: 'Answer' }).press('Enter');
  await panel.locator('[role=group]:focus').waitFor();
  await panel.getByRole('button', { name: 'Hang up' }).press('Enter');
  await host.locator('main:focus').waitFor();
  await expect.poll(() => panel.innerText()).toBe('');

  await service.control('call', { from: 'Kenji Morita' });
  // The call ends without having been answered, which makes it a missed one.
  await service.control('end-call');
  await expect.poll(() => counter(host, 'calls')).toEqual(['1']);
  await openTab(host, 'calls');
  // The newest call comes first, so the missed one stands above the call that was answered before
  // it.
  await expect
    .poll(() => host.locator('app-call-history-screen li').allInnerTexts())
    .toEqual([expect.stringMatching(/Kenji Morita\s+Missed/), expect.stringMatching(/Amara Nwosu\s+Answered/)]);
  await host.getByRole('button', { name: 'Mark all as seen' }).click();
  await expect.poll(() => counter(host, 'calls')).toEqual([]);
});

test('closing the window during a call asks first, once, and no longer when the call is over', async () => {
  const { product, service, host } = await startSignedIn('user');
  await service.control('call', {});
  await host.getByRole('button', { name: 'Answer' }).click();
  await host.getByRole('button', { name: 'Hang up' }).waitFor();
  await product.send('window:close');
  const question = host.getByRole('alertdialog', { name: 'Close during a call?' });
  await question.waitFor();
  // Asks to close a second time while the question is still open. If that opened a second dialog,
  // the Cancel button would be found twice, and Playwright refuses to click a locator with two
  // matches.
  await product.send('window:close');
  await question.getByRole('button', { name: 'Cancel' }).click();
  await host.getByRole('button', { name: 'Hang up' }).click();
  // The call has to be over in the page before the next close, or the question would come up again
  // and the product would not exit.
  await host.getByRole('button', { name: 'Hang up' }).waitFor({ state: 'detached' });
  await product.send('window:close');
  expect(await product.exited).toBe(0);
});

test('a second call comes below the first, and a click meant for what stood there before answers neither', async () => {
  const { host, service } = await startSignedIn();
  const panel = host.locator('app-calls-panel');
  const callers = () => panel.locator('.call b').allInnerTexts();
  // Looks at the panel's success buttons in each frame. A button that is new, or has moved by more
  // than half its height, gets a new arrival: with a height of 40, a move of 30 counts and one of
  // 10 does not. For 450 ms after that it must ignore the pointer; one that arrived at 1000 and
  // takes clicks at 1300 adds to reachedTooEarly. The time kept is that of the frame before, the
  // earliest moment at which the button can have moved.
  await host.evaluate(`{
    const arrivals = new Map();
    let lastFrame = 0;
    window.places = 0;
    window.reachedTooEarly = 0;
    (function look() {
      const now = document.timeline.currentTime;
      for (const button of document.querySelectorAll('app-calls-panel .strell-button_success')) {
        const { y, height } = button.getBoundingClientRect();
        const arrival = arrivals.get(button);
        // It may have moved late in the last frame.
        if (!arrival || Math.abs(arrival.y - y) > height / 2) arrivals.set(button, { y, time: lastFrame, place: places++ });
        else if (now < arrival.time + 450 && getComputedStyle(button).pointerEvents !== 'none') reachedTooEarly++;
      }
      lastFrame = now;
      requestAnimationFrame(look);
    })();
  }`);
  const { id } = await service.control('call');
  await service.control('call', { from: 'Kenji Morita' });
  await expect.poll(callers).toEqual(['Amara Nwosu', 'Kenji Morita']);
  const placesBefore = Number(await host.evaluate('places'));

  await service.control('end-call', { id });
  await expect.poll(callers).toEqual(['Kenji Morita']);
  // Playwright waits until the button takes pointer events, so this click gets through once the
  // card has settled.
  await panel.getByRole('button', { name: 'Answer' }).click();
  await expect.poll(() => panel.innerText()).toContain('In a call');
  // The remaining card must have been seen to move. Otherwise the zero below would prove nothing.
  expect(await host.evaluate('places')).toBeGreaterThan(placesBefore);
  expect(await host.evaluate('reachedTooEarly')).toBe(0);
});

test('a link leads to its conversation, which shows markup as text and is then read', async () => {
  const { product, host, service } = await startSignedIn();
  // If this were rendered as markup, the image would fail to load and run its handler, and the
  // tags would be missing from the text that is read back.
  const text = '<img src=x onerror=alert(1)> <b>hello</b>';
  await service.control('message', { from: 'Jonas Weidner', text });
  await expect.poll(() => counter(host, 'chat')).toEqual(['1']);

  // A second start with the same home passes the link on and exits; the conversation then opens in
  // the product that was already running.
  await launchProduct({ home: product.home, args: ['orvane://chat/jonas'] }).exited;
  await expect.poll(async () => (await host.locator('.message p').allInnerTexts()).at(-1)).toBe(text);
  await expect.poll(() => counter(host, 'chat')).toEqual([]);
});

test('the user is away while the screen is locked, and still hears messages and calls', async () => {
  const { host, service } = await startSignedIn();
  await openTab(host, 'contacts');
  // A name is noted once the promise of play() resolves, so a sound that the browser refuses to
  // start is not counted. The name is decoded, since the address holds "New%20message.wav". The
  // event at the end reports the lock to the page.
  await host.evaluate(`{
    const play = HTMLMediaElement.prototype.play;
    window.played = [];
    HTMLMediaElement.prototype.play = function () {
      return play.call(this).then(() => played.push(decodeURIComponent(this.src.split('/').at(-1))));
    };
    dispatchEvent(new CustomEvent('system-supress:sessionstate', { detail: { stateToUse: 'locked' } }));
  }`);
  await host.getByRole('button', { name: 'Away', pressed: true }).waitFor();
  await service.control('message');
  await expect.poll(() => host.evaluate('played')).toEqual(['New message.wav']);
  await service.control('call');
  await expect.poll(() => host.evaluate('played')).toEqual(['New message.wav', 'Ring.wav']);
});

test('a colleague in a meeting, who has no e-mail address, is listed with the others', async () => {
  const { host } = await startSignedIn();
  await openTab(host, 'contacts');
  const ruth = host.locator('app-contacts-screen li').filter({ hasText: 'Ruth' });
  await ruth.getByText('In a meeting').waitFor();
  // count() does not wait. The line above has made sure that the row is there, so 0 means that it
  // has no link.
  expect(await ruth.getByRole('link').count()).toBe(0);
});

test('what arrived during an outage shows afterwards, without the user doing anything', async () => {
  const { host, service } = await startSignedIn();
  await service.control('outage', { kind: 'down' });
  await host.getByRole('link', { name: 'Amara Nwosu' }).click();
  await host.getByText('This could not be loaded').waitFor();
  // Arrives while the service is down, so the page cannot learn of it until the connection is
  // back.
  await service.control('voicemail');

  await service.control('outage', { kind: 'off' });
  await host.getByText('Of course. After lunch?').waitFor();
  // Has a long limit of its own, as the page must first find out by itself that the service is
  // there again.
  await expect.poll(() => counter(host, 'voicemails'), { timeout: 45_000 }).toEqual(['1']);
});

test('nothing of an account is left for the next one, not even what it switched off', async () => {
  const { product, host, service } = await startSignedIn('supervisor');
  const { id = '' } = await service.control('call');
  await service.control('end-call');
  await openTab(host, 'calls');
  await host.getByRole('button', { name: 'Mark all as seen' }).click();
  // Waits until the seen call is really stored. Otherwise the check after sign-out could pass
  // because nothing had been written yet.
  await expect.poll(() => product.stored().userSettings).toContain(id);
  await openTab(host, 'settings');
  await host.getByRole('switch', { name: 'Show new messages' }).uncheck();
  await host.getByRole('button', { name: 'Sign out' }).click();
  // Searches everything that is stored, as one text, for the account's name and the call's id.
  await expect.poll(() => JSON.stringify(product.stored())).not.toMatch(new RegExp(`supervisor|${id}`));

  await signIn(product, 'user');
  // The next account's data must have loaded before the checks below, which read the page once and
  // look for things that should be absent.
  await host.getByRole('link', { name: 'Amara Nwosu' }).waitFor();
  expect(await host.locator('body').innerText()).not.toContain('Pieter');
  expect(await host.locator('.counter, .contact-center-tab button').count()).toBe(0);
  await openTab(host, 'settings');
  await host.getByText('Robin Ashby').waitFor();
  expect(await host.getByRole('switch', { name: 'Show new messages' }).isChecked()).toBe(true);
});

test('no screen has a serious fault of accessibility', async () => {
  const { host, service } = await startSignedIn('supervisor');
  // The test does not end this call, so the routes are checked with the call panel in use.
  await service.control('call');
  // Route, middle part of the screen's element name, and whether a row opens something. The second
  // differs from the first for 'calls', whose element is app-call-history-screen.
  for (const [route, screen, opensItem] of [
    ['chat', 'chat', true],
    ['calls', 'call-history', false],
    ['voicemails', 'voicemails', true],
    ['contacts', 'contacts', false],
    ['settings', 'settings', false],
  ] as const) {
    await openTab(host, route);
    const row = host.locator(`app-${screen}-screen .strell-row`).first();
    await row.waitFor();
    if (opensItem) {
      await row.click();
      await host.waitForSelector('.message, .transcript');
    }
    // The route is given as the message, so that a failure names the screen.
    expect(await accessibilityFaults(host), route).toEqual([]);
  }
});
