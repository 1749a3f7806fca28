import { installPackages } from './install.js';
import { runNode } from './process.js';
import { buildOutdated } from './targets.js';

installPackages();
await buildOutdated();
runNode('dist/service/package.js', ...process.argv.slice(2));
