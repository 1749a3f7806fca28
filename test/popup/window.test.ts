/*
 * Tests the popup's own window and page, with an empty host page, so that notices come straight
 * from product.notify. The keyboard, pointer, panels and screen modes are those of a test desktop,
 * driven by tools such as xdotool and xrandr, since focus and position cannot be judged from
 * within the page. Popup.shows is the usual check: it compares all cards in order and then waits
 * until the window is cut to fit them. Tests about timing take over the page's clock.
 */
import axe from 'axe-core';
import { expect, onTestFinished, test } from 'vitest';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { watchBus } from '../support/bus';
import { useDesktop } from '../support/desktop';
import { useEmptyHostPage } from '../support/product';
import { callFrom, messageFrom, startOtherProgram, startWithPopup } from './popup-stage';

const desktop = useDesktop();
const program = useEmptyHostPage();

/**
 * args is left out when not given: a key with the value undefined would overwrite the long notice
 * time that startWithPopup sets.
 */
const start = (args?: string[]) => startWithPopup(desktop, { program, ...(args && { args }) });
const ringing = (name: string) => `Incoming call | ${name} | +1 555 0142`;

test('it leaves the keyboard to another program while it shows, grows and is clicked', async () => {
  const { product, popup } = await start();
  const other = await startOtherProgram(desktop);
  await desktop.run('xdotool', 'windowactivate', '--sync', other.id);

  let expected = '';
  for (const step of [
    () => product.notify(...callFrom('Amara')).then(() => popup.shows(ringing('Amara'))),
    () => product.notify(...messageFrom('Jonas')).then(() => popup.shows(ringing('Amara'), /Jonas/)),
    () => popup.click('Decline').then(() => popup.shows(/Jonas/)),
    () => popup.click('Dismiss').then(() => popup.shows()),
    () => product.notify(...callFrom('Elena')).then(() => popup.shows(ringing('Elena'))),
  ]) {
    // Types during the step, 17 letters at 20 ms each, so a brief loss of focus would swallow some
    // of them.
    await Promise.all([step(), desktop.run('xdotool', 'type', '--delay', 20, 'typingallthewhile')]);
    // One more key after the step, in case the focus went at its very end.
    await desktop.run('xdotool', 'type', 'x');
    expected += 'typingallthewhilex';
  }

  await expect.poll(other.typed).toBe(expected);
});

test('a ringing call moves along with a panel, the resolution and the primary screen', async () => {
  const { product, popup } = await start();
  async function standsAt(right: number, bottom: number, ...cards: (string | RegExp)[]) {
    const corner = async () => {
      const { x, y, width, height } = (await popup.window()).bounds;
      return [x + width, y + height];
    };
    // The window keeps 16 pixels from the bottom and none from the right: on a screen of 1600 by
    // 1000 its corner is at 1600, 984.
    await expect.poll(corner).toEqual([right, bottom - 16]);
    await popup.shows(ringing('Amara'), ...cards);
  }
  await product.notify(...callFrom('Amara'));
  await standsAt(1600, 1000);

  const panel = await startOtherProgram(desktop);
  // Any window can reserve an edge of the screen with this property. The numbers stand for left,
  // right, top and bottom, so 48 in the last place moves the popup up to 952, and 64 in the second
  // moves it left to 1536.
  const reserve = (edges: string) =>
    desktop.run('xprop', '-id', panel.id, '-f', '_NET_WM_STRUT', '32c', '-set', '_NET_WM_STRUT', edges);
  await reserve('0,0,0,48');
  await standsAt(1600, 952);
  await reserve('0,64,0,0');
  await standsAt(1536, 1000);
  await reserve('0,0,0,0');

  const names = ['Elena', 'Jonas', 'Kenji'];
  for (const name of names) await product.notify(...messageFrom(name));
  await standsAt(1600, 1000, /Elena/, /Jonas/, /Kenji/);
  // Registered before the mode changes, so that a failure on the way does not leave the small
  // screen to the tests that follow.
  onTestFinished(async () => void (await desktop.run('xrandr', '--output', 'screen', '--mode', '1600x1000')));
  // The values are the clock, then four for the width and four for the height. Those left at 0 are
  // timings; the picture is 1024 by 400.
  await desktop.run('xrandr', '--newmode', 'low', 0, 1024, 0, 0, 1024, 400, 0, 0, 400);
  await desktop.run('xrandr', '--addmode', 'screen', 'low');
  await desktop.run('xrandr', '--output', 'screen', '--mode', 'low');
  // With a height of 400 there is room for the call and one message; the other two have to wait.
  await standsAt(1024, 400, /Elena/);

  // Of one size, so that the page hears of no change.
  const left = { id: 'left', bounds: { x: 0, y: 0, width: 512, height: 400 } };
  const right = { id: 'right', bounds: { ...left.bounds, x: 512 } };
  // The first display in the list counts as the primary one. Swapping the two moves the right edge
  // from 512 to 1024, though neither display changes.
  await product.set('displays', [left, right]);
  await standsAt(512, 400, /Elena/);
  await product.set('displays', [right, left]);
  await standsAt(1024, 400, /Elena/);
});

