import { createMappedObject } from '../values/records';
import { type LogLevelName, severityLevelToLoggerMethodMap } from './log-severity-level';

/** What a service needs of a logger: a `LoggerService` is one, and so is a prefixed logger. */
export type Logger<Level extends LogLevelName = LogLevelName> = Record<
  Level,
  (message: string, ...data: unknown[]) => void
>;

export function createPrefixedLogger<Level extends LogLevelName = LogLevelName>(
  prefix: string,
  logger: Logger<NoInfer<Level>>,
  logLevels = severityLevelToLoggerMethodMap as readonly LogLevelName[] as readonly Level[],
): Logger<Level> {
  return createMappedObject(
    logLevels,
    (level) => level,
    (level) =>
      (message: string, ...data: unknown[]) =>
        logger[level](`${prefix} ${message}`, ...data),
  );
}
