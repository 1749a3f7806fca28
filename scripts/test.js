import { installPackages, installTestPrograms } from './install.js';
import { runNode } from './process.js';
import { buildOutdated } from './targets.js';

installPackages();
installTestPrograms();
await buildOutdated();
runNode('node_modules/vitest/vitest.mjs', 'run', ...process.argv.slice(2));
