// Loaded into the product with `node --import`. On SIGUSR2 it runs the script that the test has left in the home folder.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { runInThisContext } from 'node:vm';

process.on('SIGUSR2', () => runInThisContext(readFileSync(join(process.env.HOME, 'provocation'), 'utf8')));
