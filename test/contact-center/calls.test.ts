/*
 * Drives the desktop product against a local service and follows phone calls to an agent from the
 * first ring to the wrap-up. Control commands to the service play the caller and the network. The
 * checks then read three sides: the host page, the popup outside it, and the service's own record
 * of sessions and calls. `startAgent` signs the agent in and returns the helpers both tests share.
 * The steps build on one another, so a call has to be over, and the agent's status settled, before
 * the next one is queued.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { Popup } from '../popup/popup-stage';
import { accessibilityFaults } from '../support/accessibility';
import { agentIsConnected, centerOf } from '../support/contact-center';
import { useDesktop } from '../support/desktop';
import { Home } from '../support/home';
import { pressByKeyboard, tabTo } from '../support/keyboard';
import { startPanel, startSessionBus } from '../support/panel';
import { openTab, startSignedIn } from '../support/signed-in';

const desktop = useDesktop();

const offerCard = 'Contact center call · Billing | Maya Castellanos | +1 415 555 0130';
/**
 * Returns a function rather than the path, so that `expect.poll` reads the address anew at each
 * try.
 */
const pathOf = (host: Page) => () => host.evaluate(() => location.pathname);

/**
 * Signs in as "agent" and returns once the service reports the agent connected; a call queued
 * earlier could find nobody to ring. `home` is passed in when other programs, such as the panel,
 * must share it with the product.
 */
async function startAgent(home?: Home) {
  const { product, service, host } = await startSignedIn('agent', { desktop, home });
  const center = () => centerOf(service);
  // Gives undefined while there is no session, which a poll takes as "not yet" instead of failing.
  const agentState = async () => (await center()).sessions[0]?.state.status;
  await agentIsConnected(service);
  const bar = host.getByRole('region', { name: 'Contact-center call' });

  // Sets the agent available and waits until the service's record says so before the call is
  // queued, then returns when the bar shows the offer. Callers may therefore look at the popup or
  // press a button at once.
  async function ring(values: { assist?: 'on' } = {}) {
    await service.control('agent-status', { status: 'Available' });
    await expect.poll(agentState).toBe('Available');
    await service.control('queue-call', values);
    await bar.getByText('Incoming call').waitFor();
  }
  // The service keeps ended calls in its list, so the last entry can still be checked after a
  // hang-up or a transfer.
  const latestCall = async () => (await center()).calls.at(-1);
  return { product, service, host, center, agentState, bar, ring, latestCall };
}

