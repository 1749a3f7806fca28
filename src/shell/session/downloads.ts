import type { Target } from '../browser/connection';

let refusingPages = 0;

/** The browser has one setting for all pages. Canceling a download once it has begun comes too late for a small file. */
export function refuseDownloads(browser: Target, whileAttached: Target): Promise<unknown> {
  refusingPages++;
  whileAttached.once('detached', () => {
    // It fails only when the browser has gone too.
    if (--refusingPages === 0) browser.send('Browser.setDownloadBehavior', { behavior: 'default' }).catch(() => {});
  });
  return browser.send('Browser.setDownloadBehavior', { behavior: 'deny' });
}
