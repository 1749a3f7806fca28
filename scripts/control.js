/*
 * Readies the packages and the service, then passes the arguments to its control program.
 */
import { installPackages } from './install.js';
import { runNode } from './process.js';
import { buildOutdated } from './targets.js';

await installPackages();
await buildOutdated(['service']);
runNode('dist/service/control.js', ...process.argv.slice(2));
