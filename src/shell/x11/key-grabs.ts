/*
 * Grabs keyboard shortcuts on the root window and runs the action of the one that was pressed.
 * grab() turns an accelerator into a keycode and a modifier mask, and the single listener from the
 * constructor looks presses up by that pair. Both sides leave the lock keys out of the mask, so
 * one entry serves all lock states.
 */
import { ask, type XServer } from './x-server';

const modifierMasks: Record<string, number> = {
  shift: 1,
  ctrl: 4,
  control: 4,
  cmdorctrl: 4,
  commandorcontrol: 4,
  alt: 8,
  super: 64,
  cmd: 64,
  command: 64,
};
/** Caps Lock and Num Lock count as modifiers, so a shortcut is grabbed in each of their states. */
const lockStates = [0, 2, 16, 18];
const modifiersThatCount = 1 | 4 | 8 | 64;

function keysymOf(key: string): number | undefined {
  const functionKey = /^f(\d\d?)$/.exec(key)?.[1];
  // F5 gives 0xffbd + 5 = 0xffc2.
  if (functionKey) return 0xffbd + Number(functionKey);
  return key.length === 1 ? key.charCodeAt(0) : { space: 0x20, enter: 0xff0d, escape: 0xff1b }[key];
}

/** Shortcuts that reach us whichever program has the focus. */
export class KeyGrabs {
  private grabs: { keycode: number; modifiers: number; action: () => void }[] = [];

  constructor(private readonly x: XServer) {
    x.listen(({ name, keycode, buttons = 0 }) => {
      if (name !== 'KeyPress') return;
      // Ctrl with Caps Lock and Num Lock arrives as 4 + 2 + 16 = 22, and 22 & 77 leaves 4, the
      // mask that was stored.
      const modifiers = buttons & modifiersThatCount;
      this.grabs.find((grab) => grab.keycode === keycode && grab.modifiers === modifiers)?.action();
    });
  }

  /** False when the keyboard has no such key, or somebody holds the combination. */
  async grab(accelerator: string, action: () => void): Promise<boolean> {
    const { client, root, display } = this.x;
    // For ctrl+shift+k the last part, k, is the key, and the rest combine to 4 | 1 = 5.
    const parts = accelerator.toLowerCase().split('+');
    const keysym = keysymOf(parts.pop() ?? '');
    if (!keysym || !parts.every((part) => part in modifierMasks)) return false;
    const modifiers = parts.reduce((mask, part) => mask | (modifierMasks[part] ?? 0), 0);

    const { min_keycode: first, max_keycode: last } = display;
    const keys = await ask<number[][]>((reply) => client.GetKeyboardMapping(first, last - first + 1, reply));
    // A key that isn't found gives first - 1, which the next check catches as below first.
    const keycode = first + (keys?.findIndex((keysyms) => keysyms.includes(keysym)) ?? -1);
    if (keycode < first || this.grabs.some((grab) => grab.keycode === keycode && grab.modifiers === modifiers)) {
      return false;
    }

    const grab = { keycode, modifiers, action };
    // Listed before the server answers, so that a second call for the same combination is turned
    // down meanwhile.
    this.grabs.push(grab);
    const refusals = await Promise.all(
      lockStates.map(
        (locks) => new Promise((reply) => client.GrabKey(root, 0, modifiers | locks, keycode, 1, 1, reply)),
      ),
    );
    // One refused lock state gives up all four, or the shortcut would work only in some of them.
    if (refusals.some(Boolean)) this.release((other) => other === grab);
    // Also false when release() dropped the entry during the wait.
    return this.grabs.includes(grab);
  }

  release(which: (grab: object) => boolean = () => true): void {
    for (const { keycode, modifiers } of this.grabs.filter(which)) {
      for (const locks of lockStates) this.x.client.UngrabKey(this.x.root, keycode, modifiers | locks);
    }
    this.grabs = this.grabs.filter((grab) => !which(grab));
  }
}
