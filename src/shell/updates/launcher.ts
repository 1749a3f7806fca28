import { readFileSync } from 'node:fs';
import { dirname, join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { Worker } from 'node:worker_threads';
import { compareVersions } from 'compare-versions';
import { configHome, launcherKey, mainScript } from '../application/folders';
import { ownPath } from '../application/ownership';
import {
  endIfItHangs,
  forgetFailures,
  keepsFailing,
  type Launch,
  launchKey,
  noteStart,
  unansweredCode,
  withdrawStart,
} from './failed-starts';
import { applicationPath, entryScript, installedVersions, versionsFolder } from './versions';

/**
 * For the main script: runs the highest installed version above its own that can start, else the entry script beside it.
 * @param userDataPath Where the application will put its user data, from the default folder.
 * @param longestStartMs After this time an update that isn't confirmed hangs, and is ended. The browser alone has a minute.
 */
export async function launchNewestVersion(userDataPath = '', longestStartMs = 120_000): Promise<void> {
  const launcher = mainScript();
  const home = dirname(launcher);
  const { productName, version: ownVersion } = JSON.parse(readFileSync(join(home, 'package.json'), 'utf8'));
  const folder = versionsFolder(resolve(configHome(), productName, userDataPath));
  const updates = higherVersions(folder, ownVersion);
  const passedOver: string[] = [];
  let starting: string | undefined;
  let watch: Worker | undefined;

  const onExit = (code: number) => {
    // The user has quit, or another instance runs.
    const hasFailed = code !== 0 && code !== unansweredCode;
    if (!hasFailed && starting) withdrawStart(starting);
    // The built-in version fails too: the cause lies elsewhere, so the updates get another chance.
    if (hasFailed && !starting) for (const version of updates) forgetFailures(join(folder, version));
  };
  process.once('exit', onExit);
  const launch: Launch = {
    passedOver,
    confirm() {
      process.off('exit', onExit);
      void watch?.terminate();
      if (starting) forgetFailures(starting);
    },
  };
  Reflect.set(globalThis, launcherKey, launcher);
  Reflect.set(globalThis, launchKey, launch);

  for (const version of updates) {
    try {
      const versionFolder = ownPath(join(folder, version));
      const script = ownPath(join(versionFolder, applicationPath, entryScript));
      if (keepsFailing(versionFolder)) throw new Error('its last starts have all failed');
      starting = versionFolder;
      noteStart(starting);
      watch = endIfItHangs(longestStartMs);
      await run(script);
      console.log(`Running the installed update ${version}. Remove ${folder} to run ${ownVersion} again.`);
      return;
    } catch (error) {
      const report = `The installed update ${version} was passed over: ${error}`;
      console.error(report);
      passedOver.push(report);
      void watch?.terminate();
      if (starting) withdrawStart(starting);
      starting = undefined;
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
