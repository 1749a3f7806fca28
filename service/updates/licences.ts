/*
 * Gathers the licence texts of the installed packages that the lock file doesn't mark as
 * development-only.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

interface Manifest {
  name: string;
  version: string;
  license?: string;
  author?: string | { name: string };
}

/**
 * Matches the start of a name in any case, so "LICENSE-MIT.txt" and "Copying" both count.
 */
const licenceFile = /^(licen[cs]e|copying|notice)/i;

/** The licences of all packages whose code or fonts the build may hold. @param root The repository. */
export function collectLicences(root: string): string {
  const { packages } = JSON.parse(readFileSync(join(root, 'package-lock.json'), 'utf8'));
  // The lock file lists the repository itself under an empty path, which is dropped, as are
  // packages that are listed but not installed.
  return Object.entries<{ dev?: boolean }>(packages)
    .filter(([folder, { dev }]) => folder && !dev && existsSync(join(root, folder)))
    .map(([folder]) => licencesIn(join(root, folder)))
    .join('\n');
}

function licencesIn(folder: string): string {
  const manifest: Manifest = JSON.parse(readFileSync(join(folder, 'package.json'), 'utf8'));
  const { name, version, license = '', author = '' } = manifest;
  const texts = readdirSync(folder, { withFileTypes: true })
    .filter((entry) => entry.isFile() && licenceFile.test(entry.name))
    .map((entry) => readFileSync(join(folder, entry.name), 'utf8').trim());
  // Stands in for the licence text when the folder has no matching file.
  const holder = typeof author === 'string' ? author : author.name;
  return [`${'='.repeat(80)}\n${name} ${version} (${license})`, ...(texts.length > 0 ? texts : [holder]), ''].join(
    '\n\n',
  );
}
