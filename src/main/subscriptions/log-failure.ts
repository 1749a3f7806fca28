import { catchError, EMPTY, type MonoTypeOperatorFunction } from 'rxjs';
import type { Logger } from '#shared/logging/prefixed-logger';

/** A failure ends this stream with a log entry, instead of ending the process as an uncaught exception. */
export function logFailure<Value>(logger: Logger<'error'>, message: string): MonoTypeOperatorFunction<Value> {
  return catchError((error) => {
    logger.error(message, error);
    return EMPTY;
  });
}
