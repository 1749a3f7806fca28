/*
 * Keeps the page and the main process agreed on full screen: changes in the page are posted, and a
 * `full-screen` command is carried out on the page.
 */
import { fullScreenEvent } from '../world-link';
import type { MainProcess } from './main-process';
import { useUpGesture } from './use-up-gesture';

/** The main process must know before the browser does. */
export function announceFullScreen(main: MainProcess): void {
  addEventListener(fullScreenEvent, () => void main.query({ type: 'full-screen' }));
}

export function followFullScreen(main: MainProcess): void {
  let latest: Element | null = null;
  document.addEventListener('fullscreenchange', () => {
    const { fullscreenElement } = document;
    // Leaving sets `fullscreenElement` to null, so the last element is kept and a later command
    // can bring it back, not the whole document.
    latest = fullscreenElement ?? latest;
    main.post({ type: 'full-screen', isOn: fullscreenElement !== null });
  });
  main.on('full-screen', ({ isOn }) => {
    if (!isOn) return document.exitFullscreen().catch(() => {});
    const change = (latest ?? document.documentElement).requestFullscreen();
    useUpGesture();
    return change.catch(() => {});
  });
}
