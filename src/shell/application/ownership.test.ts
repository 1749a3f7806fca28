/*
 * Builds a real folder tree in the temp directory for each test and runs `ownPath` on the script
 * at its bottom. Modes and owners are changed between calls, so each expectation covers the whole
 * way up from the script, not one path alone.
 */
import { chmodSync, chownSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { ownPath } from './ownership';

function createProgram() {
  const folder = mkdtempSync(join(tmpdir(), 'ownership-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const version = join(folder, 'version');
  const script = join(version, 'script.js');
  mkdirSync(version, { mode: 0o755 });
  writeFileSync(script, '');
  return { folder, version, script };
}

test('only what no other user can change or replace is one’s own', () => {
  const { folder, version, script } = createProgram();
  // The new temp folder has mode 0o700, so the open `version` inside it does not count yet.
  chmodSync(version, 0o777);
  // Nobody else can enter the folder above.
  expect(() => ownPath(script)).not.toThrow();

  chmodSync(folder, 0o755);
  for (const path of [version, folder, script]) {
    // As a umask of 002 leaves it, in the user's own group.
    chmodSync(path, 0o775);
    // With `version` first in the list, this round starts from the 0o777 set above. Each round
    // ends at 0o755, so one path at a time is open.
    expect(() => ownPath(script)).not.toThrow();
    chmodSync(path, 0o777);
    expect(() => ownPath(script)).toThrow(`can write ${path}`);
    chmodSync(path, 0o755);
  }
});

// Only root can give a folder away.
test.runIf(process.getuid?.() === 0)('a folder that somebody else made is not one’s own', () => {
  const { folder, script } = createProgram();
  // An owner that is neither root nor this process fails, whatever the mode bits say.
  chownSync(folder, 65534, 65534);
  expect(() => ownPath(script)).toThrow('belongs to another user');
});
