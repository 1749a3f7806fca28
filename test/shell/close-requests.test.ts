/*
 * Checks on a real X display that listening to a vanished window does not keep `CloseRequests`
 * from hearing the next one.
 */
import { test, vi } from 'vitest';
import { CloseRequests } from '../../src/shell/x11/close-requests';
import { XServer } from '../../src/shell/x11/x-server';
import { useDesktop } from '../support/desktop';

const desktop = useDesktop();

test('when the first window is gone before it can be listened to, the next one is heard', async () => {
  vi.stubEnv('DISPLAY', desktop.display);
  const browser = await XServer.connect();
  if (!browser) throw new Error('There is no display.');
  const { client, root, atoms } = browser;
  const [gone, open] = [client.AllocID(), client.AllocID()];
  for (const window of [gone, open]) client.CreateWindow(window, root, 0, 0, 1, 1);
  client.DestroyWindow(gone);
  // The X server handles the requests of a connection in order, so this answer means that `gone`
  // is already destroyed.
  await browser.sizeOf(open);

  const requests = new CloseRequests();
  requests.listen(gone, () => {});
  const asked = vi.fn();
  requests.listen(open, asked);

  const data = [atoms.WM_DELETE_WINDOW, 0, 0, 0, 0];
  const closing = { name: 'ClientMessage', wid: open, message_type: atoms.WM_STATE, format: 32, data };
  // Listening takes effect at an unknown moment and earlier events are lost, so the request is
  // repeated until heard.
  await vi.waitUntil(() => {
    client.SendEvent(open, 0, 0, closing);
    return asked.mock.calls.length > 0;
  });
});
