/*
 * Checks when the main window asks for attention and when it stops. The first test takes the
 * signed-in product and reads the state that the window really has on the desktop. The second has
 * an empty host page, sends the notifications itself, raises focus and blur by hand, and reads the
 * shell's own `flashing` report. Both run their cases one after another on a single product, so
 * each case starts from what the one before has left.
 */
import { expect, test } from 'vitest';
import { useDesktop } from '../support/desktop';
import { startProduct, useEmptyHostPage } from '../support/product';
import { startSignedIn } from '../support/signed-in';

const desktop = useDesktop();
const program = useEmptyHostPage();

test('the desktop is asked for attention until the call is taken elsewhere, the caller leaves, or the user comes', async () => {
  const { product, service } = await startSignedIn('user', { desktop });
  const { nativeId } = await product.mainWindow();
  const asksForAttention = async () => (await desktop.window(nativeId)).states.includes('DEMANDS_ATTENTION');
  await desktop.run('xdotool', 'windowminimize', nativeId);
  await expect.poll(() => product.mainWindow()).toMatchObject({ minimized: true, focused: false });

  // The case that activates the window must stay last: it leaves the window focused, while the
  // other causes need it to be in the background.
  for (const [cause, end] of [
    ['call', () => service.control('end-call', { how: 'answered-elsewhere' })],
    ['call', () => service.control('end-call', { how: 'caller-gone' })],
    ['message', () => desktop.run('xdotool', 'windowactivate', nativeId)],
  ] as const) {
    await service.control(cause);
    await expect.poll(asksForAttention).toBe(true);
    await end();
    await expect.poll(asksForAttention).toBe(false);
  }
});

test('attention lasts while any call or message is left, and focus or a reset forgets them all', async () => {
  const product = await startProduct({ program });
  const { id } = await product.mainWindow();
  // The helpers with a parameter return a function, so that the table below holds steps to run
  // later, not notifications already sent.
  const ring = (callID: string) => () => product.notify('voice:incoming-call-received', { call: { callID } });
  const queueCall = (id: string) => () => product.notify('contactCenterAgentCall:incoming-call-received', { id });
  const end = (callID: string) => () => product.notify('voice:call-ended', callID);
  const answer = (callID: string) => () => product.notify('voice:incoming-call-notification-answered', callID);
  const message = () => product.notify('chat:chat-message', {});
  const reset = () => product.notify('app:reset-notifications');
  const status = (name: string) => () => product.notify('authentication:on-state-change', name);
  const come = () => product.raise(`window.${id}`, 'focus');
  const leave = () => product.raise(`window.${id}`, 'blur');
  // A message that comes while the window has the focus leaves nothing behind, as the last story
  // shows, so the stories must start without it.
  await leave();

  // What is left passes from story to story: 'b' still rings after the first, and its answer ends
  // the second. The pairs such as `ring('e'), end('e')` look for leftovers: if the reset had kept
  // 'd', the window would still flash after 'e' has ended.
  for (const [story, steps, flashing] of [
    ['one of two calls ends', [ring('a'), ring('b'), end('a')], true],
    ['the other is answered', [answer('b')], false],
    ["a queue's call rings", [queueCall('q')], true],
    ["the queue's call ends", [end('q')], false],
    ['a message outlasts a call', [message, ring('c'), answer('c')], true],
    ['a reset', [ring('d'), reset], false],
    ['the reset left nothing', [ring('e'), end('e')], false],
    ['the focus left nothing', [message, ring('f'), come, leave, ring('g'), end('g')], false],
    ['a sign-in and a sign-out', [status('Authenticated'), status('Not Authenticated')], false],
    ['the session was ended', [status('Authentication Failed')], true],
    ['a message was read as it came', [come, message, leave, ring('h'), end('h')], false],
  ] as const) {
    for (const step of steps) {
      await step();
      // The answer comes after everything that the page has sent before.
      await product.inHost(({ ipcRenderer }) => ipcRenderer.invoke('desktop-state:get-focus-state'));
    }
    expect((await product.mainWindow()).flashing, story).toBe(flashing);
  }

  // Here closing only minimises the window. It keeps its taskbar button, so a message can still
  // flash it there.
  await product.send('settings:runInBackgroundChange', true);
  await product.send('window:close');
  await expect.poll(() => product.mainWindow()).toMatchObject({ minimized: true });
  await message();
  await expect.poll(() => product.mainWindow()).toMatchObject({ skipTaskbar: false, flashing: true, minimized: true });
});
