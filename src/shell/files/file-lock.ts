import { mkdirSync, rmSync, statSync } from 'node:fs';

/** A holder needs milliseconds, so a lock this old was left by a process that was killed. */
const staleAfterMs = 5000;
const pause = new Int32Array(new SharedArrayBuffer(4));

/** Keeps other processes that lock the same file waiting while `work` runs. Blocks. */
export function withFileLock(file: string, work: () => void): void {
  const lock = `${file}.lock`;
  while (!tryToTake(lock)) {
    const heldSince = statSync(lock, { throwIfNoEntry: false })?.mtimeMs ?? Date.now();
    if (Math.abs(Date.now() - heldSince) > staleAfterMs) rmSync(lock, { recursive: true, force: true });
    else Atomics.wait(pause, 0, 0, 2);
  }
  try {
    work();
  } finally {
    rmSync(lock, { recursive: true, force: true });
  }
}

function tryToTake(lock: string): boolean {
  try {
    mkdirSync(lock);
    return true;
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'EEXIST') return false;
    throw error;
  }
}
