import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { Home } from '../support/home';
import { type RunningProduct, startProduct, useEmptyHostPage } from '../support/product';

const program = useEmptyHostPage();

function start(...args: string[]): Promise<RunningProduct> {
  const home = new Home();
  const NODE_OPTIONS = `${home.env.NODE_OPTIONS ?? ''} --import ${new URL('fixtures/provoke.js', import.meta.url)}`;
  return startProduct({ program, home, args, env: { NODE_OPTIONS } });
}

async function provoke(product: RunningProduct, script: string): Promise<void> {
  writeFileSync(join(product.home.path, 'provocation'), script);
  process.kill((await product.ready()).pid, 'SIGUSR2');
}

test('comes back after a crash without the link that it was started with, but not after a second one within the minute', async () => {
  const product = await start(`--relaunch-stamp=${Date.now() - 61_000}`, 'orvane://chat/amara');
  await provoke(product, 'throw new Error("first")');
  expect(await product.exited).toBe(0);

  expect((await product.ready()).pid).not.toBe(product.process.pid);
  await expect.poll(async () => (await product.mainWindow()).visible).toBe(true);
  expect(product.home.processes().filter(({ command }) => command.includes('orvane:'))).toEqual([]);
  expect(product.log()).toMatch(/Exiting.*"isAppCrashing":true,"cantRelaunch":false,"errorMessage":"first"/);

  await provoke(product, 'throw "second"');
  await expect.poll(() => product.home.processes().filter(({ command }) => command.includes(program))).toEqual([]);
  expect(product.log()).toMatch(/Additional uncaughtException since .* GMT happens. Relaunch impossible/);
  expect(product.log().match(/Process launched/g)).toHaveLength(2);
});

test.each([
  ['browser', '--remote-debugging-pipe', /ended unexpectedly by SIGKILL/],
  ["browser's network process", 'network.mojom', /control extension/],
  ['control extension', '--extension-process', /control extension/],
])('comes back after its %s was killed, and the log says why', async (_part, argument, reason) => {
  const product = await start();
  const victim = product.home.processes().find(({ command }) => command.includes(argument));
  process.kill(victim?.pid ?? Number.NaN, 'SIGKILL');

  await expect.poll(() => product.process.exitCode).toBe(0);
  await expect.poll(async () => (await product.mainWindow()).visible).toBe(true);
  expect(/Exiting.*"isAppCrashing":true.*/.exec(product.log())?.[0]).toMatch(reason);
});

test('ends with code 1 and says so when it crashes right after a relaunch', async () => {
  const product = await start(`--relaunch-stamp=${Date.now() + 30_000}`);
  await provoke(product, 'throw new Error("Out of luck")');

  expect(await product.exited).toBe(1);
  expect(product.output).toContain('crashed again within a minute and has ended: Out of luck');
  expect(product.output).not.toMatch(/^\s+at /m);
});

test('only logs network errors, spawn errors and rejections', async () => {
  const product = await start();
  const harmless = {
    'Uncaught Network exception': 'throw new Error("net::ERR_NAME_NOT_RESOLVED")',
    'Uncaught Spawn exception': 'process.getBuiltinModule("child_process").spawn("/no/such/program")',
    unhandledRejection: 'Promise.reject(new Error("nobody listens"))',
  };
  for (const [logged, script] of Object.entries(harmless)) {
    await provoke(product, script);
    await expect.poll(() => product.log()).toContain(logged);
  }

  expect(await product.quit()).toBe(0);
  expect(product.log()).toMatch(/Exiting.*"isAppCrashing":false/);
  expect(product.log()).toMatch(/unhandledRejection.*nobody listens/);
});

test('goes on when nobody takes its output any more', async () => {
  const product = await start();
  for (const output of [product.process.stdout, product.process.stderr]) output?.destroy();
  await provoke(product, 'process.stdout.write("a"); process.stderr.write("b"); Promise.reject(new Error("written"))');
  await expect.poll(() => product.log()).toContain('written');

  expect(await product.quit()).toBe(0);
  expect(product.log()).not.toContain('"isAppCrashing":true');
});
