import { keystroke } from '../../common/keystroke';
import { afterPage } from './after-page';
import type { MainProcess } from './main-process';

const editingKeys = /^Ctrl\+([AC]|(Shift\+)?([VXYZ]|Arrow\w+|Home|End|Enter|Insert|Backspace| ))$|^Ctrl\+Delete$/;
const browserKeys =
  /^Ctrl\+(?!Alt\+)|^Alt\+(Shift\+)?([A-Z]|ArrowLeft|ArrowRight|Home)$|^(Shift\+)?F\d+$|^Shift\+Escape$|^Browser/;

/** Letters and digits go by the key's place in the layout, so that shortcuts also work while typing Cyrillic. */
function keyName({ key, keyCode }: KeyboardEvent): string {
  const character = String.fromCharCode(keyCode);
  return /[A-Z0-9]/.test(character) ? character : key;
}

function isBrowserKey(pressed: string, target: EventTarget | undefined): boolean {
  // These format rich text; anywhere else Ctrl+U shows the page's source.
  if (/^Ctrl\+[BIU]$/.test(pressed)) return !(target instanceof HTMLElement && target.isContentEditable);
  const opensContextMenu = pressed === 'Shift+F10';
  return browserKeys.test(pressed) && !editingKeys.test(pressed) && !opensContextMenu;
}

/** Keys that the page leaves alone go to the window's menu, and never to the browser: no tabs, printing or reload. */
export function handleKeys(main: MainProcess): void {
  afterPage('keydown', (event) => {
    if (event.defaultPrevented) return;
    const pressed = keystroke(event, keyName(event));
    if (isBrowserKey(pressed, event.composedPath()[0])) event.preventDefault();
    const isTyping = event.key.length === 1 && !event.ctrlKey && !event.altKey && !event.metaKey;
    if (!isTyping && !event.repeat) main.post({ type: 'keystroke', keystroke: pressed });
  });

  const backAndForward = [3, 4];
  addEventListener('mouseup', (event) => backAndForward.includes(event.button) && event.preventDefault(), true);
}