test('the first screen lock makes the window anew, which shows the calls that ring and what comes meanwhile', async () => {
  const { product, popup } = await start();
  await product.notify(...callFrom('Amara'));
  await product.notify(...callFrom('Gone'));
  // This call is over before the lock, so the new window must not bring it back.
  await product.notify('voice:call-ended', 'Gone');
  await product.notify('contactCenterAgentCall:incoming-call-received', { id: 'q', displayName: 'Maya' });
  await popup.shows(ringing('Amara'), 'Contact center call | Maya');
  // Keeps both the id and the page of the first window: the page tells when it has closed, the id
  // that another has taken its place.
  const [first, firstPage] = [await popup.report(), await popup.page()];

  await product.raise('desktop', 'lock-screen');
  // Sent right after the lock, while the window is being replaced, so it must be kept for the new
  // one.
  await product.notify(...messageFrom('Jonas'));
  await expect.poll(() => firstPage.isClosed()).toBe(true);
  await popup.shows(ringing('Amara'), 'Contact center call | Maya', /Jonas/);
  const second = await popup.report();
  expect(second.id).not.toBe(first.id);

  await product.raise('desktop', 'unlock-screen');
  await product.raise('desktop', 'lock-screen');
  // A second lock leaves the window as it is. A change to another display, below, replaces it once
  // more.
  expect((await popup.report()).id).toBe(second.id);
  await product.set('displays', [{ id: 'other', bounds: { x: 0, y: 0, width: 800, height: 600 } }]);
  expect((await popup.report()).id).not.toBe(second.id);
});

test('a page that is killed, or whose window is destroyed, comes back with the calls that ring', async () => {
  const { product, popup } = await start();
  await product.notify(...callFrom('Unknown', 'first'));
  // Same call id, new name. The page that comes back must show "Amara", so it is the updated call
  // that has to be remembered, not the first notice.
  await product.notify('voice:incoming-call-notification-updated', callFrom('Amara', 'first')[1]);
  await popup.shows(ringing('Amara'));

  const killed = await popup.page();
  // The page's bridge gives the id of its own process. Killing that ends the page without any
  // chance to clean up.
  process.kill(await killed.evaluate<number>('preloadedApi.processIds.current'), 'SIGKILL');
  await expect.poll(() => killed.isClosed()).toBe(true);
  await popup.shows(ringing('Amara'));

  const destroyed = await popup.page();
  await product.send('window:destroy', { windowId: (await popup.report()).id });
  await expect.poll(() => destroyed.isClosed()).toBe(true);
  // The message is sent first, yet the calls stand before it in the new window.
  await product.notify(...messageFrom('Jonas'));
  await product.notify(...callFrom('Elena'));
  await popup.shows(ringing('Amara'), ringing('Elena'), /Jonas/);
});

test('the page logs at the level that the user has chosen, also in a window that is made anew', async () => {
  const { product, popup } = await start();
  const logged = () => product.log().match(/Notification Process.*Sending action to main window.*decline-call/g);
  async function decline(name: string) {
    await product.notify(...callFrom(name));
    await popup.shows(ringing(name));
    await popup.click('Decline');
    await popup.shows();
    // Ends the call as well, so that it is not among those that still ring when the window is made
    // anew.
    await product.notify('voice:call-ended', name);
  }
  await decline('Amara');

  // From here on the page should log errors only, so declining Elena's call leaves no line.
  await product.send('logger:set-options', { detailed: true, level: 'error', logKeepingTime: '7d' }, false);
  await decline('Elena');
  const firstPage = await popup.page();
  await product.raise('desktop', 'lock-screen');
  await expect.poll(() => firstPage.isClosed()).toBe(true);
  await decline('Kenji');

  await product.quit();
  // Three calls were declined and one line is left, that of Amara. Kenji's came from the second
  // window, so the level must have reached that one too.
  expect(logged()).toEqual([expect.any(String)]);
});

