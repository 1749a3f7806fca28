/*
 * Keeps a tray's image, tooltip and menu in memory, where each setter replaces the earlier value.
 * A test's `get` reads the fields when it is called, so it sees the latest values, while its
 * `raise` reaches the application's listeners or the action of a menu entry.
 */
import type { Tray } from '../api/desktop';
import type { MenuItem } from '../api/menu';
import { Emitter } from '../emitter';
import type { TestChannel } from '../test-channel';

/**
 * Goes depth first, with an entry before its own submenu, so `choose` takes the uppermost of
 * several entries with the same label.
 */
const withSubmenus = (items: readonly MenuItem[]): MenuItem[] =>
  items.flatMap((item) => [item, ...withSubmenus(item.submenu ?? [])]);

/** A test reads it as "tray", and raises "click", or "menu" with the label of an entry. */
export class RecordedTray extends Emitter<{ click: [] }> implements Tray {
  readonly destroy: () => void;
  private tooltip = '';
  private menu: readonly MenuItem[] = [];

  constructor(
    private image: string,
    tests: TestChannel,
  ) {
    super();
    this.destroy = tests.expose('tray', {
      get: () => ({ image: this.image, tooltip: this.tooltip, menu: this.menu }),
      raise: (event: 'click' | 'menu', label: string) => (event === 'menu' ? this.choose(label) : this.raise(event)),
    });
  }

  setImage(image: string): void {
    this.image = image;
  }

  setTooltip(text: string): void {
    this.tooltip = text;
  }

  setMenu(items: readonly MenuItem[]): void {
    this.menu = items;
  }

  private choose(label: string): void {
    const item = withSubmenus(this.menu).find((item) => item.label === label);
    if (!item || item.enabled === false || item.visible === false) throw new Error(`"${label}" can't be chosen`);
    item.action?.();
  }
}
