import { rmSync } from 'node:fs';
import { join } from 'node:path';
import { installPackages } from './install.js';
import { root, runNode } from './process.js';
import { buildOutdated } from './targets.js';

await installPackages();
// The parts of earlier builds, which a running service may still need, don't belong into a release.
for (const built of ['dist/service', 'dist/stamps/service'])
  rmSync(join(root, built), { recursive: true, force: true });
await buildOutdated();
runNode('dist/service/package.js', ...process.argv.slice(2));
