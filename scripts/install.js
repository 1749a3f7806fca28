/*
 * Installs the npm packages and the system programs that the other scripts need, and skips what is
 * already there. For packages, a stamp with the lock file's hash tells whether they are current;
 * for programs, a search for each executable does. It runs before any package is there, so it
 * imports only Node's own modules and the project's files.
 */
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { findBrowser, findOnPath } from '../src/shell/browser/find-browser.js';
import { fail, root, succeedsSlowly } from './process.js';

/** @type {NodeJS.Signals[]} */
const endSignals = ['SIGINT', 'SIGTERM', 'SIGHUP'];

export async function installPackages() {
  // Lies in node_modules, so it goes when that folder is deleted, and the next start installs
  // again.
  const stamp = join(root, 'node_modules/.installed-lock');
  const wanted = createHash('sha256')
    .update(readFileSync(join(root, 'package-lock.json')))
    .digest('hex');
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === wanted) return;

  process.stdout.write('Installing packages, which takes a minute…');
  const options = ['ci', '--include=dev', '--engine-strict=false', '--loglevel=error', '--no-progress'];
  // An interrupted npm goes on unseen, and would take away what the next start installs.
  const npm = new AbortController();
  /** @param {NodeJS.Signals} signal */
  const end = (signal) => {
    // Stops npm first, then takes this listener off, so that the signal sent again ends the
    // process in the usual way instead of coming back here.
    npm.abort();
    process.off(signal, end);
    process.kill(process.pid, signal);
  };
  for (const signal of endSignals) process.on(signal, end);
  // On Windows npm is a command script, which needs a shell to start.
  const shell = process.platform === 'win32';
  // SIGKILL, because npm could catch or ignore a milder signal and go on.
  const installed = await succeedsSlowly('npm', options, { shell, signal: npm.signal, killSignal: 'SIGKILL' });
  for (const signal of endSignals) process.off(signal, end);
  if (!installed) {
    fail('The packages could not be installed: see the message of npm above.');
  }
  // Written last, so an interrupted installation leaves no stamp that would pass for a finished
  // one.
  writeFileSync(stamp, wanted);
}

/**
 * Maps a Debian package to a check for its program, whose name can differ: xvfb brings Xvfb,
 * x11-utils brings xprop. A falsy result means that it is missing.
 */
const debianPackages = {
  chromium: findBrowser,
  xvfb: () => findOnPath('Xvfb'),
  openbox: () => findOnPath('openbox'),
  xfwm4: () => findOnPath('xfwm4'),
  xdotool: () => findOnPath('xdotool'),
  unzip: () => findOnPath('unzip'),
  dbus: () => findOnPath('dbus-daemon'),
  'xfce4-panel': () => findOnPath('xfce4-panel'),
  'x11-utils': () => findOnPath('xprop'),
  'x11-xserver-utils': () => findOnPath('xrandr'),
};

/** @param {(keyof typeof debianPackages)[]} names */
export async function installPrograms(...names) {
  const missing = names.filter((name) => !debianPackages[name]());
  if (missing.length === 0) return;

  const otherwise = missing.includes('chromium') ? ', or let CHROMIUM_PATH name a Chromium in an unusual place' : '';
  // The tests can't use Ubuntu's Chromium.
  const onUbuntu = names.join() === 'chromium' ? ', Ubuntu: sudo snap install chromium' : '';
  // With unzip and dbus missing: "Please install unzip, dbus (Debian: sudo apt-get install unzip
  // dbus)."
  const advice = `Please install ${missing.join(', ')} (Debian: sudo apt-get install ${missing.join(' ')}${onUbuntu})${otherwise}.`;
  // Only root can install with apt-get. Where getuid doesn't exist, as on Windows, the comparison
  // also leads to the advice.
  if (process.getuid?.() !== 0 || !findOnPath('apt-get')) fail(advice);

  process.stdout.write(`Installing ${missing.join(', ')}, which can take some minutes…`);
  /** @param {string[]} args */
  const apt = (...args) =>
    succeedsSlowly('apt-get', ['-qq', ...args], {
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
      stdio: ['ignore', 'ignore', 'inherit'],
    });
  // The package lists are updated first, since apt-get can't find packages without them. If either
  // step fails, the advice is given as well.
  if (!(await apt('update')) || !(await apt('install', '--yes', ...missing))) fail(advice);
}

/** The browser, and a desktop of our own to put its windows on. */
export function installTestPrograms() {
  return installPrograms(
    'chromium',
    'xvfb',
    'openbox',
    'xfwm4',
    'xdotool',
    'unzip',
    'x11-utils',
    'x11-xserver-utils',
    'dbus',
    'xfce4-panel',
  );
}
