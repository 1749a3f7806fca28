/*
 * Checks which cards the popup shows and which sounds the host plays for a signed-in user on a
 * test desktop. Events come from the controlled service or, past it, from product.notify; the
 * popup is then read and clicked through the Popup helper. startSignedIn leaves the main window
 * minimized, so a test can tell whether an action brings it up. Cards and sounds are checked apart
 * from each other, as they follow different rules.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { useDesktop } from '../support/desktop';
import type { ProductOptions } from '../support/product';
import { serviceOf } from '../support/service';
import { signIn } from '../support/sign-in';
import { startOtherProgram, startWithPopup } from './popup-stage';

const desktop = useDesktop();

/**
 * Ends in the middle of the number, since the service picks the rest of it.
 */
const ringing = /^Incoming call \| Amara Nwosu \| \+1 /;

/** Signed in and connected, with the main window out of the way. */
async function startSignedIn(options?: ProductOptions) {
  const { product, popup } = await startWithPopup(desktop, options);
  const host = await signIn(product);
  const service = await serviceOf(product.userData);
  const setPresence = (status: 'online' | 'busy' | 'dnd') => service.control('presence', { status, of: 'Robin Ashby' });
  // Repeats the request until the service's reply no longer says that the user is not connected.
  // Events sent before that could be lost.
  await expect.poll(async () => (await setPresence('online')).message).not.toContain('not connected');
  await host.getByText('Jonas Weidner').first().waitFor();

  // The two ids are not interchangeable: id addresses the window inside the product, nativeId on
  // the desktop.
  const { id, nativeId } = await product.mainWindow();
  const main = () => desktop.window(nativeId);
  async function minimize() {
    await product.raise(`window.${id}`, 'minimize');
    await expect.poll(main).toMatchObject({ onScreen: false });
  }
  await minimize();
  const comesToFront = () => expect.poll(main).toMatchObject({ onScreen: true, focused: true });
  return { product, popup, host, service, setPresence, main, minimize, comesToFront };
}

