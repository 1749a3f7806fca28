import { expect, test } from 'vitest';
import { agentIsConnected, centerOf } from '../support/contact-center';
import { userOnNetwork } from '../support/network';
import { startSignedIn } from '../support/signed-in';

/** Far less than the minutes after which the system gives up a connection. */
const patience = { timeout: 45_000 };

test('after a sleep and on another network, calls, messages and a queue’s calls come within seconds', async () => {
  const { options, forgetConnections } = await userOnNetwork();
  const { product, service, host } = await startSignedIn('agent', options);
  await agentIsConnected(service);

  const asleep = product.home.processes().filter(({ command }) => !command.includes('service/main.js'));
  for (const { pid } of asleep) process.kill(pid, 'SIGSTOP');
  forgetConnections();
  await service.control('call', { from: 'Kenji Morita' });
  for (const { pid } of asleep) process.kill(pid, 'SIGCONT');
  // Long enough for the access token to end, and not so long that the provider's clock seems wrong.
  await host.evaluate((sleptMs) => {
    const { now } = Date;
    globalThis.Date = class extends Date {
      constructor(...values: [number]) {
        super(...(values.length > 0 ? values : ([now() + sleptMs] as [number])));
      }
      static override now() {
        return now() + sleptMs;
      }
    } as DateConstructor;
  }, 65 * 60_000);

  const calls = host.locator('app-calls-panel');
  await calls.getByText('Kenji Morita').waitFor(patience);
  await calls.getByRole('button', { name: 'Answer' }).click();
  await calls.getByRole('button', { name: 'Hang up' }).click();
  await service.control('message', { text: 'Good morning' });
  await host.getByText('Good morning').first().waitFor(patience);

  // Until the hubs are connected anew, a supervisor's order is lost.
  const orderAvailable = async () => {
    await service.control('agent-status', { status: 'Available' });
    return (await centerOf(service)).sessions[0]?.state.status;
  };
  await expect.poll(orderAvailable, patience).toBe('Available');
  await service.control('queue-call');
  await host.getByRole('region', { name: 'Contact-center call' }).getByText('Incoming call').waitFor(patience);
});
