import { appLogger, type LogContext } from '../../model';

export function logUnder(logContext: LogContext) {
  return {
    debug: (message: string, contents?: unknown) => appLogger.debug({ logContext, message, contents }),
    info: (message: string, contents?: unknown) => appLogger.info({ logContext, message, contents }),
    error: (message: string, contents?: unknown) => appLogger.error({ logContext, message, contents }),
  };
}

export const callLog = logUnder('Call Management');
