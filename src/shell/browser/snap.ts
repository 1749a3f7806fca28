/**
 * Ubuntu's Chromium is a snap. It sees neither the hidden folders of its user's home nor /tmp, and loses the sockets
 * that Node.js passes on in place of pipes.
 */
import { homedir } from 'node:os';
import { join } from 'node:path';
import { findBrowser, isSnap } from './find-browser.js';

/** Where the browser's profiles lie: in the user-data folder, if the browser can see that. */
export function folderForProfiles(userData: string): string {
  return isSnap(findBrowser()) ? join(homedir(), 'snap/chromium/common', userData) : userData;
}

/** @param pipes Redirections that put a `cat` between each socket and a real pipe. Then bash becomes the browser. */
export function browserCommand(program: string, args: string[], pipes: string): [program: string, args: string[]] {
  return isSnap(program) ? ['bash', ['-c', `exec ${pipes} "$0" "$@"`, program, ...args]] : [program, args];
}
