import { setImmediate as nextTurn, setTimeout as sleep } from 'node:timers/promises';
import { app, desktop, type ShellEvent } from '#shell';
import { logger } from '../logging/logger';

export interface AppExitInfo {
  isAppCrashing: boolean;
  cantRelaunch: boolean;
  errorMessage?: string;
  errorType?: string;
}

/** A log that can't be closed must not keep the process alive. */
const logClosingLimitMs = 5000;

let isExiting = false;

/** Holds a quit until the log is closed. A plain listener: it outlives the subscriptions that a quit ends. */
export function installExitHandling(): void {
  const hold = (event: ShellEvent) => {
    event.preventDefault();
    void handleExit({ isAppCrashing: false, cantRelaunch: false }, () => {
      app.off('will-quit', hold);
      app.quit();
    });
  };
  app.on('will-quit', hold);
}

/** Writes the last log line and closes the log. Of several reasons to end, the first decides. */
export async function handleExit(appExitInfo: AppExitInfo, exitAction: () => void): Promise<void> {
  if (isExiting) return;
  isExiting = true;
  logger.system('Exiting', appExitInfo);
  await closeLog();
  await nextTurn();
  exitAction();
}

export async function onAppStartError(error: unknown): Promise<void> {
  logger.error('Application failed on start', error);
  await closeLog();
  await failWith(`${app.name} could not start. ${error instanceof Error ? error.message : error}`);
}

/** Says why also to somebody who sees no terminal. */
export async function failWith(message: string, code = 1): Promise<void> {
  console.error(message);
  await desktop.notify(app.name, message).finally(() => app.exit(code));
}

async function closeLog(): Promise<void> {
  await Promise.race([logger.dispose(), sleep(logClosingLimitMs)]).catch((error) =>
    console.error(`The log in ${app.folder('logs')} could not be closed: ${error}`),
  );
}
