/*
 * Tests the frame around the screens: tabs, banners, the logo's state and the user's status. Each
 * test starts the product with its own settings, changes the service, the network or the state of
 * the machine, and polls until the window has followed.
 */
import { expect, test } from 'vitest';
import { accessibilityFaults } from '../support/accessibility';
import { signIn } from '../support/sign-in';
import { banners, expectFocusOn, startWith } from './stage';

test('the tabs and the silent-mode banner work by keyboard, also in the smallest window', async () => {
  const { product, service } = await startWith({ headerLabel: 'Beta' });
  const host = await signIn(product, 'agent');
  await host.setViewportSize({ width: 700, height: 720 });
  await host.waitForSelector('.chat-tab [aria-current=page] .counter:text-is("1")');
  // The text is read as displayed, so "Beta" from the settings comes back in capitals.
  expect(await host.innerText('header .left')).toBe('BETA');

  await host.focus('.meetings-tab button');
  await host.keyboard.press('Tab');
  await expectFocusOn(host, 'Contacts');
  await host.keyboard.press('Enter');
  await host.waitForSelector('app-contacts-screen');
  await expect.poll(() => host.locator('nav .m-active').allTextContents()).toEqual(['Contacts']);
  // Changing the screen must leave the focus on the tab, or keyboard users would lose their place.
  await expectFocusOn(host, 'Contacts');

  await service.control('presence', { of: 'Sam Okafor', status: 'dnd' });
  await expect.poll(() => banners(host)).toEqual([expect.stringMatching(/Do not disturb\s+status is ON!/)]);
  await host.focus('.chat-tab button');
  await host.keyboard.press('Shift+Tab');
  await expectFocusOn(host, 'Turn off');
  expect(await accessibilityFaults(host)).toEqual([]);
  // Zero means that nothing sticks out sideways at a width of 700, even with the banner shown.
  expect(await host.$eval('.viewport', (page) => page.scrollWidth - page.clientWidth)).toBe(0);
  // The sentence is cut here, so the keyboard stops at it.
  await host.keyboard.press('Shift+Tab');
  await host.keyboard.press('Shift+Tab');
  expect(await host.innerText('[role=tooltip]')).toBe('Do not disturb status is ON! All notifications are disabled.');
  await host.getByRole('button', { name: 'Turn off' }).press('Enter');
  await expect.poll(() => banners(host)).toEqual([]);
  await host.waitForSelector('[aria-pressed=true]:has-text("Available")');

  expect(await host.isVisible('nav hr')).toBe(false);
  // The line in the navigation appears only when the window is low, so it is checked before and
  // after.
  await host.setViewportSize({ width: 700, height: 260 });
  await host.waitForSelector('nav hr');
});

test('the banner follows the service and the network', async () => {
  const { product, host, service } = await startWith({});
  await host.clock.install();
  // Reloading lets the page start with the installed clock, so that its timers obey the test.
  await host.reload();
  await signIn(product);
  await host.waitForSelector('app-chat-screen .strell-row');
  const offline = [expect.stringMatching(/Offline mode:\s+Please reconnect/)];
  const greyLogos = () => host.locator('header .logo.m-gray').count();
  // Every attempt moves the clock forward again: with 5, three attempts add up to 15 seconds of
  // page time, while about a second really passes between them.
  const bannersAfter = (seconds: number) =>
    expect.poll(() => host.clock.fastForward(seconds * 1000).then(() => banners(host)), { interval: 1000 });

  await service.control('outage', { kind: 'down', area: 'events' });
  await expect.poll(() => banners(host)).toEqual(offline);
  // A service outage greys the logo; a lost network, further down, shows the same banner but
  // leaves the logo alone.
  expect(await greyLogos()).toBe(1);
  await service.control('outage', { kind: 'off' });
  await bannersAfter(5).toEqual([]);

  product.home.setOnline(false);
  await bannersAfter(60).toEqual(offline);
  expect(await greyLogos()).toBe(0);
  product.home.setOnline(true);
  await bannersAfter(15).toEqual([]);
});

test('the user is away while the machine is locked or idle', async () => {
  // A short interval makes the product notice a changed idle state within the time of a poll.
  const { product } = await startWith({ desktopStateIntervalSeconds: 1 });
  const host = await signIn(product);
  await host.click('.contacts-tab button');
  const expectStatus = (status: string) => expect.poll(() => host.innerText('[aria-pressed=true]')).toContain(status);
  await expectStatus('Available');

  await product.raise('desktop', 'lock-screen');
  await expectStatus('Away');
  await product.raise('desktop', 'unlock-screen');
  await expectStatus('Available');

  // Locking is raised as an event, whereas idleness is a value that the product has to look up.
  await product.set('idleState', 'idle');
  await expectStatus('Away');
  await product.set('idleState', 'active');
  await expectStatus('Available');
});
