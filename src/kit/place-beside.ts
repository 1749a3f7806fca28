/**
 * Reckons the top left corner of a box beside an anchor from plain numbers, without touching the
 * page. It works out a place for each side, takes the wanted or the opposite one, and clamps the
 * result to the view.
 */
export type Side = 'top' | 'right' | 'bottom' | 'left';

interface Size {
  width: number;
  height: number;
}

interface Point {
  x: number;
  y: number;
}

const gap = 6;
const margin = 4;
const opposite = { top: 'bottom', bottom: 'top', left: 'right', right: 'left' } as const;

/** Where a box goes beside an anchor: on the wanted side, else on the opposite one, and always inside the view. */
export function placeBeside(anchor: Point & Size, box: Size, wanted: Side, view: Size): Point {
  const x = anchor.x + (anchor.width - box.width) / 2;
  const y = anchor.y + (anchor.height - box.height) / 2;
  const places = {
    top: { x, y: anchor.y - gap - box.height },
    bottom: { x, y: anchor.y + anchor.height + gap },
    left: { x: anchor.x - gap - box.width, y },
    right: { x: anchor.x + anchor.width + gap, y },
  };
  const inside = (place: Point) => ({
    x: Math.max(margin, Math.min(place.x, view.width - margin - box.width)),
    y: Math.max(margin, Math.min(place.y, view.height - margin - box.height)),
  });
  const axis = wanted === 'top' || wanted === 'bottom' ? 'y' : 'x';
  // Only the axis that leads away from the anchor decides; the other may slide. An anchor at y 0
  // puts a box of height 20 at -26 above it, which clamping changes, so the bottom is tried.
  const fits = (place: Point) => inside(place)[axis] === place[axis];
  return inside([places[wanted], places[opposite[wanted]]].find(fits) ?? places[wanted]);
}
