import { fullScreenEvent } from '../world-link';
import type { MainProcess } from './main-process';

/** The main process must know before the browser does. */
export function announceFullScreen(main: MainProcess): void {
  addEventListener(fullScreenEvent, () => void main.query({ type: 'full-screen' }));
}

export function followFullScreen(main: MainProcess): void {
  let latest: Element | null = null;
  document.addEventListener('fullscreenchange', () => {
    const { fullscreenElement } = document;
    latest = fullscreenElement ?? latest;
    main.post({ type: 'full-screen', isOn: fullscreenElement !== null });
  });
  main.on('full-screen', ({ isOn }) => {
    const change = isOn ? (latest ?? document.documentElement).requestFullscreen() : document.exitFullscreen();
    return change.catch(() => {});
  });
}
