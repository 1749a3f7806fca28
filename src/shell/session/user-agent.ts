import { spawnSync } from 'node:child_process';
import { statSync } from 'node:fs';
import { join } from 'node:path';
import { readIfThere } from '../application/folders';
import { findBrowser } from '../browser/find-browser.js';

const systems: Partial<Record<NodeJS.Platform, string>> = {
  win32: 'Windows NT 10.0; Win64; x64',
  darwin: 'Macintosh; Intel Mac OS X 10_15_7',
};

/** Asking the browser takes it half a start, so a version that it has noted in its profile since its installation will do. */
function versionOf(program: string, profile: string): string {
  const note = join(profile, 'Last Version');
  const noted = statSync(note, { throwIfNoEntry: false })?.mtimeMs ?? 0;
  const installed = statSync(program, { throwIfNoEntry: false })?.ctimeMs ?? Number.POSITIVE_INFINITY;
  const version = noted > installed && readIfThere(note);
  return version || spawnSync(program, ['--version'], { encoding: 'utf8', timeout: 10_000 }).stdout;
}

/** What the browser would call itself. It is needed for the browser's command line, so the browser can't be asked. */
export function defaultUserAgent(profile: string): string {
  const program = findBrowser();
  // A browser that fails here fails to start too, and the user is told then.
  const major = /(\d+)\.\d+\.\d+/.exec((program && versionOf(program, profile)) ?? '')?.[1] ?? '0';
  const system = systems[process.platform] ?? 'X11; Linux x86_64';
  return `Mozilla/5.0 (${system}) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/${major}.0.0.0 Safari/537.36`;
}
