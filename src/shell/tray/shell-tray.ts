/*
 * Keeps the state of one tray icon in a single object, which a notifier reads anew whenever the
 * panel asks. Each setter changes that object first and then tells the notifier, if there is one
 * yet, so what was set while the icon was still being drawn is there once the panel asks. Tests
 * reach the same state, and cause the same clicks, without a panel.
 */
import type { Tray } from '../api/desktop';
import type { MenuItem } from '../api/menu';
import type { ControlExtension } from '../browser/control-extension';
import { Emitter } from '../emitter';
import { shownItems } from '../menu/menus';
import type { TestChannel } from '../test-channel';
import { drawIcon } from '../x11/window-icon';
import type { StatusNotifier, TrayContents } from './status-notifier';

/** Panels scale the nearest. */
const sizes = [22, 32, 64];

export interface TraySurroundings {
  control: ControlExtension;
  tests: TestChannel;
  name: string;
  onShown(isShown: boolean): void;
}

/** Without a panel a test reads it as "tray", and raises "click", or "menu" with the label of an entry. */
export class ShellTray extends Emitter<{ click: [] }> implements Tray {
  /**
   * Shared by reference with the notifier: replace its fields, not the object.
   */
  private readonly contents: TrayContents;
  private readonly conceal: () => void;
  private notifier?: StatusNotifier;
  private isDestroyed = false;

  constructor(
    image: string,
    private readonly surroundings: TraySurroundings,
  ) {
    super();
    const { tests, name } = surroundings;
    // The arrow function keeps `this`, as the notifier hands `click` on detached from its object.
    this.contents = { name, icons: [], tooltip: '', menu: [], click: () => this.raise('click') };
    this.conceal = tests.expose('tray', {
      get: () => ({ image, tooltip: this.contents.tooltip, menu: this.contents.menu }),
      raise: (event: 'click' | 'menu', label: string) => (event === 'menu' ? this.choose(label) : this.raise(event)),
    });
    this.show(image).catch((error) => console.error(`The tray icon can't be shown: ${error}`));
  }

  setTooltip(text: string): void {
    this.contents.tooltip = text;
    this.notifier?.tooltipChanged();
  }

  setMenu(items: readonly MenuItem[]): void {
    this.contents.menu = shownItems(items);
    this.notifier?.menuChanged();
  }

  destroy(): void {
    this.isDestroyed = true;
    this.conceal();
    this.notifier?.close();
  }

  private async show(image: string): Promise<void> {
    const { control, onShown } = this.surroundings;
    this.contents.icons = await drawIcon(control, sizes, image);
    // Both awaits leave time for `destroy()`, which finds no notifier to close then. Without the
    // second check, an icon would appear after its tray has gone.
    if (this.isDestroyed) return;
    const { StatusNotifier } = await import('./status-notifier');
    if (!this.isDestroyed) this.notifier = new StatusNotifier(this.contents, onShown);
  }

  private choose(label: string): void {
    const item = this.contents.menu.find((item) => item.label === label);
    // An entry that doesn't mention `enabled` can be chosen; only an explicit false forbids it.
    if (!item || item.enabled === false) throw new Error(`"${label}" can't be chosen`);
    item.action?.();
  }
}
