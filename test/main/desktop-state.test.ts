import { expect, test } from 'vitest';
import type { HostPreloadedApi } from '#shared/channels/preloaded-api';
import { startProduct, useEmptyHostPage } from '../support/product';

declare const preloadedApi: HostPreloadedApi;

const program = useEmptyHostPage();

async function start() {
  const product = await startProduct({ program });
  const ask = (...request: [channel: string, ...args: unknown[]]) =>
    product.inHost(({ ipcRenderer }, args) => Reflect.apply(ipcRenderer.invoke, ipcRenderer, args), request);
  return { product, ask };
}

test('the host window hears each change of its focus and visibility once, and can ask for both', async () => {
  const { product, ask } = await start();
  const states = () => Promise.all([ask('desktop-state:get-focus-state'), ask('desktop-state:get-visibility-state')]);
  await expect.poll(states).toEqual(['blurred', 'shown']);
  const heard = await (await product.hostPage()).evaluateHandle(() => {
    const { on } = preloadedApi.ipcRenderer;
    const changes = { focus: [] as string[], visibility: [] as string[] };
    on('desktop-state:focus-state-changed', (_event, state) => changes.focus.push(state));
    on('desktop-state:visibility-state-changed', (_event, state) => changes.visibility.push(state));
    return changes;
  });

  const { id } = await product.mainWindow();
  for (const event of ['focus', 'focus', 'blur']) await product.raise(`window.${id}`, event);
  await expect.poll(() => heard.evaluate(({ focus }) => focus)).toEqual(['focused', 'blurred']);
  for (const event of ['minimize', 'restore', 'maximize', 'hide', 'show']) await product.raise(`window.${id}`, event);
  await expect
    .poll(() => heard.evaluate(({ visibility }) => visibility))
    .toEqual(['minimized', 'shown', 'hidden', 'shown']);

  await product.send('window:minimize');
  await expect.poll(states).toEqual(['blurred', 'minimized']);
  await product.notify('notifications:show-app');
  await expect.poll(states).toEqual(['focused', 'shown']);
});

test('the host window learns of idling, a lock, do-not-disturb, and a network that goes and returns', async () => {
  const { product, ask } = await start();
  await product.set('idleState', 'idle');
  expect(await ask('desktop-state:get-idle-state', 180)).toBe('idle');
  await product.raise('desktop', 'lock-screen');
  expect(await ask('desktop-state:get-idle-state', 180)).toBe('locked');

  expect(await ask('desktop-state:get-dnd-state')).toBe(false);
  await product.set('doNotDisturb', true);
  expect(await ask('desktop-state:get-dnd-state')).toBe(true);

  product.home.setOnline(false);
  await expect.poll(() => ask('network:connection-state')).toBe('offline');
  product.home.setOnline(true);
  await expect.poll(() => ask('network:connection-state')).toBe('online');
});
