/*
 * Checks, in a temporary folder, that a store which can't parse its file starts empty and that its
 * next write leaves the old text in a file of its own.
 */
import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { DashboardStore } from './dashboard-store';

test('dashboards of a form that is not known are kept aside, not overwritten', () => {
  const folder = mkdtempSync(join(tmpdir(), 'dashboards-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  vi.spyOn(console, 'error').mockReturnValueOnce();
  const file = join(folder, 'dashboards.json');
  const unknown = '{"supervisor":{"version":2}}';
  writeFileSync(file, unknown);

  const store = new DashboardStore(file);
  expect(store.of('supervisor')).toEqual([]);
  store.replace('supervisor', []);

  // Compares the contents without the names, so the test doesn't depend on what the file set aside
  // is called.
  const contents = readdirSync(folder).map((name) => readFileSync(join(folder, name), 'utf8'));
  expect(contents.toSorted()).toEqual(['{"supervisor":[]}', unknown]);
});
