import { readFileSync } from 'node:fs';
import { dirname, join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { compareVersions } from 'compare-versions';
import { configHome, launcherKey, mainScript } from '../application/folders';
import { applicationPath, entryScript, installedVersions, versionsFolder } from './versions';

/**
 * For the main script: runs the highest installed version above its own, else the entry script beside it.
 * @param userDataPath Where the application will put its user data, from the default folder.
 */
export async function launchNewestVersion(userDataPath = ''): Promise<void> {
  const launcher = mainScript();
  const home = dirname(launcher);
  const { productName, version: ownVersion } = JSON.parse(readFileSync(join(home, 'package.json'), 'utf8'));
  const folder = versionsFolder(resolve(configHome(), productName, userDataPath));
  Reflect.set(globalThis, launcherKey, launcher);

  for (const version of higherVersions(folder, ownVersion)) {
    try {
      await run(join(folder, version, applicationPath, entryScript));
      console.log(`Running the installed update ${version}. Remove ${folder} to run ${ownVersion} again.`);
      return;
    } catch (error) {
      console.error(`The installed update ${version} is damaged and was passed over: ${error}`);
    }
  }
  await run(join(home, entryScript));
}

function higherVersions(folder: string, ownVersion: string): string[] {
  try {
    return installedVersions(folder).filter((version) => compareVersions(version, ownVersion) > 0);
  } catch (error) {
    console.error(`The installed updates can't be listed: ${error}`);
    return [];
  }
}

/** The shell finds the application folder through the script on the command line. */
function run(script: string): Promise<unknown> {
  process.argv[1] = script;
  return import(pathToFileURL(script).href);
}
