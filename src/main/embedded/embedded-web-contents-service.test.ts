import { EventEmitter } from 'node:events';
import { of, Subject } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { openExternal } from '../links/external-links';
import { getWindowInfos } from '../logging/window-registry';
import { page, session } from '../testing/fake-shell';
import { recordingLogger } from '../testing/recording-logger';
import { EmbeddedWebContentsService } from './embedded-web-contents-service';

vi.mock('#shell', () => import('../testing/fake-shell'));
vi.mock('../links/external-links', () => ({ openExternal: vi.fn(async () => {}) }));

function start() {
  vi.clearAllMocks();
  const window = { willAttachWebView$: new Subject(), didAttachWebView$: new Subject() };
  const notification$ = new Subject();
  const mainWindowService = { notification$, switchFromWindow: (pick: (_: unknown) => unknown) => pick(window) };
  const storage = { getObject: () => of(undefined), setObject: vi.fn(), removeItem() {} };
  const service = new EmbeddedWebContentsService(
    mainWindowService as never,
    storage as never,
    recordingLogger(),
    false,
  );
  service.initialize();
  onTestFinished(() => service.dispose());

  const guest = Object.assign(new EventEmitter(), {
    ...{ id: 5, pid: 50, url: 'https://host/' },
    onNewWindow: vi.fn(),
    closeGently: vi.fn(),
  });
  window.didAttachWebView$.next({ event: [{}, guest] });
  const register = (allowInsecureNavigation?: boolean) =>
    page.send('web-view:register-webview', { label: 'Portal', webContentsId: 5, allowInsecureNavigation });
  return { window, notification$, guest, register, storage };
}

test.each([
  ['https://host/a', true],
  ['data:text/html,', true],
  ['https://host/a/', false],
  ['https://host/A', false],
])('%s may attach, with web security: %s', (src, isAllowed) => {
  const { window } = start();
  page.send('web-view:allow-webview-url', 'https://host/a');
  const preventDefault = vi.fn();
  const attributes = { src, disableWebSecurity: true };
  window.willAttachWebView$.next({ event: [{ preventDefault }, { preferences: '' }, attributes] });
  expect(preventDefault).toHaveBeenCalledTimes(isAllowed ? 0 : 1);
  expect(attributes.disableWebSecurity).toBe(!isAllowed);
});

test.each([
  [undefined, ['https://a/']],
  [true, ['https://a/', 'http://b/']],
])('with allowInsecureNavigation %s, new windows open outside for %j', (isInsecure, opened) => {
  const { guest, register } = start();
  register(isInsecure);
  for (const url of ['https://a/', 'http://b/', 'HTTPS://c/', 'mailto:d']) guest.onNewWindow.mock.lastCall?.[0](url);
  expect(vi.mocked(openExternal).mock.calls.flat()).toEqual(opened);
});

test('a process is tracked from its registration until its web view leaves the document', () => {
  const { guest, register } = start();
  register();
  guest.emit('did-start-navigation', {}, 'https://host/#part', true);
  expect(getWindowInfos()).toMatchObject([{ pid: 50, name: 'Portal' }]);
  guest.emit('did-start-navigation', {}, 'https://host/next', false);
  expect(getWindowInfos()).toEqual([]);
});

test('a graceful close answers false after a minute of refusal, and true once the web view is gone', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { guest } = start();
  const close = () => page.invoke('web-view:close-webview-gracefully', 5);
  const answered = vi.fn();
  void close().then(answered);
  await vi.advanceTimersByTimeAsync(59_999);
  expect(answered).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(answered).toHaveBeenCalledWith(false);

  guest.closeGently.mockImplementation(() => guest.emit('destroyed'));
  expect([await close(), await close()]).toEqual([true, true]);
  expect(guest.closeGently).toHaveBeenCalledTimes(2);
});

test('each sign-in clears the partitions that were registered since the one before', () => {
  const { notification$ } = start();
  for (const name of ['persist:a', 'persist:b']) {
    page.send('web-view:register-cleanable-partition', name);
    notification$.next({ type: 'authentication:on-authenticating' });
  }
  expect(session.clearPartition.mock.calls).toEqual([['persist:a'], ['persist:b']]);
});

test('a partition whose clearing failed stays stored, and is cleared at the next sign-in', async () => {
  const { notification$, storage } = start();
  const signIn = () => notification$.next({ type: 'authentication:on-authenticating' });
  for (const name of ['persist:a', 'persist:b']) page.send('web-view:register-cleanable-partition', name);
  session.clearPartition.mockRejectedValueOnce(new Error('busy'));
  signIn();
  await vi.waitFor(() => expect(storage.setObject).toHaveBeenCalledTimes(3));
  expect(storage.setObject).toHaveBeenLastCalledWith(expect.any(String), ['persist:a']);
  signIn();
  expect(session.clearPartition.mock.calls.flat()).toEqual(['persist:a', 'persist:b', 'persist:a']);
});

test('a partition that registers while others are cleared does not push those out of the storage', async () => {
  const { notification$, storage } = start();
  let finish = () => {};
  session.clearPartition.mockReturnValueOnce(new Promise((resolve) => (finish = () => resolve(undefined))));
  page.send('web-view:register-cleanable-partition', 'persist:old');
  notification$.next({ type: 'authentication:on-authenticating' });
  page.send('web-view:register-cleanable-partition', 'persist:new');
  expect(storage.setObject.mock.lastCall?.[1].toSorted()).toEqual(['persist:new', 'persist:old']);
  finish();
  await vi.waitFor(() => expect(storage.setObject).toHaveBeenLastCalledWith(expect.any(String), ['persist:new']));
});
