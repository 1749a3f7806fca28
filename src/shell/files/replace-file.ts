import { existsSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { rename, rm, writeFile } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';

// A file holds its old text or its new one whenever the process ends, never a part of one.

const draftOptions = { mode: 0o600, flush: true };

/**
 * One call at a time for a file.
 * @param mayReplace Asked at the last moment at which the old file is there, which stays if the answer is false.
 * @returns That answer.
 */
export async function replaceFile(
  file: string,
  text: string,
  mayReplace: (draft: string) => Promise<boolean>,
): Promise<boolean> {
  const draft = prepareDraft(file);
  try {
    await writeFile(draft, text, draftOptions);
    if (!(await mayReplace(draft))) return false;
    await rename(draft, file);
    return true;
  } finally {
    await rm(draft, { force: true });
  }
}

export function replaceFileSync(file: string, text: string): void {
  const draft = prepareDraft(file);
  try {
    writeFileSync(draft, text, draftOptions);
    renameSync(draft, file);
  } finally {
    rmSync(draft, { force: true });
  }
}

/** Where a file that can't be read is set aside. */
export const damagedName = (file: string) => `${file}.damaged-${new Date().toISOString().replaceAll(':', '-')}`;

/** Gives nothing for a missing file, and for one that doesn't parse, which it sets aside: the next write would end it. */
export function readOrSetAside<Value>(file: string, parse: (text: string) => Value): Value | undefined {
  if (!existsSync(file)) return undefined;
  const text = readFileSync(file, 'utf8');
  try {
    return parse(text);
  } catch {
    const keptAs = damagedName(file);
    renameSync(file, keptAs);
    console.error(`${file} was damaged, and is kept as ${keptAs}`);
    return undefined;
  }
}

/** Removes the drafts of processes that were killed while they wrote. @returns The path for ours. */
function prepareDraft(file: string): string {
  const folder = dirname(file);
  for (const name of readdirSync(folder)) {
    const [, original, pid] = /^(.+)\.(\d+)\.tmp$/.exec(name) ?? [];
    if (original === basename(file) && hasEnded(Number(pid))) rmSync(join(folder, name), { force: true });
  }
  return `${file}.${process.pid}.tmp`;
}

export function hasEnded(pid: number): boolean {
  try {
    process.kill(pid, 0);
    return false;
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === 'ESRCH';
  }
}
