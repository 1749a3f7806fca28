import { ask, type XServer } from './x-server';

const viewable = 2;
const lockers = /screensaver|screenlocker|i3lock/i;

/** The lowest window with which a locker covers the screen at this moment. */
export async function findScreenLock(x: XServer): Promise<number | undefined> {
  const { client, root } = x;
  const tree = await ask<{ children: number[] }>((reply) => client.QueryTree(root, reply));
  // From the lowest up. A managed window lies in its frame, which has no class.
  const shown = (tree?.children ?? []).map(async (window) => {
    const [windowClass, attributes] = await Promise.all([
      x.property(window, 'WM_CLASS'),
      ask<{ mapState: number }>((reply) => client.GetWindowAttributes(window, reply)),
    ]);
    return lockers.test(String(windowClass)) && attributes?.mapState === viewable;
  });
  return tree?.children[(await Promise.all(shown)).indexOf(true)];
}
