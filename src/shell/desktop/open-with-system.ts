import { spawn } from 'node:child_process';

/** `xdg-open` fails at once or not at all, but may stay as long as the program that it started. */
const verdictMs = 2000;

/** @param target An address or an absolute path, so that it can't be taken for an option. */
export function openWithSystem(target: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const opener = spawn('xdg-open', [target], { detached: true, stdio: 'ignore' });
    opener.unref();
    opener.on('error', () => reject(new Error("xdg-open can't be run. Install the package xdg-utils.")));
    opener.on('exit', (code) => (code ? reject(new Error(`xdg-open failed with code ${code}.`)) : resolve()));
    setTimeout(resolve, verdictMs);
  });
}
