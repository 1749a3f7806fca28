import { spawn } from 'node:child_process';
import { join } from 'node:path';
import { installPackages, installPrograms } from './install.js';
import { applicationFolder, buildOutdated } from './targets.js';

await installPrograms('chromium');
await installPackages();
await buildOutdated();

const application = spawn(process.execPath, [join(applicationFolder, 'main.js'), ...process.argv.slice(2)], {
  stdio: 'inherit',
});
// The terminal sends Ctrl+C to the application too; stay until it has ended.
process.on('SIGINT', () => {});
process.on('SIGTERM', () => application.kill());
application.on('exit', (code) => process.exit(code ?? 1));
