/*
 * Turns a menu item's accelerator into the same text form as a pressed keystroke, so that the two
 * can be compared.
 */
import type { PlatformName } from '../api/application';
import { keystroke } from '../common/keystroke';

/**
 * Matched with exact case, unlike the modifiers. "Plus" is needed because "+" separates the parts.
 */
const keyNames: Record<string, string> = {
  Up: 'ArrowUp',
  Down: 'ArrowDown',
  Left: 'ArrowLeft',
  Right: 'ArrowRight',
  Esc: 'Escape',
  Return: 'Enter',
  Space: ' ',
  Plus: '+',
};

/** The keystroke that an accelerator such as "CmdOrCtrl+Shift+Alt+D" stands for. */
export function keystrokeOf(accelerator: string, platform: PlatformName): string {
  const parts = accelerator.split('+');
  const key = parts.pop() ?? '';
  const has = (names: RegExp) => parts.some((part) => names.test(part));
  const primary = has(/^(CmdOrCtrl|CommandOrControl)$/i);
  const modifiers = {
    ctrlKey: has(/^(Ctrl|Control)$/i) || (primary && platform !== 'darwin'),
    altKey: has(/^(Alt|Option)$/i),
    shiftKey: has(/^Shift$/i),
    metaKey: has(/^(Cmd|Command|Super|Meta)$/i) || (primary && platform === 'darwin'),
  };
  // "CmdOrCtrl+d" gives Meta with "D" on darwin and Ctrl with "D" elsewhere; a longer name such as
  // "F5" passes unchanged.
  return keystroke(modifiers, keyNames[key] ?? (key.length === 1 ? key.toUpperCase() : key));
}
