/*
 * Checks how the login window and the main window stand in for each other on a real desktop, and
 * what the page inside the login window may do. The product reports its windows with native ids,
 * and the desktop helper looks up the same ids, so that position, focus and frame are judged from
 * outside the application. The last test opens no login window through the screen but sends the
 * authentication message itself and listens for the answers.
 */
import { expect, test } from 'vitest';
import type { LoginPreloadedApi } from '#shared/channels/preloaded-api';
import { serve } from '../shell/page-stage';
import { useDesktop } from '../support/desktop';
import { launchProduct, startProduct, useEmptyHostPage } from '../support/product';
import { openLoginWindow, signIn, submitLogin } from '../support/sign-in';
import { expectOnlyMainWindow, expectPlace, noticeOf, startSignedOut, windowsOf } from './stage';

/**
 * Declared for the types alone: the callbacks given to evaluate run inside the login page, where
 * this is a global.
 */
declare const preloadedApi: LoginPreloadedApi;

const desktop = useDesktop();
const emptyHost = useEmptyHostPage();

test("it takes the main window's place, only hides when closed, and gives its own place back", async () => {
  const { product, host } = await startSignedOut({ desktop });
  const main = await product.mainWindow();
  const login = await openLoginWindow(product);
  // Has to be asked after the login window is open, since the report has no entry for it before.
  const nativeId = (await windowsOf(product)).login?.nativeId ?? 0;
  const shown = { onScreen: true, focused: true };
  await expect.poll(() => desktop.window(nativeId)).toMatchObject({ ...shown, framed: true, bounds: main.bounds });
  await expect.poll(() => desktop.window(main.nativeId)).toMatchObject({ onScreen: false });

  // The key goes to the focused window, so the check for focus above must have passed first.
  await desktop.run('xdotool', 'key', 'alt+F4');
  await expect.poll(() => desktop.window(nativeId)).toMatchObject({ onScreen: false });
  // A second start hands over and exits. It brings back the hidden login window, while the main
  // window stays off the screen.
  expect(await launchProduct({ home: product.home }).exited).toBe(0);
  await expect.poll(() => desktop.window(nativeId)).toMatchObject(shown);
  expect(await desktop.window(main.nativeId)).toMatchObject({ onScreen: false });

  // Differs from the bounds at the start, so the main window can have these at the end only by
  // taking them from the login window.
  const bounds = { x: 40, y: 60, width: 900, height: 750 };
  await login.evaluate(({ x, y, width, height }) => {
    preloadedApi.windowManagement.setPosition({ args: { x, y } });
    preloadedApi.windowManagement.setSize({ args: { width, height } });
  }, bounds);
  // Typed through the desktop and not into a chosen field, so it works only if the login page has
  // the focus in its first field.
  await desktop.run('xdotool', 'type', 'user\tuser\n');
  await expectPlace(host, '/main/chat');
  await expect.poll(() => desktop.window(main.nativeId)).toMatchObject({ ...shown, bounds, states: [] });
});

test('its title bar is on the screen when the main window fills it, and the main window keeps its place', async () => {
  const { product, host } = await startSignedOut({ desktop });
  // The window starts at the top edge and is as high as the screen, which leaves no room above it
  // for a title bar.
  const bounds = { x: 100, y: 0, width: 1000, height: 1000 };
  await product.send('window:set-position', { args: bounds });
  await product.send('window:set-size', { args: bounds });
  const main = await product.mainWindow();
  await expect.poll(() => desktop.window(main.nativeId)).toMatchObject({ bounds });

  const login = await openLoginWindow(product);
  const nativeId = (await windowsOf(product)).login?.nativeId ?? 0;
  await expect.poll(() => desktop.window(nativeId)).toMatchObject({ onScreen: true, framed: true });
  const frame = await desktop.run('xprop', '-id', nativeId, '_NET_FRAME_EXTENTS');
  // The property lists left, right, top and bottom, so the third number is the height of the title
  // bar: 0, 0, 24, 0 gives 24. If it is absent, NaN makes the comparison below fail, where a 0
  // would let it pass.
  const [, , titleBarHeight = Number.NaN] = frame.match(/\d+/g)?.map(Number) ?? [];
  const { y, height } = (await desktop.window(nativeId)).bounds;
  expect(y).toBeGreaterThanOrEqual(titleBarHeight);
  expect(y + height).toBeLessThanOrEqual(1000);

  await submitLogin(login, 'user');
  await expectPlace(host, '/main/chat');
  await expect.poll(() => desktop.window(main.nativeId)).toMatchObject({ onScreen: true, bounds });
});

