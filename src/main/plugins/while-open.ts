import { Subscription } from 'rxjs';
import type { AppWindow } from '../window/app-window';

/** For what belongs to one of many windows: the group ends when the window has closed, and the window is released. */
export function whileOpen(window: AppWindow, onClosed: () => void): Subscription {
  const group = new Subscription();
  group.add(
    window.closed$.subscribe(() => {
      group.unsubscribe();
      window.dispose();
      onClosed();
    }),
  );
  return group;
}
