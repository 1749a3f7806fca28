import { existsSync, readdirSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { compareVersions } from 'compare-versions';
import { createFolder } from '../files/create-folder';

export const versionPattern = /^\d{1,9}\.\d{1,9}\.\d{1,9}$/;

/** Inside a package, and so inside an installed version. */
export const applicationPath = 'app';
export const entryScript = 'application.js';

const partialPrefix = '.partial-';

export const versionsFolder = (userData: string) => join(userData, 'versions');

/** The highest first. */
export function installedVersions(folder: string): string[] {
  const names = existsSync(folder) ? readdirSync(folder) : [];
  return names.filter((name) => versionPattern.test(name)).sort((a, b) => compareVersions(b, a));
}

/** The rename is the switch: whenever the process ends, the version is there whole or not at all. */
export function installVersion(folder: string, version: string, files: Record<string, Uint8Array>): void {
  const partial = join(folder, `${partialPrefix}${process.pid}`);
  const target = join(folder, version);
  rmSync(partial, { recursive: true, force: true });
  try {
    for (const [name, content] of Object.entries(files)) {
      const file = join(partial, name);
      createFolder(dirname(file));
      writeFileSync(file, content, { flush: true, mode: 0o600 });
    }
    // One of that name is damaged, or it would be running.
    if (existsSync(target)) renameSync(target, `${partial}-damaged-${Date.now()}`);
    renameSync(partial, target);
  } finally {
    rmSync(partial, { recursive: true, force: true });
  }
}

/** Removes what interrupted installs have left, and the versions below the one that runs. */
export function removeLeftovers(folder: string, runningVersion: string): void {
  const partial = readdirSync(folder).filter((name) => name.startsWith(partialPrefix));
  const outdated = installedVersions(folder).filter((version) => compareVersions(version, runningVersion) < 0);
  for (const name of [...partial, ...outdated]) rmSync(join(folder, name), { recursive: true, force: true });
}
