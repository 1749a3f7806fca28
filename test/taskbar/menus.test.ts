/*
 * Checks the context menu, the spelling corrections, the hidden accelerators and the global
 * shortcuts of a running product with real mouse and key input. The tests share one desktop and
 * one empty host page, and each starts a product of its own. Keys go through xdotool to the
 * desktop, clicks through the page. Menus, windows and focus change in other processes, so the
 * results are polled rather than read once, and a step that depends on focus first waits for it.
 */
import { expect, test } from 'vitest';
import { useDesktop } from '../support/desktop';
import { type RunningProduct, startProduct, useEmptyHostPage, type WindowReport } from '../support/product';
import { serviceOf } from '../support/service';
import { signIn } from '../support/sign-in';

const desktop = useDesktop();
const program = useEmptyHostPage();

/**
 * The keys go to whatever window has the focus, 50 ms apart, so the caller has to bring the right
 * window to the front first.
 */
const press = (...keys: string[]) => desktop.run('xdotool', 'key', '--delay', 50, ...keys);

/**
 * Returns only when the page itself has the focus. A window that isn't on screen yet can't be
 * activated reliably, and an activated window may still hold a page without focus, where keys
 * would be lost.
 */
async function activate(product: RunningProduct): Promise<void> {
  const { nativeId } = await product.mainWindow();
  await expect.poll(() => desktop.window(nativeId)).toMatchObject({ onScreen: true });
  await desktop.run('xdotool', 'windowactivate', '--sync', nativeId);
  const host = await product.hostPage();
  await expect.poll(() => host.evaluate(() => document.hasFocus())).toBe(true);
}

async function startWithField() {
  const product = await startProduct({ program, desktop });
  const host = await product.hostPage();
  await host.evaluate(() => {
    document.body.innerHTML = '<p><span>0151 234</span></p><input>';
  });
  await activate(product);
  // Reads the menu that is open at the moment of the call, so it can be handed to a poll as it is.
  const items = () => host.getByRole('menuitem').allTextContents();
  const choose = (name: string) => host.getByRole('menuitem', { name, exact: true }).click();
  return { product, host, field: host.locator('input'), text: host.locator('p span'), items, choose };
}

test('the context menu copies a selection and pastes it into a field, by mouse and by keyboard', async () => {
  const { host, field, text, items, choose } = await startWithField();
  await text.selectText();
  await text.click({ button: 'right' });
  // Label and accelerator are separate texts of one item and arrive joined. Text outside a field
  // can only be copied, hence the single entry.
  await expect.poll(items).toEqual(['CopyCtrl+C']);
  await choose('Copy');

  await field.click({ button: 'right' });
  await choose('Paste');
  await expect.poll(() => field.inputValue()).toBe('0151 234');

  await press('Menu');
  // Nothing is selected after the paste, so Cut is disabled. Waiting for it also proves that the
  // menu is open before the arrow keys are sent.
  await host.getByRole('menuitem', { name: 'Cut', disabled: true }).waitFor();
  await press('Up', 'Up', 'Return');
  await expect.poll(() => field.inputValue()).toBe('0151 2340151 234');

  // The field holds the number twice. Cutting it all and pasting two times gives 2 x 2 = 4 copies.
  await press('ctrl+a', 'ctrl+x', 'ctrl+v', 'ctrl+v');
  await expect.poll(() => field.inputValue()).toBe('0151 234'.repeat(4));
});

test('a misspelled word gets its corrections, and the menus follow the language', async () => {
  const { product, field, items, choose } = await startWithField();
  await product.set('spellchecker', { misspelledWord: 'helo', dictionarySuggestions: ['help', 'hello'] });
  await field.click({ button: 'right' });
  await expect.poll(async () => (await items()).slice(0, 3)).toEqual(['help', 'hello', 'UndoCtrl+Z']);
  await choose('hello');
  await expect.poll(() => product.get('spellchecker')).toMatchObject({ replacement: 'hello' });

  await product.set('spellchecker', { misspelledWord: '' });
  await product.send('settings:languageChange', 'de-DE');
  // The German application menu shows that the new language has arrived. A context menu opened
  // earlier could still be in English.
  await expect.poll(() => product.get('applicationMenu')).toMatchObject([{ visible: false }, { label: 'Bearbeiten' }]);
  await field.click({ button: 'right' });
  await expect.poll(items).toHaveLength(6);
  expect(await items()).toContain('EinfügenCtrl+V');
});

test('hidden accelerators open one WebRTC window at a time, and the developer tools', async () => {
  const { product } = await startWithField();
  const internals = async () =>
    (await product.get<WindowReport[]>('windows')).filter(({ url }) => url.includes('webrtc-internals'));
  // Returns the window's id, so that callers can tell a reused window from a new one. The main
  // window must have the focus before the accelerator is pressed, and both the product and the
  // desktop must report the new window as focused afterwards.
  const open = async () => {
    await activate(product);
    await expect.poll(() => product.mainWindow()).toMatchObject({ focused: true });
    await press('ctrl+shift+alt+y');
    await expect.poll(internals).toMatchObject([{ visible: true, focused: true, nativeId: expect.any(Number) }]);
    const [window] = (await internals()) as [WindowReport];
    await expect.poll(() => desktop.window(window.nativeId)).toMatchObject({ focused: true });
    return window.id;
  };

  await product.set('keyboardLayouts', ['de-DE', 'tlh']);
  const first = await open();
  await expect.poll(async () => (await product.page('webrtc-internals')).title()).toBe('WebRTC Internals');
  // Every window that opens chooses the session's dictionaries.
  await expect.poll(() => product.get('spellchecker')).toMatchObject({ chosen: ['de-DE', 'de'] });
  expect(await open()).toBe(first);
  // Closes the WebRTC window and not the main one, because `open` returns only when the desktop
  // has given that window the focus. The next window must then have a new id.
  await press('alt+F4');
  await expect.poll(internals).toEqual([]);
  expect(await open()).not.toBe(first);

  await activate(product);
  await press('ctrl+shift+alt+d');
  const { debuggingPort } = await product.ready();
  const targets = async () => (await fetch(`http://127.0.0.1:${debuggingPort}/json`)).text();
  await expect.poll(targets).toMatch(/"title": "DevTools/);
  expect(await product.quit()).toBe(0);
});

test('after sign-in the global shortcuts reach the page while its window is out of sight', async () => {
  const product = await startProduct({ desktop });
  await (await serviceOf(product.userData)).control('feature', { flag: 'core.hotkeys' });
  const host = await signIn(product);
  await expect.poll(() => product.get('shortcuts')).toHaveLength(2);
  await product.send('shortcuts:feature-enabled');
  // The listener has to be in place before the keys are pressed. It collects into a global, which
  // the poll at the end reads by name.
  await host.evaluate(`{
    window.pressed = [];
    preloadedApi.ipcRenderer.on('shortcuts:pressed', (_event, accelerator) => pressed.push(accelerator));
  }`);
  const { nativeId } = await product.mainWindow();
  await desktop.run('xdotool', 'windowminimize', nativeId);
  // With the window still focused, the page could get the keys as ordinary input, and the test
  // would prove nothing about global shortcuts.
  await expect.poll(() => desktop.window(nativeId)).toMatchObject({ onScreen: false, focused: false });

  await press('ctrl+shift+f', 'ctrl+f');
  await expect.poll(() => host.evaluate('pressed')).toEqual(['CommandOrControl+Shift+F', 'CommandOrControl+F']);
});
