import type { Logger } from '#shared/logging/prefixed-logger';

/** A listener whose failure is logged, and ends neither its subscription nor the process. */
export function guarded<Values extends unknown[]>(
  logger: Logger<'error'>,
  failure: string,
  listener: (...values: Values) => unknown,
): (...values: Values) => Promise<void> {
  return async (...values) => {
    try {
      await listener(...values);
    } catch (error) {
      logger.error(failure, error);
    }
  };
}

export const failedToHandle = (name: string) => `Failed to handle "${name}" event`;
