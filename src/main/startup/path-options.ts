import { join, resolve } from 'node:path';
import { type ApplicationStartupOptions, StartupArgumentNames } from '#shared/startup/startup-options';
import { app } from '#shell';
import { createFolder } from '#shell/create-folder';

/**
 * Sets the user-data and logs folders. A relative `userDataPath` lies below the default folder.
 * @returns The failure, when the wanted folder can't be created. The default folders are set then.
 * @throws When the default folder can't be created.
 */
export function applyPathOptions({ userDataPath = '' }: ApplicationStartupOptions): Error | undefined {
  const defaultFolder = app.folder('userData');
  const wanted = resolve(defaultFolder, userDataPath);
  const failure = tryToCreate(wanted);
  if (failure && wanted === defaultFolder) throw failure;
  const folder = failure ? defaultFolder : wanted;
  app.setFolder('userData', folder);
  app.setFolder('logs', join(folder, 'logs'));
  return failure;
}

function tryToCreate(folder: string): Error | undefined {
  try {
    createFolder(folder);
    return undefined;
  } catch (cause) {
    const { code } = cause as NodeJS.ErrnoException;
    const advice = `Check its permissions, or choose another with --${StartupArgumentNames.UserDataPath}.`;
    return new Error(`The user-data folder ${folder} can't be created (${code}). ${advice}`, { cause });
  }
}
