/*
 * Sets faults and other controls on a running service and checks what its clients then see over
 * HTTP, over event sockets and from the command line. One service and one token, signed in as
 * 'user', serve all the tests, so calls and messages made by one test are still there for the
 * next; outages alone are lifted after each. The outage tests set a fault, probe the service and
 * lift the fault again. The later groups check which hosts and origins are let in, and run the
 * control script as a separate process that finds the service by its data folder.
 */
import { execFile } from 'node:child_process';
import { once } from 'node:events';
import { get } from 'node:http';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { afterAll, afterEach, beforeAll, describe, expect, test } from 'vitest';
import { endpointPath } from '#shared/service-api/endpoints';
import { applicationOrigin } from '../../service/http/origins';
import { serviceFolder, startService } from '../support/service';
import { apiClient, openEvents, signIn } from './client';

let service: Awaited<ReturnType<typeof startService>>;
let token: string;
beforeAll(async () => {
  service = await startService();
  token = await signIn(service, 'user');
});
// Runs after a failed test too, so that an outage it left behind does not break the tests after
// it, which share the service.
afterEach(() => service.control('outage', { kind: 'off' }));
afterAll(() => service.stop());

describe('outages', () => {
  const paths = {
    api: '/user-profile/v1/features',
    provider: '/user/.well-known/openid-configuration',
    localization: '/Localization/Strell.Core/en.json',
  };

  // Sums up an answer in one word: 'down' when no answer came, the status when it is an error, and
  // 'fine' or 'nonsense' depending on whether the body parses as JSON.
  async function healthOf(path: string): Promise<string> {
    const headers = { Authorization: `Bearer ${token}`, Origin: applicationOrigin };
    const response = await fetch(service.nodeOrigin + path, { headers }).catch(() => undefined);
    if (!response) return 'down';
    // Without it, a page would take every failure for a lost network.
    expect(response.headers.get('access-control-allow-origin')).toBe(applicationOrigin);
    if (!response.ok) return String(response.status);
    return response.json().then(
      () => 'fine',
      () => 'nonsense',
    );
  }

  // The three healths stand in the order of `paths`: api, provider, localization. An outage of
  // 'api' with 500 thus gives ['500', 'fine', 'fine'], which also shows that the other areas are
  // left alone.
  test.each([
    ['down', 'everything', ['down', 'down', 'down']],
    ['500', 'everything', ['500', '500', '500']],
    ['nonsense', 'everything', ['nonsense', 'nonsense', 'nonsense']],
    ['500', 'api', ['500', 'fine', 'fine']],
    ['down', 'provider', ['fine', 'down', 'fine']],
    ['nonsense', 'localization', ['fine', 'fine', 'nonsense']],
  ] as const)('%s for %s, until it is off', async (kind, area, health) => {
    // Promise.all keeps the order of the paths, whichever answers first, so the result can be
    // compared by position.
    const survey = () => Promise.all(Object.values(paths).map(healthOf));
    await service.control('outage', { kind, area });
    expect(await survey()).toEqual(health);
    await service.control('outage', { kind: 'off', area });
    expect(await survey()).toEqual(['fine', 'fine', 'fine']);
  });

  test('a lost answer is that of a request which was carried out', async () => {
    const client = apiClient(service, token);
    await service.control('outage', { kind: 'lost', area: 'api' });
    await expect(client.send('PUT', endpointPath('setPresence'), { status: 'away' })).rejects.toThrow();
    // The outage has to end before the presence is read back, or the answer to that request could
    // be lost as well.
    await service.control('outage', { kind: 'off' });
    expect((await client.ask('ownContact')).presence?.status).toBe('away');
  });

  test('a slow answer comes after its delay, or when the outage ends', async () => {
    // An hour is far longer than the test may take, so this answer can arrive in time only because
    // the outage ends. The second outage must not replace the first, as they concern different
    // areas.
    await service.control('outage', { kind: 'slow', area: 'api', seconds: 3600 });
    await service.control('outage', { kind: 'slow', area: 'localization', seconds: 1 });
    const held = healthOf(paths.api);
    // The localization answer, due after a second, has to win the race. If the api answered first,
    // the result would be 'too early'.
    expect(await Promise.race([held.then(() => 'too early'), healthOf(paths.localization)])).toBe('fine');
    await service.control('outage', { kind: 'off' });
    expect(await held).toBe('fine');
  });

  // A client reports 1006 when the connection breaks without a close frame, as with 'down'. With
  // '500' the server does send a close frame, whose code 1011 stands for an internal error.
  test.each([
    ['down', 1006],
    ['500', 1011],
  ] as const)('%s closes event sockets and admits none', async (kind, code) => {
    // This socket must be open before the outage starts, because during it new ones are refused.
    const { closed } = await openEvents(service, token);
    await service.control('outage', { kind, area: 'events' });
    expect(await closed).toBe(code);
    await expect(openEvents(service, token)).rejects.toThrow();
  });

  test('nonsense takes the place of events', async () => {
    const { received } = await openEvents(service, token);
    await service.control('outage', { kind: 'nonsense', area: 'events' });
    // Gives the service an event to send. The 'ready' message arrived intact before the outage; in
    // place of the voicemail event comes a mere string.
    await service.control('voicemail');
    await expect.poll(() => received).toEqual([{ type: 'ready' }, expect.any(String)]);
  });
});