test('texts leave after their time, but not under the pointer; a call stays', async () => {
  const { product, popup } = await start(['--ntimeout=60000']);
  const page = await popup.page();
  await product.notify(...callFrom('Amara'));
  await popup.shows(ringing('Amara'));
  // Installed after the call has shown but before the message comes, so that the message's time
  // runs on the controlled clock.
  await page.clock.install();
  await product.notify(...messageFrom('Jonas'));
  await popup.pointAt(page.getByText('Jonas'));
  await page.waitForSelector('app-notice-card:hover');

  // Twice the 60 seconds that a text is given, with the pointer resting on it.
  await page.clock.runFor(120_000);
  await popup.shows(ringing('Amara'), /Jonas/);

  await popup.pointAway();
  // The page must have noticed that the pointer left before the clock moves on.
  await page.waitForSelector('app-notice-card:hover', { state: 'detached' });
  // The time starts anew when the pointer leaves: after 30 seconds the text is still there, and 31
  // more take it past 60.
  await page.clock.runFor(30_000);
  await popup.shows(ringing('Amara'), /Jonas/);
  await page.clock.runFor(31_000);
  await popup.shows(ringing('Amara'));
});

test('whatever a notice holds shows as text, inside its card', async () => {
  const { product, popup } = await start();
  const page = await popup.page();
  // Either handler would set window.ran if the text were taken as markup; that is checked below.
  const [markup, script] = ['<b>Eve</b>', '<img src=x onerror="window.ran=1"><script>window.ran=1</script>'];
  // A single word of 5000 letters, which offers no place to break the line.
  await product.notify(...callFrom('W'.repeat(5000), 'long'));
  await product.notify(...messageFrom(markup, script));
  // A name written from right to left, with a character that overrides the direction, and a text
  // of 500 lines.
  await product.notify(...messageFrom('ليلى \u202eالحسيني', 'مرحبا\n'.repeat(500)));
  // A name that is not a text shows as "Unknown". The two notices after it have no content and
  // must neither get a card nor stop the page.
  await product.notify('voicemail:popup-notification', { displayName: { not: 'a text' } });
  await product.notify('chat:chat-message');
  await product.notify('environment');

  await popup.shows(
    /^Incoming call \| W+ \|/,
    `New message | ${markup} | ${script}`,
    /ليلى/,
    'New voicemail | Unknown',
  );
  expect(await page.evaluate(() => 'ran' in window)).toBe(false);
  const looks = await page.locator('app-notice-card').evaluateAll((cards) =>
    cards.map((card) => ({
      fits: card.scrollWidth === card.clientWidth && card.clientHeight <= 136,
      direction: getComputedStyle(card.querySelector('.name') as Element).direction,
    })),
  );
  expect(looks).toEqual(['ltr', 'ltr', 'rtl', 'ltr'].map((direction) => ({ fits: true, direction })));

  // axe is put into the page as source text, since its run has to see the rendered elements there.
  await page.evaluate(axe.source);
  const { violations } = await page.evaluate<axe.AxeResults>('axe.run("app-root")');
  expect(violations.map(({ id }) => id)).toEqual([]);
});

// After the first click the next call moves up under the pointer, so the second click lands on its
// button and must be ignored.
test.each([40, 150])('a double click with %i ms in between declines one call, not the next as well', async (delay) => {
  const { product, popup } = await start();
  for (const name of ['Amara', 'Elena']) await product.notify(...callFrom(name));
  const decline = (await popup.page()).getByRole('button', { name: 'Decline' }).first();
  await decline.click({ trial: true });
  await popup.pointAt(decline);
  await desktop.run('xdotool', 'click', '--repeat', 2, '--delay', delay, 1);
  // Sent after the clicks, so that its card shows the popup has got past them before Elena's call
  // is judged.
  await product.notify(...messageFrom('Jonas'));

  await popup.shows(ringing('Elena'), /Jonas/);
});

