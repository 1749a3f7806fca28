/*
 * Drives a signed-in host page and the client embedded in it as an iframe, against a local service
 * whose outages the tests switch on and off. One test follows the visible texts through a failed
 * load, a retry, a change of language and a second outage. The other posts raw messages from
 * several frames and compares what comes back: `frameOf` waits until a frame holds the wanted
 * document, and `answersTo` collects the replies. Its steps depend on their order, because the
 * same iframe is first used at its own address and then navigated to two others.
 */
import type { Frame, Page } from 'playwright-core';
import { expect, test, vi } from 'vitest';
import { sdkProtocol } from '#shared/platform-sdk/messages';
import { openTab, startSignedIn } from '../support/signed-in';

/**
 * The one request that gets an answer. Each malformed object below copies it and spoils one part,
 * so a refusal can be put down to that part.
 */
const tokenRequest = { protocol: sdkProtocol, id: 'token', method: 'authentication.getToken', args: [] };
const toastRequest = { ...tokenRequest, method: 'toast.show', args: [{ id: 'a', content: 'Intruder', ttl: 0 }] };

const clientIn = (host: Page) => host.frameLocator('app-embedded-client iframe');

/**
 * The iframe may still hold another document when it is found, so the address is polled before the
 * load state is awaited. A missing frame never satisfies the poll and ends in its timeout, which
 * is why the cast at the end holds.
 */
async function frameOf(host: Page, selector: string, address: string): Promise<Frame> {
  const frame = await (await host.waitForSelector(selector, { state: 'attached' })).contentFrame();
  await vi.waitUntil(() => frame?.url().startsWith(address), { timeout: 45_000 });
  await frame?.waitForLoadState();
  return frame as Frame;
}

/**
 * Posts from a frame, and gives all that comes back. The host page echoes a last message in a later turn, so by then
 * the client host has had its say.
 */
async function answersTo(host: Page, frame: Frame, messages: unknown[]): Promise<{ id: string; value: string }[]> {
  // Has to be in place before the frame posts anything. It removes itself after one `end`,
  // otherwise a second call of `answersTo` on the same page would be echoed twice.
  await host.evaluate(`addEventListener('message', function echo({ data, source }) {
    if (data !== 'end') return;
    removeEventListener('message', echo);
    setTimeout(() => source.postMessage('end', '*'));
  })`);
  // The messages travel as JSON inside the script, so a key set to `undefined` is missing on
  // arrival, while `null` stays `null`. `end` is posted last and its echo closes the list. An
  // empty result therefore means silence up to that point, not a timeout.
  return frame.evaluate(`new Promise((resolve) => {
    const answers = [];
    addEventListener('message', ({ data }) => (data === 'end' ? resolve(answers) : answers.push(data)));
    for (const message of [...${JSON.stringify(messages)}, 'end']) parent.postMessage(message, '*');
  })`);
}

test('the client in the settings shows who is signed in, follows the language, and gets over an outage', async () => {
  const { host, service } = await startSignedIn();
  // Set before the tab is opened, so that the very first load of the client fails.
  await service.control('outage', { kind: '500', area: 'api' });
  await openTab(host, 'settings');
  const place = host.locator('app-embedded-client');
  await place.getByText('This part could not be loaded').waitFor();

  await service.control('outage', { kind: 'off' });
  await place.getByRole('button', { name: 'Try again' }).click();
  const client = clientIn(host);
  await client.getByText('Connected as Robin Ashby').waitFor();
  await client.getByRole('button', { name: 'Check again' }).click();
  await host.getByText('The connection to the service works.').waitFor();

  await host.selectOption('#language', 'de-DE');
  await client.getByText('Verbunden als Robin Ashby').waitFor();
  await service.control('outage', { kind: '500', area: 'api' });
  await client.getByRole('button', { name: 'Erneut prüfen' }).click();
  await client.getByText('Der Dienst antwortet nicht').waitFor();
  await host.getByText('Der Dienst antwortet nicht').waitFor();
});

test('only a well-formed request from a registered frame at its origin is answered', async () => {
  const { product, host, service } = await startSignedIn();
  await openTab(host, 'settings');
  await clientIn(host).getByText('Connected as Robin Ashby').waitFor();
  const clientOrigin = `http://clients.orvane.localhost:${service.port}`;
  const registered = await frameOf(host, 'app-embedded-client iframe', clientOrigin);

  const malformed = [
    null,
    'authentication.getToken',
    { ...tokenRequest, protocol: 'other' },
    { ...tokenRequest, id: undefined },
    { ...tokenRequest, args: undefined },
    { ...tokenRequest, method: 'constructor' },
    { ...tokenRequest, method: 'context.dispose' },
    { ...tokenRequest, method: 'toast.show', args: [{ id: 'a', content: {} }] },
    { ...tokenRequest, method: 'toast.show', args: [null] },
  ];
  // The same frame gets a token right afterwards, which shows that the silence comes from the
  // messages and not from a dead channel.
  expect(await answersTo(host, registered, malformed)).toEqual([]);
  const [answer] = await answersTo(host, registered, [tokenRequest]);
  expect(answer?.value).toMatch(/^\S{20,}$/);

  // Has the address, and so the origin, of the registered iframe, but was added by the test. A
  // matching origin alone must not bring an answer.
  await host.evaluate(`document.body.append(Object.assign(document.createElement('iframe'), {
    id: 'unregistered', src: '${registered.url()}' }))`);
  const unregistered = await frameOf(host, '#unregistered', clientOrigin);
  expect(await answersTo(host, unregistered, [tokenRequest, toastRequest])).toEqual([]);

  // Any document of another origin will do; this one may be shown in a frame.
  await registered.evaluate(`location = '${service.origin}/assets/mark.svg'`);
  // The reverse case: the iframe element is the registered one, but its document now has another
  // origin.
  const movedOn = await frameOf(host, 'app-embedded-client iframe', service.origin);
  expect(await answersTo(host, movedOn, [tokenRequest, toastRequest])).toEqual([]);
  expect(await host.getByText('Intruder').count()).toBe(0);

  // The client's own policy forbids it to fetch there, so this asks from a plain document of its origin.
  await movedOn.evaluate(`location = '${clientOrigin}/assets/mark.svg'`);
  const atClientOrigin = await frameOf(host, 'app-embedded-client iframe', clientOrigin);
  expect(await atClientOrigin.evaluate(`fetch('/control').then(({ status }) => status)`)).toBe(404);

  await product.quit();
  // Finding a known line first proves that the log was captured. Without it, the absence of the
  // token in the next check would also hold for an empty log.
  expect(product.log()).toContain('Client Host created!');
  expect(product.log() + product.output).not.toContain(answer?.value);
});
