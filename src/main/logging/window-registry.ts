import { withoutQuery } from '#shared/addresses/without-query';
import type { Logger } from '#shared/logging/prefixed-logger';
import type { Page } from '#shell';

export interface WindowInfo {
  pid: number;
  /** The window's label. */
  name: string;
  url: string;
  webContentsId: number;
}

const windowsStore = new Map<number, WindowInfo>();

/** Records which window runs in the page's process, until the page or the process is gone. */
export function trackWindow(page: Page, address: string, label: string, logger: Logger): void {
  const { pid } = page;
  const url = withoutQuery(address);
  windowsStore.set(pid, { pid, name: label, url, webContentsId: page.id });
  page.once('destroyed', () => untrackWindow(pid, 'destroyed', logger));
  page.once('render-process-gone', (_event, { reason }) => untrackWindow(pid, reason, logger));
  logger.info(`AppWindow pid tracked: ${pid} label: ${label} url: ${url}`);
}

export function untrackWindow(pid: number, reason: string, logger: Logger): void {
  const info = windowsStore.get(pid);
  logger.debug('AppWindow removing from store', { pid, reason, isRemovedFromStore: windowsStore.delete(pid) });
  if (info) logger.info(`AppWindow pid untracked: ${pid} label: ${info.name} by reason: ${reason}`);
}

export function hasTrackingWindow(pid: number): boolean {
  return windowsStore.has(pid);
}

export function getWindowInfos(): WindowInfo[] {
  return [...windowsStore.values()];
}
