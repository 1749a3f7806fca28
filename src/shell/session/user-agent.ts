import { spawnSync } from 'node:child_process';
import { findBrowser } from '../browser/find-browser.js';

const systems: Partial<Record<NodeJS.Platform, string>> = {
  win32: 'Windows NT 10.0; Win64; x64',
  darwin: 'Macintosh; Intel Mac OS X 10_15_7',
};

/** What the browser would call itself. It is needed for the browser's command line, so the browser can't be asked. */
export function defaultUserAgent(): string {
  const program = findBrowser();
  const output = program && spawnSync(program, ['--version'], { encoding: 'utf8', timeout: 10_000 }).stdout;
  // A browser that fails here fails to start too, and the user is told then.
  const major = /(\d+)\.\d+\.\d+/.exec(output ?? '')?.[1] ?? '0';
  const system = systems[process.platform] ?? 'X11; Linux x86_64';
  return `Mozilla/5.0 (${system}) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/${major}.0.0.0 Safari/537.36`;
}
