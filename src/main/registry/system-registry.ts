import { execFileSync } from 'node:child_process';
import { win32 } from 'node:path';
import type { Registry } from './registry';

function reg(...args: string[]): string {
  // By its full path: Windows would look in the working folder first.
  const tool = win32.join(process.env.SystemRoot ?? 'C:\\Windows', 'System32', 'reg.exe');
  return execFileSync(tool, [...args, '/reg:64'], { encoding: 'utf8', stdio: 'pipe', windowsHide: true });
}

function query(...args: string[]): string {
  try {
    return reg('query', ...args);
  } catch (error) {
    // Missing or not readable: only the tool's translated message tells which.
    if ((error as { status?: number }).status === 1) return '';
    throw error;
  }
}

const valueSwitch = (name: string) => (name ? ['/v', name] : ['/ve']);

/** The real registry, through the system's own tool. Not yet tried on Windows. */
export const systemRegistry: Registry = {
  read: (key, name) => / {4}REG_[A-Z_]+ {4}(.*)/.exec(query(key, ...valueSwitch(name)))?.[1],

  listSubkeys(key) {
    const depth = key.split('\\').length;
    return query(key)
      .split(/\r?\n/)
      .filter((line) => line.startsWith('HKEY_'))
      .flatMap((line) => line.split('\\')[depth] ?? []);
  },

  write(key, name, value) {
    reg('add', key, ...valueSwitch(name), '/t', 'REG_SZ', '/d', value, '/f');
  },

  remove(key, name) {
    reg('delete', key, ...valueSwitch(name), '/f');
  },
};
