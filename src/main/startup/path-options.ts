import { mkdirSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { type ApplicationStartupOptions, StartupArgumentNames } from '#shared/startup/startup-options';
import { app } from '#shell';

/**
 * Sets the user-data and logs folders. A relative `userDataPath` lies below the default folder.
 * @returns The failure, when the wanted folder can't be created. The default folders are set then.
 */
export function applyPathOptions({ userDataPath = '' }: ApplicationStartupOptions): Error | undefined {
  const defaultFolder = app.folder('userData');
  const wanted = resolve(defaultFolder, userDataPath);
  const failure = createFolder(wanted);
  const folder = failure ? defaultFolder : wanted;
  app.setFolder('userData', folder);
  app.setFolder('logs', join(folder, 'logs'));
  return failure;
}

function createFolder(folder: string): Error | undefined {
  try {
    mkdirSync(folder, { recursive: true, mode: 0o700 });
    return undefined;
  } catch (cause) {
    const { code } = cause as NodeJS.ErrnoException;
    const advice = `Check its permissions, or choose another with --${StartupArgumentNames.UserDataPath}.`;
    return new Error(`The user-data folder ${folder} can't be created (${code}). ${advice}`, { cause });
  }
}
