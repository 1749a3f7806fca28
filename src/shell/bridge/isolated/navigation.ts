import { browserSchemes } from '../../common/browser-schemes';
import type { MainProcess } from './main-process';
import { useUpGesture } from './use-up-gesture';

interface NavigateEvent extends Event {
  destination: { url: string; sameDocument: boolean };
  downloadRequest: string | null;
}
declare const navigation: { addEventListener(type: 'navigate', listener: (event: NavigateEvent) => void): void };

/**
 * The main process decides whether the page leaves or closes, and the page's `beforeunload` runs only if it does.
 *
 * | cause                   | here                                                          |
 * | ----------------------- | ------------------------------------------------------------- |
 * | the page navigates      | `navigate` asks the main process, then the event goes through |
 * | the main process does   | it says so first, then the event goes through                 |
 * | anybody closes          | the event is kept from the page and canceled, which asks      |
 */
export function guardNavigation(main: MainProcess, fromTop: boolean): void {
  let mayUnload = false;

  navigation.addEventListener('navigate', (event) => {
    const { url, sameDocument } = event.destination;
    mayUnload = false;
    if (sameDocument || event.downloadRequest !== null || !event.cancelable || !event.isTrusted) return;
    // A frame goes where it likes, but another scheme would bring up the browser's question about an application.
    if (!fromTop && browserSchemes.test(url)) return;
    mayUnload = main.query({ type: 'may-navigate', url, fromTop }) === true;
    if (!mayUnload) event.preventDefault();
    // `beforeunload` follows in this task, unless the page cancels the jump itself.
    setTimeout(() => (mayUnload = false));
  });

  if (self !== top) return;
  main.on('allow-unload', () => {
    mayUnload = true;
  });
  main.on('seem-touched', useUpGesture);
  addEventListener(
    'beforeunload',
    (event) => {
      if (!event.isTrusted) return;
      if (!mayUnload) {
        event.stopImmediatePropagation();
        event.preventDefault();
      }
      mayUnload = false;
    },
    true,
  );
}
