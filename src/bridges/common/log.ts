import { NotificationConstants } from '#shared/channels/notification-constants';
import type { HostPreloadedApi } from '#shared/channels/preloaded-api';
import { cutLogText } from '#shared/logging/cut-log-text';
import { channels } from './channels';

/** A function that logs through the main process, with the label before each message. */
export function preloadApiLogFactory(label?: string): HostPreloadedApi['log'] {
  return (severity, message, ...data) =>
    channels.send(
      NotificationConstants.loggerServiceLog,
      severity,
      cutLogText(label ? `${label} ${message}` : `${message}`),
      ...data,
    );
}
