import { meetingError } from '#shared/channels/meetings';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { channels } from '../common/channels';

const fallback = 'exception in extracting error code';

const plain = (value: unknown) =>
  value instanceof Error ? { errormessage: value.message, stack: value.stack } : value;

function logError(description: unknown[]): void {
  const send = (payload: unknown[]) =>
    channels.send(NotificationConstants.appNotification, { type: meetingError, payload });
  try {
    send(description.map(plain));
  } catch {
    send(typeof description[0] === 'string' ? [description[0], fallback] : [fallback]);
  }
}

/** The page's uncaught errors and console errors also go to the application's log. */
export function forwardErrors(): void {
  const formerHandler = window.onerror;
  const consoleError = console.error;
  window.onerror = (...report) => {
    logError(report);
    return formerHandler?.(...report);
  };
  console.error = (...values) => {
    const error = values.find((value) => value instanceof Error);
    logError(error ? [error] : values);
    consoleError(...values);
  };
}
