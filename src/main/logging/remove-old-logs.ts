import { readdir, unlink } from 'node:fs/promises';
import { join } from 'node:path';

/** The daily files, and what the browser has written with detailed logs. */
const logFileName = /^(?:advanced-)?log-(\d{4}-\d{2}-\d{2})(?:\.csv(?:\.\d+)?|T.*\.txt)$/;
const dayMs = 24 * 60 * 60 * 1000;

function isLogFileOutdated(name: string, cutOff: number): boolean {
  const day = logFileName.exec(name)?.[1];
  return day !== undefined && Date.parse(day) <= cutOff;
}

/** Deletes the log files whose names date them at least that many days back. Rejects when the folder can't be listed. */
export async function removeOldLogs(folder: string, expiryDays: number) {
  const start = Date.now();
  const names = await readdir(folder);
  const outdated = names.filter((name) => isLogFileOutdated(name, start - expiryDays * dayMs));
  const deletions = await Promise.allSettled(outdated.map((name) => unlink(join(folder, name))));
  const failed = deletions.filter(({ status }) => status === 'rejected').length;
  return {
    executionTime: `${Date.now() - start} ms`,
    total: names.length,
    skipped: names.length - outdated.length,
    failed,
    removed: outdated.length - failed,
  };
}
