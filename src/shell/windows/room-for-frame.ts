import type { Rectangle } from '../api/geometry';

/** How far a window's frame reaches beyond its bounds. */
export type Frame = [left: number, right: number, top: number, bottom: number];

/** Where a window manager tells a frame's size only once the window shows. Most title bars are lower. */
export const likelyFrame: Frame = [1, 1, 40, 1];

/** Where a window that lies within the area opens so that its frame does, too. Its title bar is always in reach. */
export function leaveRoomForFrame(bounds: Rectangle, [left, right, top, bottom]: Frame, area: Rectangle): Rectangle {
  function fit(start: number, length: number, from: number, to: number, before: number, after: number) {
    if (start < from || start + length > to) return [start, length] as const;
    const fitted = Math.min(length, to - from - before - after);
    return [Math.min(Math.max(start, from + before), to - after - fitted), fitted] as const;
  }
  const [x, width] = fit(bounds.x, bounds.width, area.x, area.x + area.width, left, right);
  const [y, height] = fit(bounds.y, bounds.height, area.y, area.y + area.height, top, bottom);
  return { x, y: Math.max(y, area.y + top), width, height };
}
