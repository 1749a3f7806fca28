import { spawn, spawnSync } from 'node:child_process';
import { join } from 'node:path';

const [major = 0, minor = 0] = process.versions.node.split('.').map(Number);
if (major < 20 || (major === 20 && minor < 19)) {
  fail(`This needs Node.js 20.19 or newer. ${process.execPath} is ${process.version}.`);
}

export const root = join(import.meta.dirname, '..');

/** @param {string} message @returns {never} */
export function fail(message) {
  console.error(message);
  process.exit(1);
}

/**
 * Runs a program in the repository's root, and tells whether it succeeded.
 * @param {string} program @param {string[]} args @param {import('node:child_process').SpawnSyncOptions} [options]
 */
export function succeeds(program, args, options) {
  return spawnSync(program, args, { cwd: root, stdio: 'inherit', ...options }).status === 0;
}

/**
 * Like `succeeds`, for what says nothing for a minute: dots show that it goes on.
 * @param {string} program @param {string[]} args @param {import('node:child_process').SpawnOptions} [options]
 */
export async function succeedsSlowly(program, args, options) {
  const dots = setInterval(() => process.stdout.write('.'), 2000);
  const child = spawn(program, args, { cwd: root, stdio: 'inherit', ...options });
  const outcome = await new Promise((resolve) => child.on('exit', resolve).on('error', resolve));
  clearInterval(dots);
  console.log();
  return outcome === 0;
}

/** Runs a script with this Node.js, and ends this process when it fails. @param {string[]} args */
export function runNode(...args) {
  if (!succeeds(process.execPath, args)) process.exit(1);
}