test('an offer rings once, wherever the agent is, and is answered there', async () => {
  const home = new Home();
  // The bus and the panel are started on the same home before the product, so that both are there
  // when the product comes up.
  await startSessionBus(home);
  startPanel(home, desktop);
  const { product, service, host, center, agentState, bar, ring, latestCall } = await startAgent(home);
  const popup = new Popup(product, desktop);
  const button = (name: string) => bar.getByRole('button', { name, exact: true });
  await service.control('classification', { mode: 'DISABLED' });

  const conversation = host.getByRole('link', { name: /Lucía/ });
  // Gives the keyboard a known place before the ring, to show that an offer does not take it away.
  await conversation.focus();
  await ring();
  await popup.shows(offerCard);
  // An element stays `activeElement` even when its window loses the keyboard, so `hasFocus` is
  // asked as well.
  expect(await conversation.evaluate((link) => link === document.activeElement && document.hasFocus())).toBe(true);
  // The offer stands in the contact-center bar, and must not be drawn a second time in the panel
  // of ordinary calls.
  expect(await host.locator('app-calls-panel').textContent()).toBe('');
  expect(await accessibilityFaults(host)).toEqual([]);

  // The caller gives up.
  await service.control('hang-up');
  await popup.shows();
  await bar.waitFor({ state: 'hidden' });
  await expect.poll(pathOf(host)).toMatch(/contact-center\/monitoring$/);

  // After a cut only the phone tells of it.
  await ring();
  // The hubs go down before the caller hangs up, so the end of the call cannot be announced
  // through them. The bar has to vanish all the same.
  await service.control('outage', { kind: 'down', area: 'hubs' });
  await service.control('hang-up');
  await service.control('restart-hubs');
  await service.control('outage', { kind: 'off' });
  await bar.waitFor({ state: 'hidden' });
  // The next step sends an event through a hub, which arrives only if the connection is back.
  await agentIsConnected(service);

  // Neither the phone nor the service has the call.
  const offer = { SessionId: (await center()).sessions[0]?.id, CallId: 'gone', IsInboundCall: true };
  const event = { hub: 'AgentHub', event: 'beginCallTransfer', arguments: JSON.stringify([offer]) } as const;
  await service.control('hub-event', event);
  await pressByKeyboard(button('Decline'));
  await bar.waitFor({ state: 'hidden' });

  // A callback whose details fail has no bar, so it rings as an ordinary call.
  await service.control('agent-status', { status: 'Available' });
  await expect.poll(agentState).toBe('Available');
  // The outage comes before the callback is queued, so that the request for its details is the one
  // that fails. The log line awaited below shows that this path was really taken.
  await service.control('outage', { area: 'proxy', kind: '500' });
  await service.control('queue-call', { kind: 'callback' });
  await host.locator('app-calls-panel').getByRole('button', { name: 'Answer' }).waitFor();
  await expect.poll(() => product.log()).toContain('Error in getServerInitiatedDialoutInfo');
  expect(await host.locator('app-calls-panel').textContent()).toContain('Maya Castellanos');
  await service.control('outage', { kind: 'off' });
  await service.control('hang-up');
  // The change to NotSet has to be seen before `ring` sets Available again; arriving later, it
  // would undo that.
  await expect.poll(agentState).toBe('NotSet');

  // Answering from the chat area shows that the bar works there and that the answer leads to the
  // view of the call.
  await openTab(host, 'chat');
  await ring({ assist: 'on' });
  // A double click sends a second press while the answer is under way, and the call must come
  // through it unharmed.
  await button('Answer').dblclick();
  await popup.shows();
  await expect.poll(pathOf(host)).toMatch(/contact-center\/call/);
  await host.locator('[data-qa="transcript-button"]').click();
  const transcript = await product.page('/tr?');
  await openTab(host, 'chat');
  await button('Hold').click();
  await transcript.getByText('OnHold').waitFor();
  await button('Mute').click();
  // Asks the service, not the buttons, whether hold and mute took effect.
  await expect.poll(latestCall).toMatchObject({ stage: 'active', talk: { isOnHold: true, isMuted: true } });
  await button('End call').click();
  await expect.poll(agentState).toBe('BusyWrappingUp');
  await openTab(host, 'contact-center');
  await host.getByRole('button', { name: 'Close and go available' }).click();
  await expect.poll(() => transcript.isClosed()).toBe(true);

  const { nativeId } = await product.mainWindow();
  const main = () => desktop.window(nativeId);
  // With this setting, closing the window hides it and leaves the product running, so the next
  // call can ring in the popup alone.
  await product.send('settings:runInBackgroundChange', true);
  await product.send('window:close');
  await expect.poll(main).toMatchObject({ onScreen: false, states: [] });
  await ring();
  await popup.shows(offerCard);
  await popup.click('Answer');
  // Answering in the popup must also bring the hidden main window back.
  await expect.poll(main).toMatchObject({ onScreen: true });
  await bar.getByText('Connected').waitFor();
  expect(await latestCall()).toMatchObject({ stage: 'active' });
  await popup.shows();
});