test('a maximized window stays maximized through a sign-in, and keeps the size to which it returns', async () => {
  const { product } = await startSignedOut({ desktop });
  // Read before maximizing, as these are the bounds to which the window must return at the end.
  const { nativeId, bounds } = await product.mainWindow();
  await product.inHost(({ windowManagement }) => windowManagement.maximize());
  const maximized = { onScreen: true, bounds: { width: 1600, height: 1000 } };
  await expect.poll(() => desktop.window(nativeId)).toMatchObject(maximized);

  await signIn(product);
  await expect.poll(() => desktop.window(nativeId)).toMatchObject(maximized);
  await product.inHost(({ windowManagement }) => windowManagement.unmaximize());
  await expect.poll(() => desktop.window(nativeId)).toMatchObject({ bounds });
});

test("the provider's page works its own window and nothing else", async () => {
  const { product, host } = await startSignedOut();
  const login = await openLoginWindow(product);
  expect(await login.evaluate(() => Object.keys(preloadedApi))).toEqual(['windowManagement', 'getWindowIdsByTitle']);

  const windowId = (await product.mainWindow()).id;
  // The id is that of the main window, which gives way while the login window is open. The answer
  // is true because it concerns the login window, whichever id is passed.
  expect(await login.evaluate((id) => preloadedApi.windowManagement.isVisible(id), windowId)).toBe(true);
  // Put off by a timer so that evaluate can return before its own page is destroyed. The main
  // window's id is passed, yet the login window is the one to go.
  await login.evaluate(
    (id) => void setTimeout(() => preloadedApi.windowManagement.destroy({ windowId: id })),
    windowId,
  );
  await expectOnlyMainWindow(product);
  await noticeOf(host).toContain('interrupted');
  await submitLogin(await openLoginWindow(product), 'user');
  await expectPlace(host, '/main/chat');
});

test('after a wrong password there is still a way back', async () => {
  const { product, host } = await startSignedOut();
  const login = await openLoginWindow(product);
  await submitLogin(login, 'user', 'wrong');
  await login.getByRole('alert').waitFor();
  await login.locator('nav').click();
  await host.locator('app-sign-in-screen').waitFor();
  await expectOnlyMainWindow(product);
});

test("a cancelled login leaves the command line's verifier for the first code", async () => {
  const product = await startProduct({ program: emptyHost, args: ['--code-verifier=given'] });
  // The block's last expression is its value, so the handle points at the live list, and each
  // jsonValue reads what has arrived by then.
  const heard = await (await product.hostPage()).evaluateHandle<unknown[]>(`{
    const heard = [];
    preloadedApi.ipcRenderer.on('notifications:app-notification', (_event, { payload }) => heard.push(payload.codeVerifier));
    heard;
  }`);
  const site = await serve(({ url }, response) => response.writeHead(302, { Location: `orvane:/${url}` }).end());
  // Each turn waits for its own answer before the next begins, which keeps the list in the order
  // of the queries.
  for (const [turn, query] of ['error=cancelled_in_login_window', 'code=1', 'code=2'].entries()) {
    await product.notify('authentication:on-authenticating', {
      isLogin: false,
      redirectUrl: `${site}/ststoken?${query}`,
    });
    await expect.poll(() => heard.jsonValue()).toHaveLength(turn + 1);
  }
  // The cancelled login gets no verifier and doesn't use it up, the first code takes it, and the
  // second finds none left.
  expect(await heard.jsonValue()).toEqual([undefined, 'given', undefined]);
});
