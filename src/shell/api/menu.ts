import type { EditCommand } from './page';

/** What macOS does by itself. Elsewhere such an entry is only recorded. */
export type SystemRole = 'hide' | 'hideOthers' | 'unhide' | 'windowList';

export interface MenuItem {
  type?: 'separator';
  label?: string;
  /** Such as "CmdOrCtrl+Shift+Alt+D". It works also while the entry is hidden. */
  accelerator?: string;
  /** What the entry does in place of an action. Edit commands act where the focus is. */
  role?: EditCommand | 'close' | 'quit' | SystemRole;
  submenu?: readonly MenuItem[];
  /** By default true. */
  enabled?: boolean;
  /** By default true. */
  visible?: boolean;
  action?: () => void;
}
