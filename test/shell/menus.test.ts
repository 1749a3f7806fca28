/*
 * Works menus that are set up in the main process by mouse and keys, and reads the outcome from
 * the page or from the heard list. Functions given to main and inPage run outside the test, so
 * they take values as arguments and report through heard or their result. The context menu is
 * reached with page locators, whereas accelerators are pressed with xdotool, whose keys go through
 * the X server to the focused window.
 */
import { expect, test } from 'vitest';
import { useDesktop } from '../support/desktop';
import { html, serve, usePageStage } from './page-stage';

const start = usePageStage();
const desktop = useDesktop();

async function startWithEditMenu() {
  const stage = await start({ desktop });
  await stage.main(({ page, window, heard }) => {
    page.on('context-menu', (_event, request) => {
      heard.push(['request', request]);
      window.popupMenu([
        { label: 'Undo', accelerator: 'CmdOrCtrl+Z', role: 'undo', enabled: request.editFlags.canUndo },
        { type: 'separator' },
        { label: 'Cut', accelerator: 'CmdOrCtrl+X', action: () => page.edit('cut') },
        { label: 'Hidden', visible: false },
        { label: 'Paste', accelerator: 'CmdOrCtrl+V', role: 'paste' },
      ]);
    });
  });
  return { ...stage, page: await stage.application.page('app/index') };
}

test('a context menu works by mouse and keyboard, and its commands find the selection as it was', async () => {
  const { page, heard, inPage } = await startWithEditMenu();
  const story = page.getByLabel('Story');
  const name = page.getByLabel('Name');

  await story.selectText();
  // Comparing arrays, toMatchObject also checks their length, so a focusout note beside the
  // request would fail the check below: the field must keep the focus while the menu opens.
  await inPage(() => addEventListener('focusout', () => api.send('note', 'focusout'), { once: true }));
  await story.click({ button: 'right', position: { x: 10, y: 8 } });
  await expect
    .poll(() => page.getByRole('menuitem').allTextContents())
    .toEqual(['UndoCtrl+Z', 'CutCtrl+X', 'PasteCtrl+V']);
  await page.getByRole('menuitem', { name: 'Cut', exact: true }).click();
  await expect.poll(() => story.textContent()).toBe('');
  expect(await heard()).toMatchObject([
    ['request', { selectionText: 'once upon', isEditable: true, editFlags: { canCut: true, canUndo: false } }],
  ]);

  await name.selectText();
  // Escape must leave the selection alone, since the second round pastes over it. ArrowUp with no
  // entry chosen goes to the last one, Paste, which puts in the text cut from the story.
  for (const keys of [['Escape'], ['ArrowUp', 'Enter']]) {
    await page.keyboard.press('ContextMenu');
    await page.getByRole('menu').waitFor();
    for (const key of keys) await page.keyboard.press(key);
    await page.getByRole('menu').waitFor({ state: 'detached' });
  }
  await expect.poll(() => name.inputValue()).toBe('once upon');
});

test('a context menu is drawn under a strict policy, inside the window, and the page can not choose from it', async () => {
  const site = await serve((_request, response) => {
    response.writeHead(200, {
      ...html,
      'Content-Security-Policy': "default-src 'none'; require-trusted-types-for 'script'",
    });
    response.end('<p>Strict</p>');
  });
  const { page, main } = await startWithEditMenu();
  await main(({ page }, site) => page.load(site), site);
  const { width, height } = await page.evaluate(() => ({ width: innerWidth, height: innerHeight }));

  // Here 200 pixels of width don't fit to the right of the pointer. In a page 1000 wide the menu
  // moves to x 800, and it grows upwards, so that its bottom is where the click was.
  await page.mouse.click(width - 5, height - 5, { button: 'right' });
  const menu = page.getByRole('menu');
  const box = await menu.boundingBox();
  expect(box).toMatchObject({ width: 200, x: width - 200 });
  expect(Number(box?.y) + Number(box?.height)).toBe(height - 5);

  // An event dispatched by script has isTrusted false. The entry must ignore it, so the menu stays
  // open until a real click beside it.
  await page.getByRole('menuitem', { name: 'Paste' }).dispatchEvent('click');
  expect(await menu.isVisible()).toBe(true);
  await page.mouse.click(5, 5);
  await menu.waitFor({ state: 'detached' });
});

test("accelerators work, also those of hidden entries, and the browser's keys do nothing", async () => {
  const { application, main, heard } = await start({ desktop });
  await main(({ desktop, heard }) => {
    const entry = (accelerator: string, enabled = true) => ({
      accelerator,
      enabled,
      action: () => heard.push([accelerator]),
    });
    desktop.setApplicationMenu([
      { label: 'Edit', submenu: [{ role: 'paste', accelerator: 'CmdOrCtrl+V' }] },
      { label: 'Tools', visible: false, submenu: [entry('CmdOrCtrl+Shift+Alt+D'), entry('F2', false), entry('F4')] },
    ]);
  });
  const page = await application.page('app/index');
  await page.getByLabel('Name').click();
  await expect.poll(() => page.evaluate(() => document.hasFocus())).toBe(true);
  const press = (...keys: string[]) => desktop.run('xdotool', 'key', '--delay', 50, ...keys);

  // Closing, reloading or leaving the page would spoil the editing that follows, and zooming would
  // move devicePixelRatio from 1. F2 does have an entry, but a disabled one.
  await press('ctrl+t', 'ctrl+w', 'ctrl+r', 'F5', 'F12', 'ctrl+p', 'ctrl+u', 'ctrl+plus', 'alt+Left', 'F2');
  // The paste must happen once: hello becomes hellohello, and would stand there three times if the
  // menu entry and the field both acted on ctrl+v.
  await press('ctrl+a', 'ctrl+c', 'End', 'ctrl+v', 'ctrl+shift+alt+d');
  await expect.poll(heard).toEqual([['CmdOrCtrl+Shift+Alt+D']]);
  expect(await page.getByLabel('Name').inputValue()).toBe('hellohello');
  expect(await page.evaluate(() => devicePixelRatio)).toBe(1);

  // A window's own menu takes the place of the application's, so F4 goes unheard now and F8 adds
  // one record.
  await main(({ window, heard }) => window.setMenu([{ accelerator: 'F8', action: () => heard.push(['own']) }]));
  await press('F4', 'F8');
  await expect.poll(heard).toEqual([['CmdOrCtrl+Shift+Alt+D'], ['own']]);
});

test('the developer tools open and stay', async () => {
  const { application, main } = await start({ desktop });
  // The listener is set before the tools open, so the event can't be missed.
  await main(({ page }) => new Promise((resolve) => page.once('devtools-opened', resolve).openTools()));
  const { debuggingPort } = await application.ready();
  const targets = async () => (await fetch(`http://127.0.0.1:${debuggingPort}/json`)).text();
  await expect.poll(targets).toMatch(/"title": "DevTools/);
});
