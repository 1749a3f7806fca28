import { spawnSync } from 'node:child_process';
import { realpathSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { readIfThere } from '../application/folders';
import { findBrowser } from '../browser/find-browser.js';
import { browserCommand } from '../browser/snap';

const systems: Partial<Record<NodeJS.Platform, string>> = {
  win32: 'Windows NT 10.0; Win64; x64',
  darwin: 'Macintosh; Intel Mac OS X 10_15_7',
};

const noteIn = (profile: string) => join(profile, 'last-browser');

/** Names one installation of one browser. Undefined for a program that only PATH leads to. */
function installationOf(program: string): string | undefined {
  try {
    const path = realpathSync(program);
    const { size, ctimeMs } = statSync(path);
    return `${path} ${size} ${ctimeMs}`;
  } catch {
    return undefined;
  }
}

/** For the next start with this profile. @param version What the running browser says. */
export function noteVersion(profile: string, version: string): void {
  writeFileSync(noteIn(profile), `${installationOf(findBrowser() ?? '')}\n${version}`);
}

/** Asking a browser that doesn't run takes half a start, so what it said when it last ran will do. */
function versionOf(program: string, profile: string): string {
  const [installation, version] = readIfThere(noteIn(profile))?.split('\n') ?? [];
  if (version && installation === installationOf(program)) return version;
  return spawnSync(...browserCommand(program, ['--version'], '> >(cat)'), { encoding: 'utf8', timeout: 10_000 }).stdout;
}

/** What the browser would call itself. It is needed for the browser's command line, so the browser can't be asked. */
export function defaultUserAgent(profile: string): string {
  const program = findBrowser();
  // A browser that fails here fails to start too, and the user is told then.
  const major = /(\d+)\.\d+\.\d+/.exec((program && versionOf(program, profile)) ?? '')?.[1] ?? '0';
  const system = systems[process.platform] ?? 'X11; Linux x86_64';
  return `Mozilla/5.0 (${system}) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/${major}.0.0.0 Safari/537.36`;
}
