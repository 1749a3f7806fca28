/*
 * Runs the bundled launcher in processes of its own, with a built-in version 1.0.0 and an update
 * 2.0.0 in a temporary folder. The first word of the output tells which version was started, and
 * the exit code or signal how it ended. Failed starts are recorded in that folder and outlast each
 * process, so the order of starts within a test matters.
 */
import { execFileSync, spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { chmodSync, cpSync, mkdirSync, mkdtempSync, renameSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { open } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { build } from 'esbuild';
import { expect, onTestFinished, test } from 'vitest';

const runs = "globalThis[Symbol.for('desktop-shell.launch')].confirm();";
const fails = 'process.exit(1);';
const ends = 'process.exit(0);';
const hangs = 'for (;;);';
const isUnanswered = 'process.exit(2);';
const isKilled = "process.kill(process.pid, 'SIGKILL');";

/** Builds a launcher with an update beside it. Each version says its name, and meets the FATE of the environment. */
async function installLauncher(longestStartMs?: number): Promise<string> {
  const folder = mkdtempSync(join(tmpdir(), 'launcher-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const main = join(folder, 'main.mjs');
  // An absolute path makes `resolve()` drop the configuration folder before it, so the updates are
  // sought in the temporary folder. Without `longestStartMs` the text says `undefined`, and the
  // launcher's default applies.
  const contents = `import { launchNewestVersion } from './launcher'; await launchNewestVersion(${JSON.stringify(folder)}, ${longestStartMs});`;
  await build({
    stdin: { contents, resolveDir: import.meta.dirname },
    bundle: true,
    platform: 'node',
    format: 'esm',
    outfile: main,
  });
  writeFileSync(join(folder, 'package.json'), '{"productName":"Sample","version":"1.0.0"}');
  const update = join(folder, 'versions/2.0.0/app');
  mkdirSync(update, { recursive: true });
  for (const [place, version] of Object.entries({ [folder]: 'own', [update]: 'update' }))
    writeFileSync(join(place, 'application.js'), `console.log('${version}'); eval(process.env.FATE);`);
  return main;
}

test('an update that hangs at its start is ended, but none that runs', { timeout: 60_000 }, async () => {
  const main = await installLauncher(3000);
  const ended = (fate: string) =>
    spawnSync(process.execPath, [main], { env: { FATE: fate }, timeout: 30_000, killSignal: 'SIGTERM' });
  // SIGKILL comes from the launcher's watching thread after 3 seconds; the test's own limit would
  // send SIGTERM.
  expect(ended(hangs)).toMatchObject({ signal: 'SIGKILL' });
  // Confirming stops the watch, so this one outlives the 3 seconds and reaches its own exit at 4.
  expect(ended(`${runs} setTimeout(() => process.exit(7), 4000)`)).toMatchObject({ status: 7 });
});

test('a version that keeps failing before it runs is given up, unless the built-in one fails too', {
  timeout: 60_000,
}, async () => {
  const main = await installLauncher();
  const started = (fate: string) => {
    const { stdout } = spawnSync(process.execPath, [main], {
      encoding: 'utf8',
      env: { FATE: fate },
      timeout: 3000,
      killSignal: 'SIGKILL',
    });
    // The launcher prints a line of its own after the version's, hence only the first counts.
    return stdout.split('\n')[0];
  };

  // Three failures in a row are too many. After these starts the record holds 1, 0, 1, 2, 2, 0, 1,
  // 2, 2, 2 and 3 of them: confirming clears it, while an exit with 0 or 2 only withdraws its own
  // line.
  for (const fate of [fails, runs + fails, fails, isKilled, ends, runs, isKilled, hangs, ends, isUnanswered, fails])
    expect(started(fate)).toBe('update');
  // With three failures the update is passed over. The built-in version leaves the record alone
  // when it runs or is unanswered; once it fails itself, the record is cleared and the update gets
  // its next chance.
  expect(started(runs)).toBe('own');
  expect(started(isUnanswered)).toBe('own');
  expect(started(fails)).toBe('own');
  expect(started(runs)).toBe('update');

  // Starts that still go on, as when several links are opened at once, haven't failed.
  for (let count = 0; count < 4; count++) {
    // Neither confirms nor ends. The fourth start finds three lines, but their processes are alive
    // and younger than 10 seconds, so none counts as a failure.
    const start = spawn(process.execPath, [main], { env: { FATE: 'setInterval(() => {}, 1000)' } });
    onTestFinished(() => void start.kill('SIGKILL'));
    expect(String(await once(start.stdout, 'data'))).toMatch(/^update/);
  }
});

test('an update that another user could have changed is passed over', { timeout: 30_000 }, async () => {
  const main = await installLauncher();
  const script = join(dirname(main), 'versions/2.0.0/app/application.js');
  // `mkdtempSync` opens the folder to its owner alone, which would keep others from the script
  // whatever its own mode.
  chmodSync(dirname(main), 0o755);
  chmodSync(script, 0o777);
  const { stdout, stderr } = spawnSync(process.execPath, [main], { encoding: 'utf8', env: { FATE: runs } });
  expect([stdout, stderr]).toEqual(['own\n', expect.stringContaining(`can write ${script}\n`)]);
});

test('what runs is what was checked, also when a link has been led elsewhere since', { timeout: 30_000 }, async () => {
  const main = await installLauncher();
  const folder = dirname(main);
  const [link, checked, other] = [join(folder, 'versions'), join(folder, 'checked'), join(folder, 'other')];
  // The copy differs only in what its script prints, so the output shows which folder was used.
  cpSync(link, other, { recursive: true });
  writeFileSync(join(other, '2.0.0/app/application.js'), `console.log('other'); ${runs}`);
  renameSync(link, checked);
  symlinkSync(checked, link);

  // The record of failed starts is read after the check. As a pipe, it keeps the launcher waiting there.
  const record = join(checked, '2.0.0/failed-starts');
  execFileSync('mkfifo', [record]);
  const start = spawn(process.execPath, [main], { env: { FATE: runs } });
  // Opening a pipe for writing waits until somebody reads it, so from here on the launcher is
  // known to have passed its check and to be waiting.
  const pipe = await open(record, 'w');
  // The pipe's name goes too, or the launcher would later note its start in a pipe instead of a
  // file.
  for (const path of [record, link]) rmSync(path);
  symlinkSync(other, link);
  // Ends the launcher's reading with an empty record, which is no reason to pass the update over.
  await pipe.close();
  // Had the launcher followed the link again, this would be "other".
  expect(String(await once(start.stdout, 'data'))).toMatch(/^update/);
});
