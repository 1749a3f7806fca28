import { cpSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll } from 'vitest';
import { bundleBridges, bundleForNode } from '../../scripts/bundle.js';

/**
 * Builds a folder with `main.ts`, any `preload-*.ts` and pages into a temporary application folder, for the tests of
 * one file.
 * @returns The main script, for `launch({ program })`.
 */
export function useFixture(folder: string): string {
  const application = mkdtempSync(join(tmpdir(), 'kessa-fixture-'));
  beforeAll(async () => {
    cpSync(folder, application, { recursive: true, filter: (path) => !path.endsWith('.ts') });
    const manifest = { productName: 'Shell Fixture', version: '1.2.3', type: 'module' };
    writeFileSync(join(application, 'package.json'), JSON.stringify(manifest));
    await Promise.all([
      bundleForNode({ entryPoints: [join(folder, 'main.ts')], outdir: application }),
      bundleBridges(folder, application),
    ]);
  });
  afterAll(() => rmSync(application, { recursive: true, force: true }));
  return join(application, 'main.js');
}
