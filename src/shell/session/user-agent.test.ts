import { chmodSync, mkdtempSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { defaultUserAgent } from './user-agent';

const hour = 3_600_000;
let profile: string;

beforeEach(() => {
  profile = mkdtempSync(join(tmpdir(), 'kessa-profile-'));
  const program = join(profile, 'browser');
  writeFileSync(program, '#!/bin/sh\necho Chromium 157.0.1.2\n');
  chmodSync(program, 0o755);
  vi.stubEnv('CHROMIUM_PATH', program);
});

afterEach(() => {
  vi.unstubAllEnvs();
  rmSync(profile, { recursive: true });
});

test.for([
  ['asks a browser that has not run yet', undefined, 157],
  ['asks a browser that was installed since it last ran', -hour, 157],
  ['believes what the browser noted when it last ran', hour, 156],
] as const)('%s', ([_name, notedAfterInstallation, version]) => {
  if (notedAfterInstallation) {
    const note = join(profile, 'Last Version');
    writeFileSync(note, '156.0.3.4');
    const time = new Date(Date.now() + notedAfterInstallation);
    utimesSync(note, time, time);
  }
  expect(defaultUserAgent(profile)).toContain(` Chrome/${version}.0.0.0 `);
});
