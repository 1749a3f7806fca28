/*
 * Runs the product against a local service and checks both sides: what the page shows, and which
 * sessions and requests the service has recorded. The tests steer the service through `control`,
 * then wait for the page or poll the service, because both follow with a delay. The first test
 * takes one running product through a plain user, an agent and the user again, so its later checks
 * rest on what earlier steps left in the service's record. The second sets up its failures before
 * the product starts, so that the very first sign-in meets them.
 */
import { mkdirSync, readFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import type { Page } from 'playwright-core';
import { expect, onTestFinished, test } from 'vitest';
import { applicationFolder } from '../../scripts/targets.js';
import { accessibilityFaults } from '../support/accessibility';
import { centerOf } from '../support/contact-center';
import { Home } from '../support/home';
import { type LocalService, startService } from '../support/service';
import { signIn, signOut } from '../support/sign-in';
import { openTab, startSignedIn } from '../support/signed-in';
import { tracesIn } from '../support/traces';

/**
 * Gives a function rather than a value, so that `expect.poll` asks the service anew at each try.
 */
const sessionsOf = (service: LocalService) => async () => (await centerOf(service)).sessions;
const pathOf = (host: Page) => () => host.evaluate(() => location.pathname);

async function chooseStatus(host: Page, name: string): Promise<void> {
  await host.getByRole('region', { name: 'Agent status' }).getByRole('combobox').click();
  await host.getByRole('option', { name }).click();
}

/**
 * Bundles are told by their content, not their name. The page's resource list gives addresses such
 * as `/assets/a.js`, and the file of that name in the application folder is searched for the
 * agent's sign-in path. A script missing from that folder makes the read throw.
 */
async function hasLoadedTheAgent(host: Page): Promise<boolean> {
  const loaded = await host.evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name));
  return loaded
    .filter((address) => /\/assets\/[^/]+\.js$/.test(address))
    .some((address) => readFileSync(join(applicationFolder, 'assets', basename(address))).includes('/api/auth/mirrow'));
}

// Three sign-ins take a busy machine longer than a test usually gets.
test('an agent works in whatever area is shown, and leaves nothing behind', { timeout: 180_000 }, async () => {
  const { product, host, service } = await startSignedIn('user');
  const sessions = sessionsOf(service);
  // `pushState` fires no `popstate` by itself, so the event is sent by hand to let the page notice
  // the new address without a reload.
  await host.evaluate(() => {
    history.pushState(null, '', location.href.replace(/\/main\/.*/, '/main/contact-center'));
    dispatchEvent(new PopStateEvent('popstate'));
  });
  await host.getByText('You are not a contact-center agent').waitFor();
  expect(await hasLoadedTheAgent(host)).toBe(false);
  await signOut(host);

  await signIn(product, 'agent');
  // An array matches only with the same length, so this also demands that there is just one
  // session.
  await expect.poll(sessions).toMatchObject([{ agent: 'agent', isRegistered: true }]);
  expect(await hasLoadedTheAgent(host)).toBe(true);
  // Kept for the search for traces at the end, since the list is empty after the sign-out.
  const [{ id: sessionId = '' } = {}] = await sessions();

  await service.control('agent-status', { status: 'BusyOnBreak' });
  await host.getByText('Supervisor changed your agent status').waitFor();
  await expect.poll(sessions).toMatchObject([{ state: { status: 'BusyOnBreak' } }]);
  // The supervisor's change has thus reached the agent while another area was shown.
  await expect.poll(pathOf(host)).toMatch(/\/main\/chat$/);

  await openTab(host, 'contact-center');
  await expect.poll(pathOf(host)).toMatch(/\/main\/contact-center\/monitoring$/);
  // The supervisor's notice is still there, and in the way of nothing.
  await host.setViewportSize({ width: 700, height: 720 });
  // A trial click does all of Playwright's checks but does not press. It fails if something covers
  // the button.
  await host.getByRole('button', { name: 'Go available' }).click({ trial: true });
  await chooseStatus(host, 'Lunch');
  await expect.poll(sessions).toMatchObject([{ state: { activity: 'Lunch' } }]);
  expect(await accessibilityFaults(host)).toEqual([]);

  await openTab(host, 'chat');
  const errorBar = host.getByText('Waiting for connection with the server');
  await service.control('outage', { kind: 'down', area: 'hubs' });
  await errorBar.waitFor();
  // The error bar must not take the focus from whoever is typing.
  expect(await host.locator('#error :focus').count()).toBe(0);
  await openTab(host, 'contact-center');
  // The queues change while the hubs are down, so the page has to catch up on what it missed.
  await service.control('queues', { count: 6 });
  await service.control('outage', { kind: 'off' });
  await errorBar.waitFor({ state: 'hidden' });
  await host.getByText('Queue 6').waitFor();

  await signOut(host);
  await expect.poll(sessions).toEqual([]);
  // The list of requests is copied only after this last one has come in, or the comparison below
  // could fail over a late request from the sign-out.
  await expect.poll(async () => (await centerOf(service)).requests).toContain('POST /hubs/signalr/abort');
  const { requests } = await centerOf(service);
  await signIn(product, 'user');
  await host.getByRole('link', { name: 'Amara Nwosu' }).waitFor();
  expect(await host.locator('.contact-center-tab button, #contact-center-navigation').count()).toBe(0);
  expect((await centerOf(service)).requests).toEqual(requests);

  await product.quit();
  // The log must hold the agent's lines, or finding no session id would prove little.
  expect(product.log()).toContain('[CCA-Agent]');
  expect(tracesIn(product.home, [sessionId])).toEqual([]);
});

