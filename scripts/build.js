/*
 * Installs the packages, then builds outdated targets, with the arguments as their names.
 */
import { installPackages } from './install.js';
import { buildOutdated } from './targets.js';

await installPackages();
await buildOutdated(process.argv.slice(2));
