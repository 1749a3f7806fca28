import { readFileSync, realpathSync } from 'node:fs';
import { homedir, tmpdir } from 'node:os';
import { dirname, join } from 'node:path';

export const configHome = () => process.env.XDG_CONFIG_HOME || join(homedir(), '.config');
export const dataHome = () => process.env.XDG_DATA_HOME || join(homedir(), '.local/share');

export const mainScript = () => realpathSync(process.argv[1] ?? '.');

/** Where the launcher leaves its own path. An old launcher starts newer versions, so this name never changes. */
export const launcherKey = Symbol.for('desktop-shell.launcher');

/** What a further start must run, so that it finds the newest version. */
export const startScript = (): string => Reflect.get(globalThis, launcherKey) ?? mainScript();

export function readIfThere(file: string): string | undefined {
  try {
    return readFileSync(file, 'utf8');
  } catch (error) {
    if (['ENOENT', 'ENOTDIR', 'ESRCH'].includes((error as NodeJS.ErrnoException).code ?? '')) return undefined;
    throw error;
  }
}

function downloads(): string {
  const chosen = /^XDG_DOWNLOAD_DIR="(.+)"$/m.exec(readIfThere(join(configHome(), 'user-dirs.dirs')) ?? '')?.[1];
  return chosen?.replace('$HOME', homedir) ?? join(homedir(), 'Downloads');
}

/** The folders that the application can't choose. */
export const systemFolders = {
  appData: configHome,
  temp: tmpdir,
  downloads,
  program: () => dirname(process.execPath),
  application: () => dirname(mainScript()),
};
