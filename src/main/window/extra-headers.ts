import type { Logger } from '#shared/logging/prefixed-logger';
import { session } from '#shell';

export interface ExtraHeader {
  header: string;
  value: string;
}

/** Has the session send them from now on. @returns Them as a load takes them; nothing without any. */
export function applyExtraHeaders(extraHeaders: readonly ExtraHeader[] = [], logger: Logger) {
  if (extraHeaders.length === 0) return undefined;
  const headers = Object.fromEntries(extraHeaders.map(({ header, value }) => [header, value]));
  session.setHeaders(headers).catch((error) => logger.error('Failed to set the extra headers', error));
  return headers;
}
