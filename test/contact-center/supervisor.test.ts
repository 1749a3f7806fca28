/*
 * Drives the desktop product as a supervisor in two end-to-end tests: the first walks through
 * queue monitoring by keyboard, the second rearranges the dashboard and restarts the product to
 * find it as it was left. Both tests steer the service with `control` calls (outages, queue
 * counts, metric values) and then wait for the page to show the effect. Because the page catches
 * up in its own time, most results are polled or waited for, and the order of control call and
 * wait matters.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { accessibilityFaults } from '../support/accessibility';
import { useDesktop } from '../support/desktop';
import { frameAt } from '../support/frames';
import { startProduct } from '../support/product';
import { signIn } from '../support/sign-in';
import { openTab, startSignedIn } from '../support/signed-in';

const desktop = useDesktop();

const named = (name: string) => `[autotest-selector="${name}"]`;
/**
 * Finds the grid item by the label inside it, so that selectors appended to the result stay within
 * that one widget.
 */
const tile = (title: string) => `.grid-stack-item:has([aria-label="${title}"])`;

async function openView(host: Page, name: string): Promise<void> {
  await openTab(host, 'contact-center');
  await host.getByRole('link', { name, exact: true }).click();
}

async function dragToNextColumn(host: Page, handle: string): Promise<void> {
  // Hovering also scrolls the handle into view, so it has to come before the box is measured; a
  // box taken earlier could be out of date.
  await host.hover(handle);
  const { x = 0, y = 0, width = 0, height = 0 } = (await host.locator(handle).boundingBox()) ?? {};
  const column = await host.$eval('.grid-stack', (grid) => grid.clientWidth / 4);
  await host.mouse.down();
  // A quarter of the grid's inner width counts as one column: in a grid 1200 pixels wide the
  // pointer ends 300 pixels to the right of the handle's middle. The ten steps give the grid
  // intermediate mouse moves, as a real drag would.
  await host.mouse.move(x + width / 2 + column, y + height / 2, { steps: 10 });
  await host.mouse.up();
}

/**
 * Gives one string per widget: title, x, y, width, height. A missing attribute is null, which join
 * turns into nothing, so "Service Level,1,0,," is a widget at column 1, row 0 without a stated
 * size. Sorting makes the result independent of the order in the document.
 */
const layoutOf = (host: Page) =>
  host.$$eval('.grid-stack-item', (items) =>
    items
      .map((item) =>
        [item.querySelector('h3')?.textContent, ...[...'xywh'].map((side) => item.getAttribute(`gs-${side}`))].join(),
      )
      .sort(),
  );

test('a supervisor goes by keyboard from the queues to an active call, its assist panel and its transcript', async () => {
  const { product, service, host } = await startSignedIn('supervisor', { desktop });
  // The delay is far longer than the checks need, so the skeleton stays until the outage is
  // switched off.
  await service.control('outage', { kind: 'slow', area: 'queues-hub', seconds: 600 });
  await openView(host, 'Queues');
  const skeleton = host.locator('app-monitoring-queues-skeleton .strell-skeleton-animation').first();
  expect(await skeleton.evaluate((block) => getComputedStyle(block).backgroundColor)).not.toBe('rgba(0, 0, 0, 0)');
  await service.control('outage', { kind: 'off' });
  await host.focus(named('queues-table-metrics'));
  expect(await accessibilityFaults(host)).toEqual([]);

  await service.control('outage', { kind: 'down', area: 'queues-hub' });
  await host.waitForSelector(named('monitoring-connection-error'));
  // The count changes while the hub is down, so the view must catch up on it after the connection
  // returns.
  await service.control('queues', { waiting: 45 });
  await service.control('outage', { kind: 'off' });
  await host.waitForSelector('[aria-label="Max customers Billing 45"]');

  // These keys start from the metrics table focused before the outage, so the focus has to survive
  // the reconnection.
  for (const key of ['ArrowDown', 'ArrowRight', 'Enter']) await host.keyboard.press(key);
  const rows = host.locator(named('interaction'));
  // Rows arrive in portions: 40 of the 45 at first, and the last five once the end of the list is
  // scrolled into view.
  await expect.poll(() => rows.count()).toBe(40);
  await rows.last().scrollIntoViewIfNeeded();
  await expect.poll(() => rows.count()).toBe(45);

  for (const key of ['Tab', 'ArrowLeft']) await host.keyboard.press(key);
  await host.locator(named('interaction'), { hasText: 'Noor Haddad' }).press('Enter');
  const assist = await frameAt(host, `${service.origin}/monitoring/assist`);
  await expect.poll(() => assist.innerText('#agent')).toBe('Noor Haddad');
  expect(await accessibilityFaults(host)).toEqual([]);

  await host.locator(named('show-transcript-button')).first().press('Enter');
  await (await product.page('/tr?')).getByText('sample conversation').waitFor();

  await openTab(host, 'chat');
  // Leaving the tab must remove the assist frame, yet coming back must still show the Billing
  // queue.
  await expect.poll(() => assist.isDetached()).toBe(true);
  await openTab(host, 'contact-center');
  await host.getByRole('heading', { name: 'Billing' }).waitFor();
  await host.click(named('back-to-queues'));
  await host.waitForSelector(named('queues-table'));
  await host.getByRole('link', { name: 'My work' }).click();
  await host.waitForSelector(named('queues-table'), { state: 'detached' });
});

