/*
 * Bundles a small program that writes twenty values through FileRegistry, and runs it in separate
 * processes on one file: once alone against an abandoned lock, then three times at once. No value
 * may be missing afterwards.
 */
import { execFile } from 'node:child_process';
import { mkdirSync, mkdtempSync, readFileSync, rmSync, utimesSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { build } from 'esbuild';
import { expect, onTestFinished, test } from 'vitest';

test('processes that write at once lose nothing, also after one was killed with the lock', {
  timeout: 60_000,
}, async () => {
  const folder = mkdtempSync(join(tmpdir(), 'registry-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const [file, writer] = [join(folder, 'registry.json'), join(folder, 'writer.cjs')];
  // The process number and the index make each name unique, so a lost write shows as a missing
  // name: four runs of 20 give 80.
  const contents = `import { FileRegistry } from './file-registry';
    for (let index = 0; index < 20; index++) new FileRegistry(process.argv[2]).write('Key', process.pid + '.' + index, '');`;
  await build({
    stdin: { contents, resolveDir: import.meta.dirname },
    bundle: true,
    platform: 'node',
    outfile: writer,
  });
  const write = () => promisify(execFile)(process.execPath, [writer, file]);
  mkdirSync(`${file}.lock`);
  // Dates the lock to 1970, so the first writer finds it stale at once and needn't wait.
  utimesSync(`${file}.lock`, 0, 0);

  await write();
  await Promise.all([write(), write(), write()]);

  expect(Object.keys(JSON.parse(readFileSync(file, 'utf8')).Key)).toHaveLength(80);
});
