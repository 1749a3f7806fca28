/*
 * Checks types, page templates, then lint and format. The tools run from node_modules, so the
 * packages have to be installed first.
 */
import { installPackages } from './install.js';
import { runNode } from './process.js';

await installPackages();
console.log('Checking types and boundaries…');
runNode('node_modules/typescript-native/bin/tsc', '--build');
console.log('Checking pages and their templates…');
runNode('node_modules/@angular/compiler-cli/bundles/src/bin/ngc.js', '-p', 'src/pages/tsconfig.check.json', '--noEmit');
console.log('Checking lint and format…');
runNode('node_modules/@biomejs/biome/bin/biome', 'check', '--error-on-warnings');
