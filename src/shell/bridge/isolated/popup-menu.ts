/*
 * Draws a menu in a shadow root on top of the page and runs it by mouse and keyboard until it
 * closes. The constructor notes the page's focus and builds the rows, then `open` shows and places
 * them. From there the owner must pass the window's events to `take`, which keeps them from the
 * page and leads to `press` or `close`. Closing restores the focus and calls `closed` once, with
 * an index if an entry was chosen.
 */
import type { MenuEntry } from '../../common/wire';
import { popupMenuStyle } from './popup-menu-style';

function element(tag: string, attributes: Record<string, string>, ...children: (Node | string)[]): HTMLElement {
  const made = document.createElement(tag);
  for (const [name, value] of Object.entries(attributes)) made.setAttribute(name, value);
  made.append(...children);
  return made;
}

function draw(entry: MenuEntry): HTMLElement {
  if (entry === 'separator') return element('div', { role: 'separator' });
  const attributes = {
    role: 'menuitem',
    tabindex: '-1',
    'aria-disabled': String(!entry.enabled),
    'aria-keyshortcuts': entry.keys.replace('Ctrl', 'Control'),
  };
  // Screen readers get the keys from `aria-keyshortcuts`, which spells `Ctrl+C` as `Control+C`, so
  // the visible copy is hidden from them.
  return element('div', attributes, entry.label, element('kbd', { 'aria-hidden': 'true' }, entry.keys));
}

/** @returns What puts focus and selection back, so that an edit command finds them as the user left them. */
function rememberFocus(): () => void {
  let focused = document.activeElement;
  // The document names only the host of a shadow tree, so the search goes on inside.
  while (focused?.shadowRoot?.activeElement) focused = focused.shadowRoot.activeElement;
  const selection = getSelection();
  const keepsOwnSelection = focused?.matches('input, textarea');
  const range = !keepsOwnSelection && selection?.rangeCount ? selection.getRangeAt(0).cloneRange() : undefined;
  return () => {
    if (focused instanceof HTMLElement) focused.focus({ preventScroll: true });
    if (!range) return;
    selection?.removeAllRanges();
    selection?.addRange(range);
  };
}

/** A menu drawn over the page. Its style is a constructed sheet, which no content-security policy forbids. */
export class PopupMenu {
  private readonly host = document.createElement('div');
  private readonly root = this.host.attachShadow({ mode: 'open' });
  /**
   * One row for each entry, separators included, so that a row's index is its entry's.
   */
  private readonly rows: HTMLElement[];
  private readonly choices: HTMLElement[];
  private readonly menu: HTMLElement;
  private readonly restoreFocus = rememberFocus();
  private readonly closing = new AbortController();

  constructor(
    entries: MenuEntry[],
    private readonly closed: (chosenIndex?: number) => void,
  ) {
    this.rows = entries.map(draw);
    // A separator has no `aria-disabled` and drops out here along with the disabled entries.
    this.choices = this.rows.filter((row) => row.ariaDisabled === 'false');
    this.menu = element('div', { role: 'menu', popover: 'manual', tabindex: '-1' }, ...this.rows);
    const sheet = new CSSStyleSheet();
    sheet.replaceSync(popupMenuStyle);
    this.root.adoptedStyleSheets = [sheet];
    this.root.append(this.menu);
  }

  open({ x, y }: { x: number; y: number }): void {
    // Everything outside a modal dialog is inert.
    ([...document.querySelectorAll('dialog:modal')].at(-1) ?? document.documentElement).append(this.host);
    this.menu.showPopover();
    // Its size is known only once it is shown. In a window of 800 by 600, a menu of 200 by 150
    // asked for at 700, 500 moves left to 600 and opens upwards, at 350.
    const { width, height } = this.menu.getBoundingClientRect();
    this.menu.style.left = `${Math.max(0, Math.min(x, innerWidth - width))}px`;
    this.menu.style.top = `${y + height <= innerHeight ? y : Math.max(0, y - height)}px`;
    this.menu.focus({ preventScroll: true });

    const options = { signal: this.closing.signal, passive: true };
    addEventListener('resize', () => this.close(), options);
    addEventListener('wheel', (event) => event.composedPath().includes(this.menu) || this.close(), options);
  }

  close(chosen?: HTMLElement): void {
    if (this.closing.signal.aborted) return;
    this.closing.abort();
    // Comes before the host is removed and the owner is told: until then `take` still keeps the
    // resulting focus events from the page, and the owner finds the selection restored.
    this.restoreFocus();
    this.host.remove();
    this.closed(chosen && this.rows.indexOf(chosen));
  }

  /** Handles an event in the page's place. Only the user's count: an entry may paste the clipboard into the page. */
  take(event: Event): void {
    if (!event.isTrusted) return;
    const path = event.composedPath();
    const isOutside = !path.includes(this.menu);
    // If the page has removed the host, or the window lost focus, the menu closes and the page
    // hears the event.
    if (!this.host.isConnected || (event.type === 'blur' && event.target === window)) {
      this.close();
      return;
    }
    event.stopImmediatePropagation();
    // A canceled `pointerdown` would bring no `mousedown`, which closes the menu when it falls
    // outside.
    if (event.type !== 'pointerdown') event.preventDefault();

    const choice = this.choices.find((row) => path.includes(row));
    if (event.type === 'keydown') this.press(event as KeyboardEvent);
    else if (event.type === 'mousemove') (choice ?? this.menu).focus({ preventScroll: true });
    else if (event.type === 'mousedown' && isOutside) this.close();
    else if (event.type === 'click' && choice) this.close(choice);
  }

  private press({ key }: KeyboardEvent): void {
    // This is -1 while the menu itself has focus. Arrow down then goes to the first choice, arrow
    // up to the last, and Enter closes without a choice.
    const at = this.choices.indexOf(this.root.activeElement as HTMLElement);
    // Starts after the focused choice and ends with it: from the second of three, the order is
    // third, first, second. So arrow down wraps around, and a repeated letter moves on to the next
    // match.
    const following = [...this.choices.slice(at + 1), ...this.choices.slice(0, at + 1)];
    if (key === 'Escape' || key === 'Tab') this.close();
    else if (key === 'Enter' || key === ' ') this.close(this.choices[at]);
    else if (key === 'ArrowDown') following[0]?.focus();
    else if (key === 'ArrowUp') this.choices.at(Math.max(at, 0) - 1)?.focus();
    else if (key === 'Home') this.choices[0]?.focus();
    else if (key === 'End') this.choices.at(-1)?.focus();
    else if (key.length === 1)
      following.find((row) => row.textContent?.toLowerCase().startsWith(key.toLowerCase()))?.focus();
  }
}
