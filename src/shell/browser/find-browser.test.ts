/*
 * Checks the browser search against a temporary folder that holds two executable scripts and
 * stands alone on PATH; both are removed again when the test ends.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { findBrowser } from './find-browser.js';

test('a snap is taken only where there is no other browser', () => {
  const folder = mkdtempSync(join(tmpdir(), 'browsers-'));
  onTestFinished(() => {
    vi.unstubAllEnvs();
    rmSync(folder, { recursive: true });
  });
  // `chromium` is looked up first, so search order alone would pick the snap.
  const [snap, other] = [join(folder, 'chromium'), join(folder, 'chromium-browser')];
  writeFileSync(snap, '#!/bin/sh\nexec /snap/bin/chromium "$@"\n', { mode: 0o755 });
  writeFileSync(other, '#!/bin/sh\nexec /usr/lib/chromium/chromium "$@"\n', { mode: 0o755 });
  vi.stubEnv('PATH', folder);
  vi.stubEnv('CHROMIUM_PATH', '');
  expect(findBrowser()).toBe(other);
});
