import { spawn } from 'node:child_process';
import { existsSync } from 'node:fs';
import type { Logger } from '#shared/logging/prefixed-logger';

export class ProcessRunnerService {
  /** @param environment What the processes get besides this one's. */
  constructor(
    private readonly logger: Logger,
    private readonly environment: Record<string, string>,
  ) {}

  /** Starts the program at once. Gives null when a signal has ended it. A script runs with this Node.js. */
  async runProcessAndGetExitCode(filePath: string, args: string[]): Promise<number | null> {
    if (!existsSync(filePath)) throw new Error("[ProcessRunnerService] outlook integration file doesn't exist");
    const options = { stdio: 'ignore', windowsHide: true, env: { ...process.env, ...this.environment } } as const;
    const child = filePath.endsWith('.js')
      ? spawn(process.execPath, [filePath, ...args], options)
      : spawn(filePath, args, options);
    const { pid } = child;
    this.logger.debug('Child process is started', { pid, filePath, args: args.join(' ') });

    const ended = new Promise<number | null>((resolve, reject) => child.once('close', resolve).on('error', reject));
    const log = (event: unknown) => this.logger.debug('Child process has emmited event', { pid, event });
    ended.then(log, log);
    return ended;
  }
}
