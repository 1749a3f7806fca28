import type { PlatformName } from '../api/application';
import type { MenuItem, SystemRole } from '../api/menu';
import type { MenuEntry } from '../common/wire';
import type { TestChannel } from '../test-channel';
import { keystrokeOf } from './accelerator';

let applicationItems: readonly MenuItem[] = [];

export const applicationMenu = () => applicationItems;

/** No menu bar is drawn; its accelerators work. */
export function setApplicationMenu(items: readonly MenuItem[]): void {
  applicationItems = items;
}

export function exposeApplicationMenu(tests: TestChannel): void {
  tests.expose('applicationMenu', { get: applicationMenu });
}

/** The browser does these by itself wherever text is edited. */
const builtIn: Partial<Record<NonNullable<MenuItem['role']>, string[]>> = {
  undo: ['Ctrl+Z'],
  redo: ['Ctrl+Shift+Z', 'Ctrl+Y'],
  cut: ['Ctrl+X'],
  copy: ['Ctrl+C'],
  paste: ['Ctrl+V'],
  selectAll: ['Ctrl+A'],
};

const systemRoles: readonly string[] = ['hide', 'hideOthers', 'unhide', 'windowList'] satisfies SystemRole[];

export const isSystemRole = (role: string): role is SystemRole => systemRoles.includes(role);

/** The enabled entry, hidden or not, that a keystroke chooses. */
export function itemForKeystroke(
  items: readonly MenuItem[],
  keystroke: string,
  platform: PlatformName,
): MenuItem | undefined {
  for (const item of items) {
    if (item.enabled === false || (item.role && builtIn[item.role]?.includes(keystroke))) continue;
    if (item.accelerator && keystrokeOf(item.accelerator, platform) === keystroke) return item;
    const inner = item.submenu && itemForKeystroke(item.submenu, keystroke, platform);
    if (inner) return inner;
  }
  return undefined;
}

/** What a context menu shows. It has one level: the entries of a submenu stand in its place. */
export function shownItems(items: readonly MenuItem[]): MenuItem[] {
  return items
    .filter(({ visible }) => visible !== false)
    .flatMap((item) => (item.submenu ? shownItems(item.submenu) : item));
}

export function menuEntry(
  { type, label = '', accelerator, enabled = true }: MenuItem,
  platform: PlatformName,
): MenuEntry {
  return type ?? { label, enabled, keys: accelerator ? keystrokeOf(accelerator, platform) : '' };
}