/** @returns Gives the names of the sounds that began since it was last asked. */
async function listen(host: Page): Promise<() => Promise<string[]>> {
  // The array stays in the page and is reached through a handle, so the replaced play() and later
  // calls share it. Names are noted when play() is called, without the path:
  // ".../New%20message.wav" becomes "New message.wav".
  const sounds = await host.evaluateHandle(() => {
    const names: string[] = [];
    const { play } = HTMLMediaElement.prototype;
    HTMLMediaElement.prototype.play = function () {
      names.push(decodeURIComponent(this.src).replace(/.*\//, ''));
      return play.call(this);
    };
    return names;
  });
  // splice(0) returns the names and empties the array in one step, so no sound is reported twice.
  return () => sounds.evaluate((names) => names.splice(0));
}

test('a call is declined or answered in the popup, and its card goes when the call goes elsewhere', async () => {
  const { popup, host, service, main } = await startSignedIn();
  const panel = host.locator('app-calls-panel');

  for (const how of ['caller-gone', 'answered-elsewhere'] as const) {
    await service.control('call');
    await popup.shows(ringing);
    await service.control('end-call', { how });
    await popup.shows();
  }

  // A caller without a name is shown as "Unknown".
  const { id } = await service.control('call', { from: '' });
  await popup.shows('Incoming call | Unknown');
  await popup.click('Decline');
  await popup.shows();
  await expect.poll(() => panel.textContent()).toBe('');
  // The service refuses to end the call because it already counts as declined, which proves that
  // the click in the popup got through to it.
  await expect(service.control('end-call', { id })).rejects.toThrow(/declined/);
  expect(await main()).toMatchObject({ onScreen: false });

  await service.control('call');
  const other = await startOtherProgram(desktop);
  // Gives the keyboard to another program. Answering must then show the main window without taking
  // the focus, so the "x" typed below has to reach that program.
  await desktop.run('xdotool', 'windowactivate', '--sync', other.id);
  await popup.click('Answer');
  await popup.shows();
  await expect.poll(main).toMatchObject({ onScreen: true, focused: false });
  await expect.poll(() => panel.textContent()).toContain('In a call');
  await desktop.run('xdotool', 'type', 'x');
  await expect.poll(other.typed).toBe('x');
});

test('a call that could not be declined brings up the window that says so', async () => {
  const { popup, host, service, comesToFront } = await startSignedIn();
  await service.control('call');
  await popup.shows(ringing);
  // Set after the card is up, and for the api area alone, so the call still arrives but declining
  // it fails.
  await service.control('outage', { kind: '500', area: 'api' });

  await popup.click('Decline');

  await comesToFront();
  await host.getByText('The phone service did not respond').waitFor();
});

test('a click on a card leads to what it announces', async () => {
  const { product, popup, host, service, minimize, comesToFront } = await startSignedIn();
  const invoice = { id: '1', displayName: 'Maya Castellanos', phoneNumber: '', queue: 'Billing', text: 'Invoice' };
  // Builds a row for the table below: how to send the notice, its card, and the address it leads
  // to. These notices lead to one common screen, so "contact-center" stands in for the id and the
  // check on the address works for all rows.
  const fromQueue = (kind: string, type: string) =>
    [
      () => product.notify(type, invoice).then(() => ({ id: 'contact-center' })),
      `Contact center ${kind} · Billing | Maya Castellanos | Invoice`,
      /\/contact-center/,
    ] as const;

  for (const [send, card, area] of [
    [() => service.control('message'), 'New message | Amara Nwosu | Do you have a minute?', /\/chat\//],
    [() => service.control('voicemail'), /^New voicemail · 0:\d\d \| Elena Marchetti \| Please call/, /\/voicemails\//],
    fromQueue('call', NotificationConstants.ccaIncomingCall),
    fromQueue('chat', NotificationConstants.ccaIncomingChat),
    fromQueue('email', NotificationConstants.ccaIncomingEmail),
  ] as const) {
    const { id } = await send();
    await popup.shows(card);
    // Clicks the second part of the card, the name: "New message | Amara Nwosu | Do you have a
    // minute?" gives "Amara Nwosu".
    await popup.click(String((await popup.cards())[0]?.split(' | ')[1]));

    await comesToFront();
    await expect.poll(() => host.url()).toContain(`/${id}`);
    expect(host.url()).toMatch(area);
    await popup.shows();
    // Out of the way again, or the next round would find the window in front whatever the click
    // did.
    await minimize();
  }
});

test('a burst loses nothing, stays on the screen, and lets a call through', async () => {
  const { popup, host, service } = await startSignedIn();
  const senders = Array.from({ length: 30 }, (_, index) => `Sender ${index + 1}`);
  const cardsFrom = (...names: string[]) => names.map((name) => `New message | ${name} | Hi`);
  const burst = '200 new messages | Amara Nwosu | Ping (200)';
  const waiting = () => popup.page().then((page) => page.locator('.waiting span').textContent());

  // Messages from one sender share a card, so these 200 take up a single place.
  await service.control('message', { text: 'Ping', count: 200 });
  for (const from of senders) await service.control('message', { text: 'Hi', from });
  await service.control('call');
  // The call came last but stands first, and leaves room for the burst and two of the senders.
  await popup.shows(ringing, burst, ...cardsFrom('Sender 1', 'Sender 2'));
  // 30 senders less the 2 that show.
  expect(await waiting()).toBe('28 more');
  // The top edge is still on the screen, so the stack has not grown past it.
  expect((await popup.window()).bounds.y).toBeGreaterThan(0);

  await popup.click('Sender 1');
  // Sender 3 moves up from those waiting.
  await popup.shows(ringing, burst, ...cardsFrom('Sender 2', 'Sender 3'));
  // Clears the texts, those waiting included, but leaves the call.
  await popup.click('Dismiss all');
  await popup.shows(ringing);
  await popup.click('Answer');
  await host.getByText('In a call').waitFor();
});

test('presence and do-not-disturb silence cards and sounds, each by its own rule', async () => {
  const { product, popup, host, service, setPresence } = await startSignedIn();
  const heard = await listen(host);
  const messageFrom = (from: string) => service.control('message', { from, text: 'Hi' });
  const arrived = (name: string) => host.getByText(name).first().waitFor({ state: 'attached' });
  const card = (name: string) => `New message | ${name} | Hi`;
  // The message goes last and is waited for, so the checks that follow do not run before the host
  // has received it.
  async function sendEverything(from: string) {
    await service.control('call');
    await service.control('voicemail');
    await service.control('end-call');
    await messageFrom(from);
    await arrived(from);
  }

  await setPresence('dnd');
  await sendEverything('Unwelcome');
  // Busy allows cards but no sounds. That "Quiet" stands alone also shows that nothing sent under
  // dnd got a card, and the empty list of sounds covers both states.
  await setPresence('busy');
  await messageFrom('Quiet');
  await popup.shows(card('Quiet'));
  expect(await heard()).toEqual([]);

  await setPresence('online');
  await messageFrom('Loud');
  await popup.shows(card('Quiet'), card('Loud'));
  expect(await heard()).toEqual(['New message.wav']);

  // The host asks for the system's state every few seconds: it has learnt it once a message makes no sound.
  await product.set('doNotDisturb', true);
  let probes = 0;
  await expect
    .poll(
      async () => {
        // The number makes each probe's text unique, so the wait is for this very message. Its
        // sender is "Loud" again, so the probes change that card and add none.
        await service.control('message', { from: 'Loud', text: `Probe ${++probes}` });
        await arrived(`Probe ${probes}`);
        return heard();
      },
      { interval: 500 },
    )
    .toEqual([]);
  await sendEverything('Ignored');
  // Sent past the host's rules, and after all that they let through.
  await product.notify('notifications:app-text-message', { title: 'Last', text: 'Hi' });
  // The last card shows that the popup has caught up; by then one for "Ignored" would have been
  // there. The card of "Loud" is matched loosely because the probes have changed its text.
  await popup.shows(card('Quiet'), /\| Loud \|/, card('Last'));
  expect(await heard()).toEqual([]);
});

test('the settings switch cards and sounds off apart from each other', async () => {
  // Calls and chats lose their cards but keep their sounds; voicemails the other way round. The
  // checks at the end expect exactly this split.
  const applicationSettings = JSON.stringify({
    showCallNotifications: false,
    showChatNotifications: false,
    voicemails: { enableSoundNotifications: false },
  });
  const { popup, host, service } = await startSignedIn({ stored: { applicationSettings } });
  const heard = await listen(host);

  await service.control('call');
  await service.control('message');
  await service.control('voicemail');

  await popup.shows(/^New voicemail/);
  expect(await heard()).toEqual(['Ring.wav', 'New message.wav']);
});

test('the cards follow the chosen language, and sign-out clears them', async () => {
  const { product, popup, host, service } = await startSignedIn();
  await service.control('message');
  await service.control('call');
  await product.raise(`window.${(await product.mainWindow()).id}`, 'restore');
  await host.getByRole('button', { name: 'Settings' }).click();

  await host.selectOption('#language', 'de-DE');
  // Both cards were already up when the language changed, so they must be worded anew where they
  // stand.
  await popup.shows(/^Eingehender Anruf/, /^Neue Nachricht/);

  await host.getByRole('button', { name: 'Abmelden' }).click();
  await popup.shows();
});
