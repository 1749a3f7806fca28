/*
 * Installs what the benchmarks need, bundles them with their fixtures and runs them with the
 * arguments given.
 */
import { cpSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { installPackages, installTestPrograms } from './install.js';
import { root, runNode } from './process.js';
import { buildOutdated } from './targets.js';

await installTestPrograms();
await installPackages();
await buildOutdated();

/**
 * Imported only now, because it loads esbuild, which the installation above may just have brought.
 */
const { bundleBridges, bundleForNode } = await import('./bundle.js');
const fixture = join(root, 'bench/shell/fixture');
const builtFixture = join(root, 'dist/bench/fixture');
// TypeScript sources stay behind, as their bundles are written to the same folder below.
cpSync(fixture, builtFixture, { recursive: true, filter: (path) => !path.endsWith('.ts') });
// The type makes Node.js load the bundled .js files as ES modules.
writeFileSync(join(builtFixture, 'package.json'), JSON.stringify({ productName: 'Bench', type: 'module' }));
await Promise.all([
  bundleForNode({ entryPoints: ['bench/main.ts'], outdir: 'dist/bench', packages: 'external' }),
  bundleForNode({ entryPoints: [join(fixture, 'main.ts')], outdir: builtFixture }),
  bundleForNode({ entryPoints: { logging: 'bench/logging/fixture.ts' }, outdir: builtFixture }),
  bundleForNode({ entryPoints: { 'plain-window': 'bench/popup/fixture.ts' }, outdir: builtFixture }),
  bundleBridges(fixture, builtFixture),
]);
runNode('dist/bench/main.js', ...process.argv.slice(2));
