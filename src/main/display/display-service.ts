import { distinctUntilChanged, filter, map, merge, type Observable, startWith } from 'rxjs';
import { type Display, desktop, type Rectangle } from '#shell';
import { fromShellEvent } from '../subscriptions/shell-events';

interface HasBounds {
  getBounds(): Rectangle;
}

export class DisplayService {
  /** The primary display at once, and again whenever another display becomes it. */
  get primaryDisplayChanged$(): Observable<Display> {
    return merge(
      fromShellEvent(desktop, 'display-added'),
      fromShellEvent(desktop, 'display-removed'),
      fromShellEvent(desktop, 'display-metrics-changed'),
    ).pipe(
      startWith(undefined),
      map(() => this.getPrimaryDisplay()),
      distinctUntilChanged((before, now) => before.id === now.id),
    );
  }

  /** The display at once, and again after each change of its metrics. */
  listenDisplayEvents(display: Display): Observable<Display> {
    return fromShellEvent(desktop, 'display-metrics-changed').pipe(
      filter(({ id }) => id === display.id),
      startWith(display),
    );
  }

  getDisplays(): Display[] {
    return desktop.displays();
  }

  getPrimaryDisplay(): Display {
    return desktop.primaryDisplay();
  }

  getWindowDisplay(window: HasBounds): Display {
    return desktop.displayMatching(window.getBounds());
  }

  /** A window that only touches the work area is not visible on it. */
  windowVisibleOnDisplay({ workArea: area }: Display, window: HasBounds): boolean {
    const { x, y, width, height } = window.getBounds();
    return x + width > area.x && y + height > area.y && x < area.x + area.width && y < area.y + area.height;
  }
}
