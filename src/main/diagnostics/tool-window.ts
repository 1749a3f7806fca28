import { take } from 'rxjs';
import type { AppWindow, AppWindowFactory } from '../window/app-window';
import { AppWindowLabels } from '../window/window-parameters';

/** A plain window for a troubleshooting page, without a bridge. It isn't shown yet, and ends when it is closed. */
export function openToolWindow(windowFactory: AppWindowFactory, url: string): AppWindow {
  const window = windowFactory({
    width: 800,
    height: 600,
    show: false,
    label: AppWindowLabels.Devtools,
    webRtcRedirectionEnvironments: [],
  });
  // The window logs a failed load itself, and shows the browser's account of it.
  window.open(url).catch(() => {});
  window.close$.pipe(take(1)).subscribe(() => window.dispose());
  return window;
}