describe('strangers', () => {
  test.each([
    ['api.orvane.localhost', '::1', 200],
    ['api.orvane.localhost', '127.0.0.1', 200],
    ['evil.example', '127.0.0.1', 421],
  ])('the host %s at %s gets %i', async (name, host, status) => {
    // The address connected to and the name in the Host header are chosen separately, so a foreign
    // name can arrive at a loopback address. It gets 421, while the service's own name is accepted
    // over both IPv6 and IPv4.
    const request = get({ host, port: service.port, path: '/control', headers: { Host: `${name}:${service.port}` } });
    const [response] = await once(request, 'response');
    // Nobody reads the body, so `resume` discards it and lets the connection finish.
    expect(response.resume().statusCode).toBe(status);
  });

  // Browsers send 'null' for pages with an opaque origin, such as sandboxed frames. The last
  // origin differs from a loopback address of the service in its port, which is enough to make it
  // foreign.
  test.each(['https://evil.example', 'null', 'http://127.0.0.1:1'])('a page of %s can do nothing', async (origin) => {
    const headers = { Origin: origin, 'Content-Type': 'application/json' };
    const control = await fetch(`${service.nodeOrigin}/control/call`, { method: 'POST', headers });
    expect(control.status).toBe(403);
    // The status alone would not show that the call was never started. The list must be empty, so
    // no earlier test may leave a call behind.
    expect((await apiClient(service, token).ask('calls')).items).toEqual([]);

    const text = await fetch(`${service.nodeOrigin}/Localization/Strell.Core/en.json`, { headers });
    // Node's fetch does not enforce CORS, so the header itself is checked: without it a browser
    // keeps the text from the page.
    expect(text.headers.get('access-control-allow-origin')).toBeNull();
    // Browsers do not apply CORS to WebSockets, so the service itself must refuse the handshake.
    await expect(openEvents(service, token, origin)).rejects.toThrow('403');
  });
});

describe('command line', () => {
  // The configuration folder is replaced by one that does not exist, so the script cannot come
  // upon a service other than the tested one. Tests that mean the tested one name its folder with
  // `--user-data-path`.
  const control = (...args: string[]) =>
    promisify(execFile)(process.execPath, [join(serviceFolder, 'control.js'), ...args], {
      env: { ...process.env, XDG_CONFIG_HOME: '/nowhere' },
    });

  test('takes named and unnamed values, as they were written', async () => {
    // '0123' must stay text and keep its zero, while '2' becomes the count. The named value
    // between them takes no place among the unnamed ones, and both `--name value` and
    // `--name=value` are understood.
    await control('message', '0123', '--from', 'kenji', '2', `--user-data-path=${service.folder}`);
    const [latest] = (await apiClient(service, token).ask('conversations')).items;
    expect(latest).toMatchObject({ id: 'kenji', unreadCount: 2, lastMessage: { text: '0123 (2)' } });
  });

  // The reasons are of different kinds: an unknown control, a value outside its list, a number of
  // the wrong form, and a refusal by the running service. The last needs a service without a call.
  test.each([
    [['ring'], 'Begin with the name of a control: call,'],
    [['outage', 'broken'], '"kind" must be one of: down,'],
    [['message', '--count', '1.5'], '"count" must be a whole number'],
    [['end-call'], 'No call is ringing'],
  ])('%j fails and says why', async (args, reason) => {
    await expect(control(...args, '--user-data-path', service.folder)).rejects.toMatchObject({
      code: 1,
      stderr: expect.stringContaining(reason),
    });
  });

  test('says where it looked when no service runs', async () => {
    await expect(control('call')).rejects.toThrow('No local service runs for /nowhere/Orvane Kessa');
  });
});
