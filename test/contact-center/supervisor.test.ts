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

async function openView(host: Page, name: string): Promise<void> {
  await openTab(host, 'contact-center');
  await host.getByRole('link', { name, exact: true }).click();
}

async function drag(host: Page, from: string, across: number, down: number): Promise<void> {
  await host.hover(from);
  const { x = 0, y = 0 } = (await host.locator(from).boundingBox()) ?? {};
  await host.mouse.down();
  await host.mouse.move(x + across, y + down, { steps: 10 });
  await host.mouse.up();
}

const layoutOf = (host: Page) =>
  host.$$eval('.grid-stack-item', (items) =>
    items
      .map((item) =>
        [item.querySelector('h3')?.textContent, ...[...'xywh'].map((side) => item.getAttribute(`gs-${side}`))].join(),
      )
      .sort(),
  );

test('a supervisor goes by keyboard from the queues to an active call and its assist panel', async () => {
  const { service, host } = await startSignedIn('supervisor', { desktop });
  await openView(host, 'Queues');
  await host.focus(named('queues-table-metrics'));
  expect(await accessibilityFaults(host)).toEqual([]);

  await service.control('outage', { kind: 'down', area: 'queues-hub' });
  await host.waitForSelector(named('monitoring-connection-error'));
  await service.control('queues', { waiting: 45 });
  await service.control('outage', { kind: 'off' });
  await host.waitForSelector('[aria-label="Max customers Billing 45"]');

  for (const key of ['ArrowDown', 'ArrowRight', 'Enter']) await host.keyboard.press(key);
  const rows = host.locator(named('interaction'));
  await expect.poll(() => rows.count()).toBe(40);
  await rows.last().scrollIntoViewIfNeeded();
  await expect.poll(() => rows.count()).toBe(45);

  for (const key of ['Tab', 'ArrowLeft']) await host.keyboard.press(key);
  await host.locator(named('interaction'), { hasText: 'Noor Haddad' }).press('Enter');
  const assist = await frameAt(host, `${service.origin}/monitoring/assist`);
  await expect.poll(() => assist.innerText('#agent')).toBe('Noor Haddad');
  expect(await accessibilityFaults(host)).toEqual([]);

  await host.click(named('back-to-queues'));
  await host.waitForSelector(named('queues-table'));
  await expect.poll(() => assist.isDetached()).toBe(true);
});

test('the dashboard follows the center, and is there again at the next start as the supervisor left it', async () => {
  const { product, service, host } = await startSignedIn('supervisor', { desktop });
  const logged: string[] = [];
  host.on('console', (message) => message.type() !== 'error' && logged.push(message.text()));
  await openView(host, 'Queues');
  await host.click(named('waiting-column-header'));
  await openView(host, 'Dashboard');

  const gauge = '.grid-stack-item:has([aria-label="Service Level"])';
  await host.waitForSelector(`${gauge} path[stroke="rgba(131,199,8,1)"]`);
  await service.control('metric', { type: 'serviceLevel', value: '42' });
  await host.waitForSelector(`${gauge} path[stroke="rgba(255,99,98,1)"]`);
  expect(await accessibilityFaults(host)).toEqual([]);
  expect(logged.join()).toContain('WebSocket connected');
  expect(logged.join() + product.log()).not.toContain('access_token=');

  await host.locator(named('widget-options-button')).last().press('Enter');
  await host.locator(`${named('widget-delete-button')}:focus`).press('Enter');
  await host.press(named('add-widget-button'), 'Enter');
  await host.locator(`${named('datasource-dropdown')}:focus`).press('l');
  await host.press(named('create-button'), 'Enter');
  await host.click('app-inline-input-with-actions button');
  await host.fill('#input-inline-text', 'Early shift');
  await host.keyboard.press('Enter');
  await host.getByRole('button', { name: 'Early shift' }).waitFor();

  await host.hover(gauge);
  await drag(host, `${gauge} .ui-resizable-se`, 300, 0);
  const isMoved = (body: string | null) => body?.replaceAll('\\', '').includes('{"x":2,"y":0,"w":2,"h":1}') ?? false;
  const saved = host.waitForResponse((response) => isMoved(response.request().postData()));
  await drag(host, `${gauge} ${named('drag-drop-handle')}`, 660, 0);
  const layout = await layoutOf(host);
  expect(layout).toContain('Service Level,2,0,2,');
  expect(layout.join()).toMatch(/Longest Wait Time/);
  expect(layout.join()).not.toMatch(/Agents Logged In/);
  await openView(host, 'Queues');
  await saved;

  await product.quit();
  const next = await signIn(await startProduct({ desktop, home: product.home }), 'supervisor');
  expect(await next.getAttribute(named('waiting-column-header'), 'aria-sort')).toBe('ascending');
  await openView(next, 'Dashboard');
  await expect.poll(() => layoutOf(next)).toEqual(layout);
  expect(await next.innerText('app-inline-input-with-actions')).toBe('Early shift');
}, 180_000);
