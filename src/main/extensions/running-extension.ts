import { AsyncLocalStorage } from 'node:async_hooks';

/**
 * The name of the extension whose code is running, also in the timers and callbacks that it has set up. What those
 * throw reaches the process as an uncaught exception, and must not count as a crash of the application.
 */
export const runningExtension = new AsyncLocalStorage<string | undefined>();
