/*
 * Opens web addresses in a new window or tab. `openWebPage` leaves errors to its caller, while
 * `openScreenPop` logs them and returns normally.
 */
import { appLogger, type LogContext } from '../model';

/** Throws for anything but a web address. */
export function openWebPage(address: string): void {
  // No base is given, so a relative address throws here.
  const url = new URL(address);
  if (url.protocol !== 'https:' && url.protocol !== 'http:') throw new Error('Only http and https are opened');
  // With `noopener` the call returns null even on success, so its result cannot show whether a
  // window was opened.
  window.open(url.href, '_blank', 'noopener,noreferrer');
}

export function openScreenPop(address: string, logContext: LogContext): void {
  try {
    openWebPage(address);
  } catch (error) {
    appLogger.error({ logContext, message: `Error opening screen popup URL ${address}`, contents: error });
  }
}