test('the dashboard follows the center, and is there again at the next start as the supervisor left it', async () => {
  const { product, service, host } = await startSignedIn('supervisor', { desktop });
  const logged: string[] = [];
  // Registered before any view opens, so that the connection message is caught. Finding that
  // message also proves that the log searched for tokens is not simply empty.
  host.on('console', (message) => message.type() !== 'error' && logged.push(message.text()));
  await openView(host, 'Queues');
  await host.click(named('waiting-column-header'));
  await openView(host, 'Dashboard');

  const gauge = tile('Service Level');
  await host.waitForSelector(`${gauge} path[stroke="rgba(131,199,8,1)"]`);
  await service.control('metric', { type: 'serviceLevel', value: '42' });
  await host.waitForSelector(`${gauge} path[stroke="rgba(255,99,98,1)"]`);
  expect(await accessibilityFaults(host)).toEqual([]);
  expect(logged.join()).toContain('WebSocket connected');
  expect(logged.join() + product.log()).not.toContain('access_token=');

  await host.click('app-inline-input-with-actions button');
  await host.fill('#input-inline-text', 'Early shift');
  await host.keyboard.press('Enter');
  await host.getByRole('button', { name: 'Early shift' }).waitFor();
  await host.press(`${tile('Avg. Wait Time')} ${named('widget-options-button')}`, 'Enter');
  // Waiting for the focused button checks that opening the menu moved the keyboard into it.
  await host.locator(`${named('widget-delete-button')}:focus`).press('Enter');

  // In the lower row, where a resize must not set the page scrolling.
  const talkTime = tile('Avg. Talk Time');
  await host.hover(talkTime);
  await dragToNextColumn(host, `${talkTime} .ui-resizable-se`);
  await expect.poll(() => layoutOf(host)).toContain('Avg. Talk Time,0,1,2,');
  await dragToNextColumn(host, `${gauge} ${named('drag-drop-handle')}`);
  await expect.poll(() => layoutOf(host)).toContain('Service Level,1,0,,');
  // A new value after the move shows that the widget still receives updates in its new place.
  await service.control('metric', { type: 'serviceLevel', value: '60' });
  await host.waitForSelector(`${gauge} path[stroke="rgba(255,181,79,1)"]`);

  // Last, as a new widget is scrolled into view a little later.
  const saved: (string | null)[] = [];
  host.on('requestfinished', (request) => saved.push(request.postData()));
  await host.press(named('add-widget-button'), 'Enter');
  await host.locator(`${named('datasource-dropdown')}:focus`).press('l');
  await host.click(`${named('create-button')}:enabled`);
  await host.waitForSelector(tile('Longest Wait Time'));
  const layout = await layoutOf(host);
  expect(layout.join()).not.toContain('Avg. Wait Time');
  await openView(host, 'Queues');
  // Quitting before this request has finished could lose the layout that the next start is to
  // show.
  await expect.poll(() => saved.join()).toContain('Longest Wait Time');

  await product.quit();
  // The same home is passed on, so the second start finds what the first one stored.
  const next = await signIn(await startProduct({ desktop, home: product.home }), 'supervisor');
  // Nothing opens the Queues view here: the new start must come up in the view that was last open,
  // with its sorting.
  expect(await next.getAttribute(named('waiting-column-header'), 'aria-sort')).toBe('ascending');
  await openView(next, 'Dashboard');
  await expect.poll(() => layoutOf(next)).toEqual(layout);
  expect(await next.innerText('app-inline-input-with-actions')).toBe('Early shift');
}, 180_000);
