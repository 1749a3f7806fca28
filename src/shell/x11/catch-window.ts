import x11 from 'x11';
import type { XServer } from './x-server';

const { SubstructureNotify, PropertyChange } = x11.eventMask;

/**
 * The browser shows every window that it makes, even one that is to be minimized. But it creates the X window some
 * tens of milliseconds earlier, which is enough to make it invisible and to keep the window manager from noticing it.
 *
 * @param className The instance name in WM_CLASS by which the window is known.
 * @param open Has the browser make one window.
 * @returns What `open` gave, and the X window, unless it can't be found.
 */
export async function catchWindow<Result>(x: XServer, className: string, open: () => Promise<Result>) {
  const { client } = x;
  const candidates = new Set<number>();
  let found: (id: number | undefined) => void;
  const caught = new Promise<number | undefined>((resolve) => (found = resolve));

  const stop = x.listen(async ({ name, wid = 0, atom, overrideRedirect }) => {
    if (name === 'CreateNotify' && !overrideRedirect) {
      candidates.add(wid);
      client.ChangeWindowAttributes(wid, { eventMask: PropertyChange });
    } else if (name !== 'PropertyNotify' || atom !== x.atoms.WM_CLASS) {
      return;
    }
    const windowClass = await x.property(wid, 'WM_CLASS');
    if (!windowClass?.toString().startsWith(`${className}\0`) || !candidates.delete(wid)) return;
    client.ChangeWindowAttributes(wid, { overrideRedirect: 1, eventMask: 0 });
    client.MoveWindow(wid, -20_000, -20_000);
    found(wid);
  });
  client.ChangeWindowAttributes(x.root, { eventMask: SubstructureNotify });
  // Any reply proves that the server has taken note.
  await x.sizeOf(x.root);

  try {
    const result = await open();
    setTimeout(() => found(undefined), 5000).unref();
    return { result, id: await caught };
  } finally {
    stop();
    for (const window of [x.root, ...candidates]) client.ChangeWindowAttributes(window, { eventMask: 0 });
  }
}
