import { setTimeout as delay } from 'node:timers/promises';
import type { CaptureOptions, CaptureSource } from '../api/desktop';
import type { Displays } from '../desktop/displays';
import { type AtomName, XServer } from '../x11/x-server';
import { thumbnailOf } from './thumbnail';

/** A program needs a moment to paint what other windows have covered. */
const repaintMs = 120;

const leftOut: AtomName[] = [
  '_NET_WM_WINDOW_TYPE_DESKTOP',
  '_NET_WM_WINDOW_TYPE_DOCK',
  '_NET_WM_STATE_HIDDEN',
  '_NET_WM_STATE_SKIP_TASKBAR',
];

/** The programs' windows that are on the screen. */
export async function shareableWindows(x: XServer): Promise<{ window: number; name: string }[]> {
  const described = ((await x.list(x.root, '_NET_CLIENT_LIST')) ?? []).map(async (window) => {
    const [types = [], states = [], title, plainTitle] = await Promise.all([
      x.list(window, '_NET_WM_WINDOW_TYPE'),
      x.list(window, '_NET_WM_STATE'),
      x.property(window, '_NET_WM_NAME'),
      x.property(window, 'WM_NAME'),
    ]);
    const name = title?.toString() || plainTitle?.toString('latin1');
    return name && !leftOut.some((atom) => [...types, ...states].includes(x.atoms[atom])) ? [{ window, name }] : [];
  });
  return (await Promise.all(described)).flat();
}

export async function listCaptureSources(
  displays: Displays,
  { types, thumbnailSize: room = { width: 150, height: 150 } }: CaptureOptions,
): Promise<CaptureSource[]> {
  // A connection of its own: pictures are large, and closing it undoes the redirection below.
  const x = await XServer.connect();
  if (!x) return [];
  const withPictures = room.width > 0 && room.height > 0;
  try {
    const screens = (types.includes('screen') ? displays.all : []).map(async (display, index) => ({
      id: `screen:${display.id}`,
      name: `Screen ${index + 1}`,
      thumbnail: withPictures ? await thumbnailOf(x, x.root, displays.areaOf(display), room) : '',
    }));
    const listed = types.includes('window') ? await shareableWindows(x) : [];
    if (withPictures && listed.length > 0) {
      const composite = await x.composite();
      for (const { window } of listed) composite?.RedirectWindow(window, 0);
      await delay(repaintMs);
    }
    const windows = listed.map(async ({ window, name }) => {
      const size = withPictures && (await x.sizeOf(window));
      const part = size && { x: 0, y: 0, width: size.width, height: size.height };
      return { id: `window:${window}:0`, name, thumbnail: part ? await thumbnailOf(x, window, part, room) : '' };
    });
    return await Promise.all([...screens, ...windows]);
  } finally {
    x.close();
  }
}
