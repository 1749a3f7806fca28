import { type ChildProcess, spawn } from 'node:child_process';
import { readFileSync } from 'node:fs';
import type { Readable, Writable } from 'node:stream';
import { setTimeout as delay } from 'node:timers/promises';
import { Connection, TargetClosedError } from './connection';
import { findBrowser } from './find-browser.js';
import { browserCommand } from './snap';

const startingTimeMs = 60_000;
const endingTimeMs = 5000;
const advice =
  'Install Chromium (Debian: sudo apt-get install chromium, Ubuntu: sudo snap install chromium), or name it in CHROMIUM_PATH.';

/** The command line of a running process; empty once it has ended, also while nobody has collected it. */
export function commandLineOf(pid: number): string {
  try {
    return readFileSync(`/proc/${pid}/cmdline`, 'utf8');
  } catch {
    return '';
  }
}

/** The browser finds no folder that its locale can't spell, and takes "C" for one that isn't installed. */
function environmentFor(args: string[]): NodeJS.ProcessEnv {
  const { LANGUAGE, LC_ALL, LC_MESSAGES, LANG } = process.env;
  if (!/\P{ASCII}/u.test(args.join(''))) return process.env;
  return { ...process.env, LC_ALL: 'C.UTF-8', LANGUAGE: LANGUAGE || LC_ALL || LC_MESSAGES || LANG };
}

export class BrowserProcess {
  readonly connection: Connection;
  /** Resolves with a sentence for the user when the browser has ended or could not be run. */
  readonly ended: Promise<string>;
  private readonly child: ChildProcess;
  private running = true;

  constructor(args: string[], { showOutput }: { showOutput: boolean }) {
    const program = findBrowser();
    if (!program) throw new Error(`The browser was not found. ${advice}`);
    // Detached, so that Ctrl+C in the terminal reaches only us. The browser ends by itself when its pipe closes.
    const pipes = '3< <(cat <&3 4>&-) 4> >(cat >&4) 2> >(cat >&2)';
    this.child = spawn(...browserCommand(program, ['--remote-debugging-pipe', ...args], pipes), {
      detached: true,
      env: environmentFor(args),
      stdio: ['ignore', 'ignore', 'pipe', 'pipe', 'pipe'],
    });
    this.connection = new Connection(this.child.stdio[4] as Readable, this.child.stdio[3] as Writable);

    let output = '';
    this.child.stderr?.setEncoding('utf8').on('data', (text: string) => {
      output = (output + text).slice(-1000);
      if (showOutput) process.stderr.write(text);
    });
    this.ended = new Promise((resolve) => {
      this.child.on('error', (error: NodeJS.ErrnoException) =>
        resolve(`The browser ${program} can't be run (${error.code}). ${advice}`),
      );
      this.child.on('exit', (code, signal) => {
        this.running = false;
        const how = signal ? `by ${signal}` : `with code ${code}`;
        // Its last output may still be on its way, a snap's through a `cat`.
        setTimeout(
          () => {
            const lastLine = code ? output.trim().split('\n').at(-1) : '';
            resolve(`The browser ${program} ended unexpectedly ${how}${lastLine ? `: ${lastLine}` : '.'}`);
          },
          code ? 200 : 0,
        );
      });
    });
  }

  /** Runs the first talk with the browser. Rejects with a sentence for the user when the browser doesn't play along. */
  async startedBy(talk: () => Promise<void>): Promise<void> {
    const talked = talk().catch((error: Error) =>
      error instanceof TargetClosedError ? this.ended : `The browser can't be used (${error.message}). ${advice}`,
    );
    const tooLate = delay(startingTimeMs, `The browser doesn't answer. ${advice}`, { ref: false });
    const failure = await Promise.race([talked, this.ended, tooLate]);
    if (!failure) return;
    this.end();
    throw new Error(failure);
  }

  /** Lets the browser write its profile and end. Blocks, because it is the last thing that this process does. */
  end(): void {
    const { pid } = this.child;
    if (!pid) return;
    for (const pipe of this.child.stdio) pipe?.destroy();
    const deadline = Date.now() + endingTimeMs;
    const pause = new Int32Array(new SharedArrayBuffer(4));
    while (this.running && commandLineOf(pid) && Date.now() < deadline) Atomics.wait(pause, 0, 0, 5);
    try {
      process.kill(-pid, 'SIGKILL');
    } catch {
      // Its helpers have all ended too.
    }
  }
}
