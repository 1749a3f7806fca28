/*
 * Makes a log whose methods each carry a fixed severity. With the prefix '[Citrix]' the message
 * 'Ready' is sent as '[Citrix] Ready', and further arguments follow it unchanged.
 */
import type { HostPreloadedApi } from '#shared/channels/preloaded-api';
import { LogSeverityLevel } from '#shared/logging/log-severity-level';

declare const preloadedApi: Pick<HostPreloadedApi, 'log'>;

/** Writes to the main process's log, through the page's bridge object. */
export function createGlueLog(prefix: string) {
  const at =
    (severity: LogSeverityLevel) =>
    (message: string, ...data: unknown[]) =>
      preloadedApi.log(severity, `${prefix} ${message}`, ...data);
  return {
    debug: at(LogSeverityLevel.debug),
    error: at(LogSeverityLevel.error),
    system: at(LogSeverityLevel.system),
  };
}
