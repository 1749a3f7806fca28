import type { Point, Rectangle } from '../api/geometry';
import type { Edge } from '../common/wire';
import type { WindowState } from './window-state';

/** Gives the window's bounds for the mouse's offset from where it went down; none while the window stays. */
export type Drag = (offset: Point) => Partial<Rectangle> | undefined;

/** A hand moves a little in a click, too. */
const restoringDistance = 5;

/** @param edge What is dragged, if not the whole window. */
export function startDrag(state: WindowState, pointInPage: Point, edge?: Edge): Drag | undefined {
  if (state.fullScreen || (edge && state.maximized)) return undefined;
  return edge ? resizing(state, edge) : moving(state, pointInPage);
}

/** A maximized window returns to its size, with the pointer at the same share of its width. */
function moving({ bounds, normalBounds, maximized }: WindowState, pointInPage: Point): Drag {
  const left = bounds.x + pointInPage.x * (1 - normalBounds.width / bounds.width);
  let isHeld = maximized;
  return ({ x, y }) => {
    isHeld &&= Math.hypot(x, y) < restoringDistance;
    return isHeld ? undefined : { x: left + x, y: bounds.y + y };
  };
}

function resizing({ bounds, minimumSize }: WindowState, edge: Edge): Drag {
  const direction = (start: string, end: string) => Number(edge.includes(end)) - Number(edge.includes(start));
  return ({ x, y }) => {
    const width = Math.max(Math.round(bounds.width + x * direction('w', 'e')), minimumSize.width, 1);
    const height = Math.max(Math.round(bounds.height + y * direction('n', 's')), minimumSize.height, 1);
    return {
      x: bounds.x + (edge.includes('w') ? bounds.width - width : 0),
      y: bounds.y + (edge.includes('n') ? bounds.height - height : 0),
      width,
      height,
    };
  };
}