test('a call is answered, transferred warm and classified by keyboard alone, and a tel link dials out', async () => {
  const { product, service, host, center, agentState, bar, ring, latestCall } = await startAgent();
  const button = (name: string) => host.getByRole('button', { name, exact: true });
  // No step below picks up for the colleague who is dialled, so the later wait for `isAnswered`
  // rests on this short ring.
  await service.control('call-settings', { ringMs: 30 });
  await service.control('classification', { mode: 'MANDATORY' });

  // Opens the list in the container with this id and picks the option by its exact name, with keys
  // alone. The option is looked up in the whole page.
  async function choose(id: string, option: string) {
    await pressByKeyboard(host.locator(`#${id}-container`).getByRole('button').first());
    await pressByKeyboard(host.getByRole('option', { name: option, exact: true }));
  }

  await ring();
  await pressByKeyboard(button('Decline'));
  await expect.poll(agentState).toBe('NotSet');
  expect(await host.locator('#error').isVisible()).toBe(false);
  // No new call is queued here: once the agent is available again, the declined one is offered a
  // second time.
  await service.control('agent-status', { status: 'Available' });
  await pressByKeyboard(button('Answer'));
  await pressByKeyboard(button('Transfer'));
  await tabTo(host.getByRole('tabpanel').locator('input').first());
  await host.keyboard.type('Amara');
  // The option is pressed without a name, and a locator that matches several elements throws, so
  // the list must first shrink to one.
  await expect.poll(() => host.getByRole('option').count()).toBe(1);
  await pressByKeyboard(host.getByRole('option'));
  await pressByKeyboard(host.getByRole('radio', { name: /landline/ }), 'Space');
  await tabTo(host.getByRole('radio', { name: /Cold/ }));
  // The arrow moves from the cold transfer to the choice beside it, and Space takes that one.
  await host.keyboard.press('ArrowRight');
  await host.keyboard.press('Space');
  await pressByKeyboard(button('Begin transfer'));
  await expect.poll(latestCall).toMatchObject({ talk: { second: { isAnswered: true } } });
  await bar.getByText('Amara Nwosu').waitFor();
  // The button has gone, and the keyboard goes on in the view that came.
  expect(await host.evaluate(() => document.activeElement?.querySelector('[role="tabpanel"]')?.id)).toBe(
    'classification-tabpanel',
  );
  await pressByKeyboard(button('Switch calls'));
  // Switching swaps the two holds: the caller is on the line again and the colleague waits.
  await expect.poll(latestCall).toMatchObject({ talk: { isOnHold: false, second: { isOnHold: true } } });
  expect(await accessibilityFaults(host)).toEqual([]);
  await pressByKeyboard(button('Complete transfer'));
  await expect.poll(latestCall).toMatchObject({ stage: 'ended', forwardedTo: expect.any(String) });

  await expect.poll(agentState).toBe('BusyWrappingUp');
  await bar.waitFor({ state: 'hidden' });
  await choose('client-type', 'Prospect');
  await choose('main-subject', 'Invoice');
  await choose('sub-subject', 'Copy needed');
  await choose('resolution', 'Solved');
  await product.send('window:close');
  await host.getByRole('alertdialog', { name: 'Classification will be discarded' }).waitFor();
  // Escape must keep both the window and the choices; "Prospect" is looked for in the saved
  // classification below.
  await host.keyboard.press('Escape');
  await pressByKeyboard(button('Close and go available'));
  await expect.poll(agentState).toBe('Available');
  await expect.poll(async () => JSON.stringify((await center()).classifications)).toMatch(/Prospect/);

  await openTab(host, 'chat');
  // Stands for a second start of the program with a link as its argument. The dashes and the
  // `;ext=2` are dropped: `tel:+1-415-555-0188;ext=2` is shown as +14155550188.
  await product.raise('app', 'second-instance', ['kessa', 'tel:+1-415-555-0188;ext=2']);
  await expect.poll(pathOf(host)).toMatch(/contact-center\/dialout$/);
  await host.getByText('+14155550188').first().waitFor();

  // The next comes during a sign-in.
  await service.control('end-session', { how: 'expired' });
  await button('Cancel').click();
  const signIn = host.locator('app-contact-center-screen').getByRole('button', { name: 'Sign in again' });
  await signIn.waitFor();
  // Slows the sign-in so that the link arrives in the middle of it. Once the outage is lifted, the
  // number must not have been forgotten, and is dialled.
  await service.control('outage', { kind: 'slow', area: 'proxy', seconds: 60 });
  await signIn.click();
  await product.raise('app', 'second-instance', ['kessa', 'tel:+14155550177']);
  await service.control('outage', { kind: 'off' });
  await host.getByText('+14155550177').first().waitFor();
  await expect.poll(agentState).toBe('BusyDialingOut');
});
