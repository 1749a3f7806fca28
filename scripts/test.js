import { installPackages, installTestPrograms } from './install.js';
import { runNode } from './process.js';
import { buildOutdated } from './targets.js';

await installTestPrograms();
await installPackages();
await buildOutdated();

const args = process.argv.slice(2);
const paths = args.filter((arg) => !arg.startsWith('-'));
// Merely loading the project of the pages compiles all of them.
const isBrowserOnly = paths.length > 0 && paths.every((path) => path.startsWith('test/'));
// React's tests need its development build, which "production" would hide from them.
delete process.env.NODE_ENV;
runNode('node_modules/vitest/vitest.mjs', 'run', ...(isBrowserOnly ? ['--project=browser'] : []), ...args);
