import { appLogger } from '../../model';

const logContext = 'Destinations';

export const logInfo = (message: string, contents?: unknown) => appLogger.info({ logContext, message, contents });
export const logError = (message: string, contents: unknown) => appLogger.error({ logContext, message, contents });
