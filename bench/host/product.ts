/*
 * Starts the built product as a child process and gives access to its pages through a debugger.
 * The child is asked over its message channel for the debugging port, and the connection made with
 * it is kept until `detach` or `end`. `startSignedIn` builds on this: it starts a service, then
 * the product, signs in and waits for the chat list.
 */
import { fork } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { type Browser, chromium } from 'playwright-core';
import type { AccountName } from '../../service/accounts/accounts';
import { type LocalService, startService } from '../../test/support/service';
import type { Workbench } from '../figure';

/**
 * Asks every 200 ms for up to a minute. A falsy result means "not yet", so `find` cannot deliver 0
 * or an empty string. A rejection is passed on at once.
 */
async function until<Value>(find: () => Value | undefined | Promise<Value | undefined>): Promise<Value> {
  for (const deadline = Date.now() + 60_000; Date.now() < deadline; await delay(200)) {
    const found = await find();
    if (found) return found;
  }
  throw new Error('The application did not open its window.');
}

/** The built product. A debugger attaches only when a page is first asked for. */
export function forkProduct(env: NodeJS.ProcessEnv, userData: string, ...args: string[]) {
  const product = fork(
    join(import.meta.dirname, '../app/main.js'),
    ['--shell-test', `--user-data-path=${userData}`, ...args],
    {
      env,
      stdio: ['ignore', 'ignore', 'inherit', 'ipc'],
    },
  );
  // Listened for from the start, so that `end` also returns when the product has exited by itself.
  const exited = once(product, 'exit');
  let browser: Browser | undefined;

  async function attach(): Promise<Browser> {
    // A reply without a value is no error: the product is asked again until it can name its port.
    const { debuggingPort } = await until(async () => {
      product.send({ get: 'browser' });
      const [reply] = await once(product, 'message', { signal: AbortSignal.timeout(60_000) });
      return reply.value;
    });
    return chromium.connectOverCDP(`http://127.0.0.1:${debuggingPort}`, { noDefaults: true });
  }

  return {
    pid: product.pid,
    async page(address: string) {
      // Attaches on the first request and reuses the connection. After `detach`, the next request
      // attaches anew.
      browser ??= await attach();
      const [context] = browser.contexts();
      return until(() => context?.pages().find((page) => page.url().includes(address)));
    },
    /** The pages are gone for the bench, but go on. */
    async detach() {
      await browser?.close();
      browser = undefined;
    },
    async end() {
      await browser?.close();
      product.kill();
      await exited;
    },
  };
}

/** The product in its frame, with a service of its own. Both end with the figure. */
export async function startSignedIn(
  { folder, env, afterwards }: Workbench,
  account: AccountName,
  prepare?: (service: LocalService) => unknown,
) {
  // Lies inside the workbench's folder, so it is removed together with it.
  const userData = mkdtempSync(join(folder, 'user-data-'));
  const service = await startService(userData);
  afterwards(service.stop);
  // Runs before the product is started, so that its first requests already meet the prepared
  // settings.
  await prepare?.(service);
  // As in the tests, the internet check finds the machine online.
  const NODE_OPTIONS = `--import=${join(import.meta.dirname, '../../test/support/loopback-dns.js')}`;
  const product = forkProduct({ ...env, NODE_OPTIONS }, userData, '--call-mode=webRtc');
  // Registered after the service's stop, and clean-ups run the latest first: the product ends
  // while its service is still there.
  afterwards(product.end);

  const host = await product.page('/host/');
  await host.click('app-sign-in-screen button.sign-in');
  const login = await product.page('/user/sign-in/');
  await login.fill('[name=login]', account);
  await login.fill('[name=password]', account);
  // Submitted from a timer, so that `$eval` has returned before the page navigates or closes;
  // otherwise its own evaluation could be cut off.
  await login.$eval('form', (form) => void setTimeout(() => form.requestSubmit()));
  await host.waitForSelector('app-chat-screen .strell-row');
  return { product, service, host };
}