test('a failing locator, a refused sign-in and an expired session are told, and a quit ends the session', async () => {
  const home = new Home();
  const userData = join(home.config, 'Orvane Kessa');
  mkdirSync(userData);
  const service = await startService(userData);
  onTestFinished(service.stop);
  const sessions = sessionsOf(service);
  // Counts refused attempts too. Of the three refusals, two are used up before the button appears.
  // The click leads to the third and then to a fourth request that succeeds, hence 2 and then 4.
  const signIns = async () => (await centerOf(service)).requests.filter((request) => request.includes('/auth/')).length;
  await service.control('center-settings', { refusedSignIns: 3 });
  await service.control('outage', { kind: '500', area: 'locator' });

  const { product, host } = await startSignedIn('agent', { home });
  await host.getByText('The contact center is not answering').waitFor();
  // The locator has to answer before a sign-in can be refused, so the two messages can only be
  // seen in this order.
  await service.control('outage', { kind: 'off' });
  await host.getByText('Could not sign in to the contact center').waitFor();
  await openTab(host, 'contact-center');
  const screen = host.locator('app-contact-center-screen');
  await screen.getByRole('button', { name: 'Try again' }).waitFor();
  expect(await signIns()).toBe(2);
  await screen.getByRole('button', { name: 'Try again' }).click();
  await host.getByText('Technical support').first().waitFor();
  expect(await signIns()).toBe(4);

  // The window refuses to be led away, and the session goes on.
  await host.evaluate(() => location.replace('/elsewhere'));
  await chooseStatus(host, 'Busy on break');
  await expect.poll(sessions).toMatchObject([{ state: { status: 'BusyOnBreak' } }]);

  await service.control('end-session', { how: 'expired' });
  await chooseStatus(host, 'Lunch');
  await screen.getByText('Your contact-center session has ended').waitFor();
  await screen.locator('button:focus').waitFor();
  await screen.getByRole('button', { name: 'Sign in again' }).click();
  await host.getByText('Technical support').first().waitFor();
  // The new session starts afresh: neither the break nor the lunch chosen before is carried over.
  await expect.poll(sessions).toMatchObject([{ isRegistered: true, state: { status: 'NotSet' } }]);

  await product.quit();
  // Read once, without polling: the session must be over by the time `quit` returns.
  expect(await sessions()).toEqual([]);
});