test('somebody who goes on clicking is heard as soon as the next card has settled', async () => {
  const { product, popup } = await start();
  for (const name of ['Amara', 'Elena']) await product.notify(...messageFrom(name));
  const card = (await popup.page()).getByRole('button', { name: 'Amara' });
  await card.click({ trial: true });
  await popup.pointAt(card);
  // Eight clicks over about 2.8 seconds. Some may fall in the time when a moved card does not
  // listen, but two must count, one for each card.
  await desktop.run('xdotool', 'click', '--repeat', 8, '--delay', 400, 1);

  await popup.shows();
});

test('a double click on the lowest card opens one chat, not the next as well', async () => {
  const { product, popup } = await start();
  const { payloads } = await watchBus(product);
  const names = ['Amara', 'Elena', 'Jonas', 'Kenji'];
  for (const name of names) await product.notify(...messageFrom(name));
  // Three of the four names, so that a card is left below each time for the second click to hit by
  // mistake.
  for (const name of names.slice(0, 3)) {
    const card = (await popup.page()).getByRole('button', { name });
    await card.click({ trial: true });
    await popup.pointAt(card);
    await desktop.run('xdotool', 'click', '--repeat', 2, '--delay', 150, 1);
  }

  await popup.shows(/Kenji/);
  // The list must match in length as well, so each double click has opened exactly one chat.
  expect(await payloads(NotificationConstants.openChat)).toMatchObject(
    ['Amara', 'Elena', 'Jonas'].map((conversationId) => ({ conversationId })),
  );
});

test('a card that has just moved by a line, because a colleague goes on writing, takes a click at once', async () => {
  const { product, popup } = await start();
  const { payloads } = await watchBus(product);
  const page = await popup.page();
  // Long enough for a second line; the short message that follows makes the card lower and moves
  // Elena's.
  await product.notify(...messageFrom('Amara', 'Two lines. '.repeat(8)));
  await product.notify(...messageFrom('Elena'));
  const card = page.getByRole('button', { name: 'Elena' });
  await card.click({ trial: true });
  await popup.pointAt(card);
  await page.clock.install();
  // Lets the page's time jump ahead and then stand still, so that from here on it moves only by
  // the steps below.
  await page.clock.pauseAt(Date.now() + 5000);

  await product.notify(...messageFrom('Amara', 'One line'));
  // Advances 20 ms at a time until the new text shows, so the page gets little more time than it
  // needs to draw it.
  await expect.poll(() => page.clock.runFor(20).then(() => page.getByText('One line').count())).toBe(1);
  await popup.fitsItsCards();
  // A mere 40 ms after the move, the real click below must count. A card that moves this little
  // needs no pause.
  await page.clock.runFor(40);
  await desktop.run('xdotool', 'click', 1);
  await page.clock.resume();

  await popup.shows(/Amara/);
  expect(await payloads(NotificationConstants.openChat)).toMatchObject([{ conversationId: 'Elena' }]);
});

test('its page gets a small bridge; a close request only hides it, and it does not hold up a quit', async () => {
  const { product, popup } = await start();
  const page = await popup.page();
  await product.notify(...callFrom('Amara'));
  await popup.shows(ringing('Amara'));
  // The names on the bridge are compared exactly, so anything added to what the page can reach
  // fails here.
  expect(await page.evaluate('[preloadedApi, preloadedApi.ipcRenderer].map((api) => Object.keys(api).sort())')).toEqual(
    [
      ['ipcRenderer', 'processIds'],
      ['on', 'once', 'send'],
    ],
  );

  await product.raise(`window.${(await popup.report()).id}`, 'close');
  await expect.poll(() => popup.cards()).toEqual([]);
  // The window was hidden, not destroyed: a new message brings it back with the call still in it.
  await product.notify(...messageFrom('Jonas'));
  await popup.shows(ringing('Amara'), /Jonas/);

  // The popup is showing at this point and still must not keep the product from exiting.
  await product.raise(`window.${(await product.mainWindow()).id}`, 'close');
  expect(await product.exited).toBe(0);
});
