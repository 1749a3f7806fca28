import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { cpSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { delimiter, join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';

const signals = ['SIGINT', 'SIGTERM', 'SIGHUP'] as const;

test.each(signals)('npm ends with an installation that gets %s', async (signal) => {
  const folder = mkdtempSync(join(tmpdir(), 'kessa-install-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  for (const part of ['package.json', 'package-lock.json', 'scripts', 'src/shell/browser/find-browser.js']) {
    cpSync(join(import.meta.dirname, '..', part), join(folder, part), { recursive: true });
  }
  const deafNpm = "#!/bin/sh\ntrap '' INT TERM HUP\necho started >&2\nexec sleep 20\n";
  writeFileSync(join(folder, 'npm'), deafNpm, { mode: 0o755 });

  const env = { ...process.env, PATH: folder + delimiter + process.env.PATH };
  const installation = spawn(process.execPath, [join(folder, 'scripts/build.js')], { env });
  await once(installation.stderr, 'data');
  // A terminal that closes sends it more than once, and so does an npm that passes it on.
  for (let times = 0; times < 10_000; times++) installation.kill(signal);
  installation.stdout.resume();
  // Comes when npm has let go of the output too.
  expect(await once(installation, 'close')).toEqual([null, signal]);
});
