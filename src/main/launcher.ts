import { launchNewestVersion } from '#shell/launcher';
import { getStartupOptions } from './startup/startup-options';

function userDataPath(): string | undefined {
  try {
    return getStartupOptions(process.argv.slice(2)).userDataPath;
  } catch {
    // The application says what is wrong with the command line.
    return undefined;
  }
}

await launchNewestVersion(userDataPath());
