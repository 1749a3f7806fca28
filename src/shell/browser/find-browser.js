// Plain JavaScript, because the start script needs it before anything is installed or built.
import { accessSync, constants } from 'node:fs';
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

/** The Chromium to run: the setting `CHROMIUM_PATH` as it stands, else the one on PATH, else one in a usual place. */
export function findBrowser() {
  return process.env.CHROMIUM_PATH || commands.map(findOnPath).find(Boolean) || usualPlaces.find(isExecutable);
}
