import type { EditCommand } from './page';

export interface MenuItem {
  type?: 'separator';
  label?: string;
  /** Such as "CmdOrCtrl+Shift+Alt+D". It works also while the entry is hidden. */
  accelerator?: string;
  /** What the entry does in place of an action. Edit commands act where the focus is. */
  role?: EditCommand | 'close' | 'quit';
  submenu?: readonly MenuItem[];
  /** By default true. */
  enabled?: boolean;
  /** By default true. */
  visible?: boolean;
  action?: () => void;
}
