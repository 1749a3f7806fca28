/*
 * Runs the product with a link to Outlook whose ports, settings and home belong to a single test.
 * officeUser prepares these, and its servers function looks the office-server.js processes up
 * afresh at each call, so it can be polled. The first test talks over the bus, where an answer is
 * matched to its request by correlation id; the second works the switch in the settings and reads
 * the caption beside it. Both end by waiting until no server process is left.
 */
import { once } from 'node:events';
import { readFileSync, writeFileSync } from 'node:fs';
import { type AddressInfo, createServer } from 'node:net';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import deployment from '../../deployments/local.json';
import type { IPCInvocationResult } from '../../src/shared/channels/office-integration';
import { watchBus } from '../support/bus';
import { Home } from '../support/home';
import { startProduct, useEmptyHostPage } from '../support/product';
import { signOut } from '../support/sign-in';
import { openTab, startSignedIn } from '../support/signed-in';

const program = useEmptyHostPage();

async function freeEndpoint(): Promise<string> {
  const server = createServer().listen(0, '127.0.0.1');
  await once(server, 'listening');
  // Port 0 lets the system pick a free port. It has to be read before close, after which address()
  // gives null.
  const { port } = server.address() as AddressInfo;
  server.close();
  return `tcp://127.0.0.1:${port}`;
}

/** A user whose link has ports of its own, and whose log is detailed. */
async function officeUser() {
  const home = new Home();
  // The imported JSON is one object for both tests, so the changes go into a copy.
  const own = structuredClone(deployment);
  own.core.loggerOptions.detailed = true;
  const [communicatorEndpoint, integrationEndpoint] = await Promise.all([freeEndpoint(), freeEndpoint()]);
  Object.assign(own.plugins.outlook.outlookCommunication, { communicatorEndpoint, integrationEndpoint });
  const env = { KESSA_DEPLOYMENT: join(home.path, 'deployment.json') };
  writeFileSync(env.KESSA_DEPLOYMENT, JSON.stringify(own));
  const servers = () => home.processes().filter(({ command }) => command.includes('office-server.js'));
  return { home, env, servers };
}

test('keys, notifications and commands travel; off and at once on works; the server is never ended, but ends', async () => {
  const { home, env, servers } = await officeUser();
  const product = await startProduct({ program, home, env });
  const bus = await watchBus(product);
  // Counts up with each request, so that request 2 cannot take the answer to request 1 for its
  // own.
  let lastId = 0;
  async function request(requestName: string, notification?: object) {
    const correlationId = ++lastId;
    const isOurs = ({ payload }: { payload?: unknown }) =>
      (payload as IPCInvocationResult)?.correlationId === correlationId;
    const { payload } = await bus.ask(
      'office-integration:invocation-request',
      { requestName, correlationId, notification },
      isOurs,
    );
    const { error, result } = payload as IPCInvocationResult;
    expect(error).toBeUndefined();
    return result;
  }
  // A subscriber misses what was published before it had joined.
  const reachesOutlook = (notification: object) =>
    expect
      .poll(
        async () =>
          (await request('sendOutlookNotification', notification)) ?? bus.payloads('office-integration:command'),
      )
      .toContainEqual({ command: 'acknowledge', received: notification });

  expect(await request('isOfficeIntegrationBroken')).toBe(false);
  expect(await request('isOfficeIntegrationEnabled')).toBe(false);
  await request('enableOfficeIntegration');
  expect(await request('isOfficeIntegrationEnabled')).toBe(true);
  await request('runOfficeIntegration');
  expect((await bus.payloads('office-integration:state')).at(-1)).toEqual({ isRegistered: true, isRunned: true });
  // Each poll sends the notification again and then looks through the commands for its
  // acknowledgement. The ü must come back as it went, which shows that text outside ASCII survives
  // both ways.
  await reachesOutlook({ notification: 'presence', status: 'büsy' });

  // There is no wait in between: the new run has to work even if the stopped one is still winding
  // down.
  await request('stopOfficeIntegration');
  await request('runOfficeIntegration');
  await reachesOutlook({ notification: 'presence', status: 'away' });
  expect(await bus.payloads('office-integration:command')).not.toContainEqual({ command: 'health' });

  const registry = JSON.parse(readFileSync(join(product.userData, 'registry.json'), 'utf8'));
  const key = registry['HKCU\\Software\\IM Providers\\RizivazIzuruvozazov'].CommunicatorConnectionSettings;
  expect(key).toHaveLength(40);
  // The link was run twice, yet one process remains.
  expect(servers()).toHaveLength(1);
  expect(await product.quit()).toBe(0);
  // Proves that the writing of the key was logged at all. Without this, the next check would also
  // pass on an empty log.
  expect(product.log()).toContain('Communicator key is written');
  expect(product.log()).not.toContain(key);
  // Polled, because the server may outlive the product for a moment.
  await expect.poll(servers).toEqual([]);
});

test('the switch in the settings shows the state of the link, also when the server dies', async () => {
  const { home, env, servers } = await officeUser();
  const { host } = await startSignedIn('user', { home, env });
  await openTab(host, 'settings');
  const link = host.getByRole('switch', { name: 'Link to Outlook' });
  const status = () => host.locator('app-outlook-setting .strell-caption').innerText();

  await link.check();
  await expect.poll(status).toBe('Connected');
  // SIGKILL cannot be caught, so the server says no goodbye and the product has to notice the loss
  // by itself.
  for (const { pid } of servers()) process.kill(pid, 'SIGKILL');
  await expect.poll(status).toContain('Not connected');
  // check() does nothing to a switch that is already on, so it is turned off first to make sure
  // that a new start is asked for.
  await link.uncheck();
  await link.check();
  await expect.poll(status).toBe('Connected');

  // Signing out must end the server too, although nothing here has quit the product.
  await signOut(host);
  await expect.poll(servers).toEqual([]);
});
