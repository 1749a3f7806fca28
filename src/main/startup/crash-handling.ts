/*
 * Decides what an uncaught error does to the process. Errors of extensions, the network and
 * spawned programs are only logged; others, and the loss of the browser, go through onCrash, which
 * closes the log by way of handleExit and then relaunches or gives up. The relaunch stamp travels
 * on the command line of the next run, which is how that run knows that it came from a crash.
 */
import { type ApplicationStartupOptions, StartupArgumentNames } from '#shared/startup/startup-options';
import { app } from '#shell';
import { isNetworkError } from '../errors/is-network-error';
import { runningExtension } from '../extensions/running-extension';
import { logger } from '../logging/logger';
import { failWith, handleExit } from './exit';
import { argumentsOfNextRun } from './next-run';

/** A run that was itself relaunched less than this ago is not relaunched again. */
const minuteMs = 60_000;

export function installCrashHandling({ relaunchStamp }: ApplicationStartupOptions): void {
  process.on('uncaughtException', (error: unknown) => {
    const { isCritical, type } = getProcessError(error);
    const extension = runningExtension.getStore();
    // This check comes first, so an error raised within an extension doesn't end the application,
    // even if its type is critical.
    if (extension)
      runningExtension.run(undefined, () => logger.error(`Uncaught exception in extension ${extension}`, error));
    else if (isCritical) onCrash(error, type, relaunchStamp);
    else logger.info(type, error);
  });
  app.on('browser-lost', (event, reason) => {
    event.preventDefault();
    onCrash(new Error(reason), 'browser-lost', relaunchStamp);
  });
  process.on('unhandledRejection', (reason, promise) => {
    // Inside a record an error is written without its message and its stack.
    logger.error('unhandledRejection', { reason, promise }, ...(reason instanceof Error ? [reason] : []));
  });
}

function onCrash(error: unknown, errorType: string, relaunchStamp: number | undefined): void {
  logger.error(errorType, error);
  const errorMessage = error instanceof Error ? error.message : String(error);
  // Without a stamp a relaunch is allowed. A stamp 30 seconds old prevents it, one 90 seconds old
  // doesn't. The absolute value lets a stamp far in the future, left by a clock that was set back,
  // count as old.
  const cantRelaunch = relaunchStamp !== undefined && Math.abs(Date.now() - relaunchStamp) < minuteMs;
  logger.info(
    cantRelaunch
      ? `Additional uncaughtException since ${new Date(relaunchStamp).toUTCString()} happens. Relaunch impossible, exiting`
      : 'Start relaunch application after crash',
  );
  // While the log is closing, a further crash is still logged, but handleExit ignores its action.
  void handleExit({ isAppCrashing: true, cantRelaunch, errorMessage, errorType }, () => {
    const details = `${errorMessage}\nThe details are in ${app.folder('logs')}`;
    if (cantRelaunch) return void failWith(`${app.name} crashed again within a minute and has ended: ${details}`);
    console.error(`${app.name} crashed and starts again: ${details}`);
    // The first entry is the program itself. Links and sign-in switches are taken out before the
    // stamp goes in.
    app.relaunch({ args: getRelaunchArguments(argumentsOfNextRun(app.commandLine.slice(1))) });
    app.exit();
  });
}

function getProcessError(error: unknown): { isCritical: boolean; type: string } {
  if (isNetworkError(error)) return { isCritical: false, type: 'Uncaught Network exception' };
  if (isSpawnError(error)) return { isCritical: false, type: 'Uncaught Spawn exception' };
  return { isCritical: true, type: 'uncaughtException' };
}

function isSpawnError(error: unknown): boolean {
  // Node reports a program that can't be started with a syscall such as "spawn git", hence the
  // comparison of the beginning only.
  return error instanceof Error && 'code' in error && 'syscall' in error && String(error.syscall).startsWith('spawn');
}

/** A stamp that the next run can't read would let it crash and relaunch for ever. */
export function getRelaunchArguments(args: readonly string[]): string[] {
  const name = `--${StartupArgumentNames.RelaunchStamp}`;
  const stamp = `${name}=${Date.now()}`;
  const isStamp = (argument: string) => argument === name || argument.startsWith(`${name}=`);
  // Whatever follows "--" is no longer read as a switch, so a new stamp has to go in front of it.
  const endOfSwitches = args.includes('--') ? args.indexOf('--') : args.length;
  // Old stamps are replaced where they stand, since of several the last one counts. From
  // "--relaunch-stamp 5" the 5 stays behind as a plain argument, which the parser doesn't take for
  // the stamp.
  return args.slice(0, endOfSwitches).some(isStamp)
    ? args.map((argument) => (isStamp(argument) ? stamp : argument))
    : args.toSpliced(endOfSwitches, 0, stamp);
}
