/*
 * Lets the mouse drag the window by those parts of the page that are styled as its drag region.
 * `allowDragging` reports when the mouse enters or leaves such a part, and passes a first press
 * there to `followMouse`. From then on, each move is posted as the whole distance from the press,
 * until the button is up.
 */
import type { Edge } from '../../common/wire';
import type { MainProcess } from './main-process';

function isOnDragRegion(event: MouseEvent): boolean {
  if (!event.isTrusted || event.button !== 0) return false;
  // The path runs from the innermost element outwards and the first one with a value decides, so a
  // `no-drag` button in a `drag` title bar doesn't move the window.
  for (const stop of event.composedPath()) {
    const region = stop instanceof Element && getComputedStyle(stop).getPropertyValue('app-region');
    if (region && region !== 'none') return region === 'drag';
  }
  return false;
}

/** Has the window, or one edge of it, follow the mouse until the button is released. */
export function followMouse(main: MainProcess, down: MouseEvent, edge?: Edge): void {
  down.preventDefault();
  main.post({ type: 'drag-start', x: down.clientX, y: down.clientY, edge });

  // One abort takes away both listeners.
  const released = new AbortController();
  const options = { capture: true, signal: released.signal };
  const follow = (move: MouseEvent) => {
    if (!move.isTrusted) return;
    // Screen coordinates hold still while the window itself moves: from a press at 500, 300 to
    // 520, 290 makes 20, -10. A move without the main button held means that its release went
    // unheard, and ends the drag as well.
    if (move.buttons & 1) main.post({ type: 'drag', x: move.screenX - down.screenX, y: move.screenY - down.screenY });
    else released.abort();
  };
  addEventListener('mousemove', follow, options);
  addEventListener('mouseup', () => released.abort(), options);
}

/** The browser ignores `app-region` in our windows, so the mouse is followed here. */
export function allowDragging(main: MainProcess): void {
  let isOver = false;
  const hover = (event: MouseEvent, next = isOnDragRegion(event)) => {
    if (next !== isOver) main.post({ type: 'drag-hover', isOver: next });
    isOver = next;
  };
  addEventListener('mouseover', hover, true);
  document.addEventListener('mouseleave', (event) => hover(event, false));
  // The second press of a double click has a `detail` of 2 and starts no drag.
  addEventListener('mousedown', (down) => down.detail < 2 && isOnDragRegion(down) && followMouse(main, down), true);
  addEventListener('dblclick', (event) => isOnDragRegion(event) && main.post({ type: 'drag-double-click' }), true);
}
