import { Utils } from 'gridstack';

const edge = 32;

const internals = Utils as typeof Utils & {
  updateScrollResize(event: MouseEvent, element: HTMLElement, distance: number): void;
};
const { updateScrollResize } = internals;

/**
 * During a resize the grid layout scrolls within a whole cell's height of the top or bottom, and has no option for it.
 * Our cells are a third of the window, so a tile that is pulled sideways would grow downwards too.
 */
export function scrollOnlyAtTheEdge(): void {
  internals.updateScrollResize = (event, element) => updateScrollResize(event, element, edge);
}
