import { mkdirSync, readlinkSync, rmSync, writeFileSync } from 'node:fs';
import type { Server } from 'node:net';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { commandLineOf } from '../browser/browser-process';
import { writeControlExtension } from '../browser/control-extension';
import { readIfThere, systemFolders } from './folders';
import { claimFolder } from './instance-lock';

/** The system's window frame, none of a web browser's offers, and no record of where the pages have been. */
const preferences = {
  browser: { custom_chrome_frame: false },
  credentials_enable_service: false,
  autofill: { profile_enabled: false, credit_card_enabled: false },
  history: { saving_disabled: true },
  translate: { enabled: false },
  safebrowsing: { enabled: false },
  signin: { allowed: false, allowed_on_next_startup: false },
  // A download neither paints the browser's bubble over the page nor asks whether there may be several.
  download_bubble: { partial_view_enabled: false },
  profile: { default_content_setting_values: { automatic_downloads: 1 } },
};

function merged(stored: unknown, wanted: object): object {
  const known: object = typeof stored === 'object' && stored ? stored : {};
  const entries = Object.entries(wanted).map(([name, value]) => [
    name,
    typeof value === 'object' ? merged(Reflect.get(known, name), value) : value,
  ]);
  return { ...known, ...Object.fromEntries(entries) };
}

/** At every start, so that a profile of an earlier version gets them too. */
function writePreferences(file: string): void {
  let stored: unknown;
  try {
    stored = JSON.parse(readIfThere(file) ?? '{}');
  } catch {
    // The browser would discard it too.
  }
  const download = { default_directory: systemFolders.downloads() };
  writeFileSync(file, JSON.stringify(merged(stored, { ...preferences, download })));
}

export interface Profile {
  folder: string;
  extensionFolder: string;
  claim: Server;
}

export const profileFolder = (userData: string, number = 1) =>
  join(userData, number === 1 ? 'browser' : `browser-${number}`);

/** Without any room left the browser hangs at its start, and its preferences would be cut off. */
function requireRoom(folder: string): void {
  const probe = join(folder, '.room');
  try {
    writeFileSync(probe, Buffer.alloc(64 * 1024));
  } finally {
    rmSync(probe, { force: true });
  }
}

/** Takes "browser" in the user-data folder or, while other instances run, "browser-2" and so on. */
export async function takeProfile(userData: string): Promise<Profile> {
  requireRoom(userData);
  for (let number = 1; ; number++) {
    const folder = profileFolder(userData, number);
    mkdirSync(join(folder, 'Default'), { recursive: true, mode: 0o700 });
    const claim = await claimFolder(folder);
    if (!claim) continue;

    await formerBrowserEnded(folder);
    writePreferences(join(folder, 'Default/Preferences'));
    withoutIconDatabase(folder);
    const extensionFolder = join(folder, 'control');
    writeControlExtension(extensionFolder);
    return { folder, extensionFolder, claim };
  }
}

/** It lists every page's address, and no preference stops it. With a folder in its place the browser does without. */
function withoutIconDatabase(folder: string): void {
  const database = join(folder, 'Default/Favicons');
  rmSync(database, { recursive: true, force: true });
  mkdirSync(database);
}

/** A browser outlives its main process by a moment, and another on the same profile would end at once. */
async function formerBrowserEnded(folder: string): Promise<void> {
  let pid: number;
  try {
    pid = Number(readlinkSync(join(folder, 'SingletonLock')).split('-').at(-1));
  } catch {
    return;
  }
  const deadline = Date.now() + 15_000;
  while (commandLineOf(pid).includes(folder) && Date.now() < deadline) await delay(10);
}
