/*
 * Checks where the default user agent gets its major version: from the profile's note while the
 * same installation is in place, otherwise from running the program. Small shell scripts in a
 * temporary profile folder play the browsers.
 */
import { chmodSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { defaultUserAgent, noteVersion } from './user-agent';

let profile: string;

function install(name: string, version: string): string {
  const program = join(profile, name);
  rmSync(program, { force: true });
  writeFileSync(program, `#!/bin/sh\necho Chromium ${version}\n`);
  chmodSync(program, 0o755);
  return program;
}

beforeEach(() => {
  profile = mkdtempSync(join(tmpdir(), 'kessa-profile-'));
  vi.stubEnv('CHROMIUM_PATH', install('browser', '157.0.1.2'));
});

afterEach(() => {
  vi.unstubAllEnvs();
  rmSync(profile, { recursive: true });
});

test.for([
  ['asks a browser that has not run yet', undefined, 157],
  ['believes what the browser said when it last ran', () => {}, 156],
  ['asks a browser that was installed since', () => install('browser', '158.0.10.20'), 158],
  ['asks another browser', () => vi.stubEnv('CHROMIUM_PATH', install('other', '159.0.1.2')), 159],
] as const)('%s', ([_name, changeAfterRun, version]) => {
  if (changeAfterRun) {
    // The note says 156 while the script prints 157, so the result shows which of them was used.
    noteVersion(profile, 'Chrome/156.0.3.4');
    changeAfterRun();
  }
  expect(defaultUserAgent(profile)).toContain(` Chrome/${version}.0.0.0 `);
});
