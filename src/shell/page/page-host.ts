import type { Point, Rectangle } from '../api/geometry';
import type { ShellWindow } from '../api/window';
import type { CanvasPixels, Edge } from '../common/wire';

/** What a page needs of the window that shows it. */
export interface PageHost {
  readonly window: ShellWindow;

  /** The user or the page tried to close the window, and was held back. `ShellPage.close` lets it happen. */
  closeAsked(): void;
  /** A document has something to show, or has loaded without. */
  appeared(): void;
  /** A document has loaded. */
  loaded(): void;
  titleChanged(title: string): void;
  /** The page's size or visibility changed, so the window's state may have. */
  stateHinted(): void;
  /** The page fills its window, as in full screen, or no longer does. */
  filled(isOn: boolean): void;

  /** The mouse went down on an element styled `app-region: drag`, or on the grip of an edge. */
  dragStarted(pointInPage: Point, edge?: Edge): void;
  /** How far the mouse is from where the drag started. */
  draggedBy(offset: Point): void;
  dragRegionHovered(isOver: boolean): void;
  dragRegionDoubleClicked(): void;

  /** The parts of a transparent window's page that show something, in device pixels. */
  painted(rectangles: Rectangle[]): void;
  canvasPainted(changes: CanvasPixels[]): void;
}
