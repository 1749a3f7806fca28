import { appendFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { Worker } from 'node:worker_threads';
import { readIfThere } from '../application/folders';
import { hasEnded } from '../files/replace-file';

/** What the launcher leaves to the version that it starts. That may be a newer one, so this never changes. */
export interface Launch {
  /** A sentence for each installed version that was passed over. */
  readonly passedOver: readonly string[];
  /** The application runs, so this start hasn't failed. */
  confirm(): void;
}

/** The exit code of a start that another instance keeps waiting. Like `Launch`, it never changes. */
export const unansweredCode = 2;

export const launchKey = Symbol.for('desktop-shell.launch');

/** A single failure may have another cause than the version: a full disk, or a browser that is just being updated. */
const patience = 3;

/** Several links may start it at once. One that still runs after this time hangs. */
const startingTimeMs = 10_000;

/**
 * Inside the version's folder, so that whoever installs it anew replaces this too. A line for each start in a row that
 * wasn't confirmed: it is noted beforehand, because one that hangs or is killed can't tell any more.
 */
const recordIn = (versionFolder: string) => join(versionFolder, 'failed-starts');

const ownLine = `${new Date().toISOString()} ${process.pid}\n`;

export function keepsFailing(versionFolder: string): boolean {
  const starts = readIfThere(recordIn(versionFolder))?.trimEnd().split('\n') ?? [];
  return starts.filter((line) => !isStarting(line)).length >= patience;
}

function isStarting(line: string): boolean {
  const [time = '', pid] = line.split(' ');
  return Math.abs(Date.now() - Date.parse(time)) < startingTimeMs && !hasEnded(Number(pid));
}

/** One that hangs would keep all further starts out. A thread of its own notices even an endless loop. */
export function endIfItHangs(afterMs: number): Worker {
  const watch = new Worker(`setTimeout(() => process.kill(process.pid, 'SIGKILL'), ${afterMs})`, { eval: true });
  watch.unref();
  return watch;
}

export function noteStart(versionFolder: string): void {
  undisturbed(() => appendFileSync(recordIn(versionFolder), ownLine));
}

export function withdrawStart(versionFolder: string): void {
  undisturbed(() => {
    const record = readIfThere(recordIn(versionFolder));
    if (record) writeFileSync(recordIn(versionFolder), record.replace(ownLine, ''));
  });
}

export function forgetFailures(versionFolder: string): void {
  undisturbed(() => rmSync(recordIn(versionFolder), { force: true }));
}

/** All this happens while the application starts or ends. */
function undisturbed(work: () => void): void {
  try {
    work();
  } catch (error) {
    console.error(`The record of failed starts can't be kept: ${error}`);
  }
}
