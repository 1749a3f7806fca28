/*
 * Starts small Node programs as separate applications that ask for the local service of a data
 * folder, and checks how many services result and how long they live. Each test has its own
 * temporary directory with a link to the service and a freshly bundled program. A program reports
 * its service over IPC and then stays until it gets a message or is killed, so the test decides
 * when each one ends. Services are told apart by their ports.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdirSync, mkdtempSync, readFileSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, onTestFinished, test } from 'vitest';
import { bundleForNode } from '../../scripts/bundle.js';
import { root } from '../../scripts/process.js';
import { serviceFolder } from '../support/service';

let place: string;
beforeEach(async () => {
  place = mkdtempSync(join(tmpdir(), 'kessa-life-'));
  // A link, so that a test can take the service away by removing it, without touching the real
  // folder.
  symlinkSync(serviceFolder, join(place, 'service'));
  // Listening for a message keeps the IPC channel, and with it the program, alive. Disconnecting
  // closes the channel, after which the program should end by itself.
  const contents = `
    import { ensureLocalService } from './src/main/deployment/local-service';
    process.send(await ensureLocalService(process.argv[2]));
    process.once('message', () => process.disconnect());`;
  await bundleForNode({ stdin: { contents, resolveDir: root }, outfile: join(place, 'app/main.mjs') });
});
afterEach(() => rmSync(place, { recursive: true, force: true }));

function launch(folder: string) {
  const child = spawn(process.execPath, [join(place, 'app/main.mjs'), join(place, folder)], {
    stdio: ['ignore', 'pipe', 'pipe', 'ipc'],
  });
  onTestFinished(() => void child.kill('SIGKILL'));
  let output = '';
  for (const stream of [child.stdout, child.stderr]) {
    stream?.on('data', (text) => {
      output += text;
    });
  }
  // 'close' comes after both output streams have ended, unlike 'exit', so the output is complete.
  const ended = once(child, 'close').then(() => output);
  // Stays pending if the program ends without reporting a service; a test of a failing start
  // therefore awaits `ended`.
  const port = once(child, 'message').then(([service]): number => service.port);
  return { child, port, ended };
}

/**
 * A refused connection counts as false instead of rejecting, so that a test can poll until the
 * service is gone.
 */
const answers = (port: number) =>
  fetch(`http://127.0.0.1:${port}/control`).then(
    ({ ok }) => ok,
    () => false,
  );

test('simultaneous starts share one service, which one of them announces', async () => {
  mkdirSync(join(place, 'data'));
  // Two of the six applications reach the folder through this link and must still get the same
  // service as the others.
  symlinkSync(join(place, 'data'), join(place, 'alias'));
  const applications = ['data', 'data', 'data', 'alias', 'alias', 'data'].map(launch);
  // The set merges equal ports, so `others` is empty exactly when all six got the same one.
  const [port, ...others] = new Set(await Promise.all(applications.map(({ port }) => port)));
  expect(others).toEqual([]);

  // The lease must not keep an application from ending.
  for (const { child } of applications) child.send('end');
  const output = await Promise.all(applications.map(({ ended }) => ended));
  // Compares the joined output of all six, so one announces the service and five print nothing.
  expect(output.join('')).toBe(`Local service: controls at http://api.orvane.localhost:${port}/control\n`);
  expect(readFileSync(join(place, 'data/local-service.log'), 'utf8')).toBe('');
});

test('a service outlives its starter while another application uses it, and never the last one', async () => {
  const [starter, lonely] = [launch('shared'), launch('lonely')];
  const [port, lonelyPort] = await Promise.all([starter.port, lonely.port]);
  const successor = launch('shared');
  // The successor must have the service before the starter is killed, or the service could end in
  // between.
  expect(await successor.port).toBe(port);

  starter.child.kill('SIGKILL');
  await starter.ended;
  lonely.child.kill('SIGKILL');
  // The lonely service serves as a clock: once it has noticed the loss of its application, the
  // shared one has had a similar time to notice the loss of its starter, and must still answer.
  await expect.poll(() => answers(lonelyPort)).toBe(false);
  expect(await answers(port)).toBe(true);

  successor.child.kill('SIGKILL');
  await expect.poll(() => answers(port)).toBe(false);
  // After its service has ended, the same folder can get a new one.
  expect(await answers(await launch('shared').port)).toBe(true);
});

test('a service that cannot start fails the start, and the reason can be found', async () => {
  // Removes the link, not the folder it leads to.
  rmSync(join(place, 'service'));
  const errorFile = join(place, 'data/local-service.log');
  expect(await launch('data').ended).toContain(errorFile);
  expect(readFileSync(errorFile, 'utf8')).toContain('Cannot find module');
});
