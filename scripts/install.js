import { createHash } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { findBrowser, findOnPath } from '../src/shell/browser/find-browser.js';
import { fail, root, succeeds } from './process.js';

export function installPackages() {
  const stamp = join(root, 'node_modules/.installed-lock');
  const wanted = createHash('sha256')
    .update(readFileSync(join(root, 'package-lock.json')))
    .digest('hex');
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === wanted) return;

  console.log('Installing packages…');
  if (!succeeds('npm', ['ci', '--include=dev', '--loglevel=error'], { shell: process.platform === 'win32' })) {
    fail('The packages could not be installed: see the message of npm above.');
  }
  writeFileSync(stamp, wanted);
}

const debianPackages = {
  chromium: findBrowser,
  xvfb: () => findOnPath('Xvfb'),
  openbox: () => findOnPath('openbox'),
  xdotool: () => findOnPath('xdotool'),
  unzip: () => findOnPath('unzip'),
  dbus: () => findOnPath('dbus-daemon'),
  'xfce4-panel': () => findOnPath('xfce4-panel'),
  'x11-utils': () => findOnPath('xprop'),
  'x11-xserver-utils': () => findOnPath('xrandr'),
};

/** @param {(keyof typeof debianPackages)[]} names */
export function installPrograms(...names) {
  const missing = names.filter((name) => !debianPackages[name]());
  if (missing.length === 0) return;

  const advice = `Please install ${missing.join(', ')} (Debian: sudo apt-get install ${missing.join(' ')}); CHROMIUM_PATH names a Chromium in an unusual place.`;
  if (process.getuid?.() !== 0 || !findOnPath('apt-get')) fail(advice);

  console.log(`Installing ${missing.join(', ')}…`);
  /** @param {string[]} args */
  const apt = (...args) =>
    succeeds('apt-get', ['-qq', ...args], {
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
      stdio: ['ignore', 'ignore', 'inherit'],
    });
  if (!apt('update') || !apt('install', '--yes', ...missing)) fail(advice);
}

/** The browser, and a desktop of our own to put its windows on. */
export function installTestPrograms() {
  installPrograms(
    'chromium',
    'xvfb',
    'openbox',
    'xdotool',
    'unzip',
    'x11-utils',
    'x11-xserver-utils',
    'dbus',
    'xfce4-panel',
  );
}
