// Plain JavaScript, because the start script needs it before anything is installed or built.
import { accessSync, constants, readFileSync, statSync } from 'node:fs';
import { delimiter, join } from 'node:path';

const commands = ['chromium', 'chromium-browser'];
const usualPlaces = [
  '/usr/bin/chromium',
  '/usr/lib/chromium/chromium',
  '/snap/bin/chromium',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  join(process.env.LOCALAPPDATA ?? '', 'Chromium/Application/chrome.exe'),
];

/** @param {string} path */
function isExecutable(path) {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}

/** @param {string} command */
export function findOnPath(command) {
  return (process.env.PATH ?? '')
    .split(delimiter)
    .filter(Boolean)
    .map((folder) => join(folder, command))
    .find(isExecutable);
}

/** @param {string} [program] */
export function isSnap(program = '') {
  if (program.startsWith('/snap/bin/')) return true;
  try {
    // Ubuntu's package `chromium-browser` is a short script that calls the snap.
    return statSync(program).size < 10_000 && readFileSync(program, 'utf8').includes('/snap/bin/chromium');
  } catch {
    return false;
  }
}

/**
 * The Chromium to run: the setting `CHROMIUM_PATH` as it stands, else the one on PATH, else one in a usual place. A snap
 * comes last, because it can do less.
 */
export function findBrowser() {
  if (process.env.CHROMIUM_PATH) return process.env.CHROMIUM_PATH;
  const found = [...commands.map(findOnPath), ...usualPlaces.filter(isExecutable)].filter((path) => path !== undefined);
  return found.find((program) => !isSnap(program)) ?? found[0];
}
