import type { PlatformName } from '../api/application';
import type { MenuItem } from '../api/menu';
import { applicationMenu, itemForKeystroke, menuEntry, shownItems } from '../menu/menus';
import type { PageLink } from './page-link';

/** The menus of one window: that whose accelerators work in it, and the context menu that is open over it. */
export class PageMenus {
  /** In place of the application's, but on macOS, where that one works in every window. */
  own?: readonly MenuItem[];
  /** The page or guest in which the user asked for a context menu last, and which draws it. */
  askedBy: PageLink;
  private poppedUp: MenuItem[] = [];

  constructor(
    link: PageLink,
    private readonly platform: PlatformName,
    private readonly playRole: (role: NonNullable<MenuItem['role']>) => void,
  ) {
    this.askedBy = link;
  }

  pressed(keystroke: string): void {
    const { own, platform } = this;
    const items = own && platform !== 'darwin' ? own : [...(own ?? []), ...applicationMenu()];
    this.perform(itemForKeystroke(items, keystroke, platform));
  }

  popUp(items: readonly MenuItem[]): void {
    this.poppedUp = shownItems(items);
    const entries = this.poppedUp.map((item) => menuEntry(item, this.platform));
    if (entries.length > 0) void this.askedBy.tell({ type: 'popup-menu', entries });
  }

  chosen(index: number): void {
    const item = this.poppedUp[index];
    this.poppedUp = [];
    this.perform(item);
  }

  private perform(item: MenuItem | undefined): void {
    if (item?.role) this.playRole(item.role);
    else item?.action?.();
  }
}
