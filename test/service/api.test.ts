/*
 * Tests the service over HTTP and its events socket, as a client with a real access token sees it.
 * Each test starts a service of its own, so changed data cannot leak into the next. Most follow
 * one path: `service.control` brings about something from outside, `api` asks or acts as the
 * account, and `received` shows which events were pushed. Events arrive on their own time, so they
 * are polled, while answers to requests are compared at once.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { endpointPath } from '#shared/service-api/endpoints';
import { root } from '../../scripts/process.js';
import { applicationOrigin } from '../../service/http/origins';
import { apiClient, openEvents, serviceForThisTest, signIn } from './client';

/**
 * `splice(0)` takes out the greeting and empties the very array the socket goes on filling. Tests
 * can then compare `received` from its first element; a new array would get no events.
 */
async function signedIn(login = 'user') {
  const service = await serviceForThisTest();
  const token = await signIn(service, login);
  const { received } = await openEvents(service, token);
  expect(received.splice(0)).toEqual([{ type: 'ready' }]);
  return { service, received, api: apiClient(service, token) };
}

test('feature flags come as switch nodes, and a switched one leaves the others alone', async () => {
  const { service, api } = await signedIn();
  await service.control('feature', { flag: 'core.coBranding.switchLogoPlacing' });
  await service.control('feature', { flag: 'core.hotkeys', value: 'off' });

  // Compares the whole `core` node, so a flag that vanished or changed along with the two switched
  // ones would fail here. `core.coBranding.switchLogoPlacing` shows how dots become nesting: each
  // level has its own `enabled` and `features`.
  expect((await api.ask('features')).features.core).toEqual({
    enabled: true,
    features: {
      coBranding: { enabled: true, features: { switchLogoPlacing: { enabled: true } } },
      hotkeys: { enabled: false },
      platformSdkSupport: { enabled: true },
    },
  });
});

test('one account has a logo, another none until it is given one', async () => {
  const { service, api } = await signedIn();
  const [logo] = (await api.ask('accountSettings')).items;
  // The logo's value is a full address, while `send` puts the service's address in front of a
  // path, so the origin is cut off first.
  const image = await api.send('GET', logo?.value.replace(service.origin, '') ?? '');
  expect(image.headers.get('content-type')).toBe('image/svg+xml');

  const agent = apiClient(service, await signIn(service, 'agent'));
  expect((await agent.ask('accountSettings')).items).toEqual([]);
  await service.control('logo', { url: 'http://other.localhost/logo.png' });
  expect((await agent.ask('accountSettings')).items).toEqual([
    { key: 'co-branding-logo-url', value: 'http://other.localhost/logo.png' },
  ]);
});

test('a translation is not modified until a text of it changes', async () => {
  const service = await serviceForThisTest();
  const url = `${service.nodeOrigin}/Localization/Strell.Core/de.json`;
  const file = join(root, 'src/shared/translations/strell/de-DE.json');
  const delivered = JSON.parse(readFileSync(file, 'utf8'));
  const first = await fetch(url);
  expect(await first.json()).toEqual(delivered);
  // Sends the tag of the first answer every time. A 304 thus means unchanged since the first
  // fetch, not since the latest one.
  const again = () => fetch(url, { headers: { 'If-None-Match': first.headers.get('etag') ?? '' } });

  // Changes the Italian text only, so the German file must still count as unmodified.
  await service.control('translation', { project: 'strell', language: 'it-IT', key: 'STRELL.CLOSE', text: 'Via' });
  expect((await again()).status).toBe(304);

  await service.control('translation', { project: 'strell', language: 'de-DE', key: 'STRELL.CLOSE', text: 'Zu' });
  // The changed key `STRELL.CLOSE` is the entry `CLOSE` inside `STRELL`. All its neighbours must
  // be as delivered.
  expect(await (await again()).json()).toEqual({ STRELL: { ...delivered.STRELL, CLOSE: 'Zu' } });
});

test('a burst of messages arrives in order, and is unread until the conversation is read', async () => {
  const { service, api, received } = await signedIn();
  // The sender's name holds markup, Arabic letters, a slash and a question mark, and has to come
  // back unchanged as the display name.
  const { id = '' } = await service.control('message', { from: '<b>مريم</b>/?', text: 'Hi', count: 200 });

  const texts = Array.from({ length: 200 }, (_, index) => `Hi (${index + 1})`);
  // `toMatchObject` also compares the length of arrays, so a lost, doubled or swapped event fails.
  // The first must carry `Hi (1)` with 1 unread, the last `Hi (200)` with 200.
  await expect
    .poll(() => received)
    .toMatchObject(texts.map((text, index) => ({ message: { text }, conversation: { unreadCount: index + 1 } })));
  expect((await api.ask('messages', { conversationId: id })).items.map(({ text }) => text)).toEqual(texts);

  await api.ask('markConversationRead', { conversationId: id });
  const [latest] = (await api.ask('conversations')).items;
  expect(latest).toMatchObject({ with: { displayName: '<b>مريم</b>/?' }, unreadCount: 0 });
});

test('accounts see nothing of each other', async () => {
  // Signed in as `agent`, while the call and the message go to `user`. Their ids are real, yet
  // asking for them with the agent's token gives 404.
  const { service, api, received } = await signedIn('agent');
  const call = await service.control('call', { account: 'user' });
  const conversation = await service.control('message', { account: 'user', from: 'amara' });
  expect((await api.request('answerCall', { callId: call.id ?? '' })).status).toBe(404);
  expect((await api.request('messages', { conversationId: conversation.id ?? '' })).status).toBe(404);

  const { id = '' } = await service.control('voicemail');
  await api.ask('markVoicemailRead', { voicemailId: id });
  expect((await api.ask('voicemails')).items).toMatchObject([{ id, isRead: true }]);
  // Exactly these two events: the call and the message for the other account must not have been
  // pushed here either.
  await expect.poll(() => received).toMatchObject([{ type: 'voicemail' }, { type: 'voicemail-read' }]);
});

// Each row gives the steps taken and the states they lead to, after the `ringing` every call
// begins with. `answerCall` and then `caller-gone`, for example, must give `ringing`, `active`,
// `ended`.
test.each([
  [
    ['answerCall', 'hangUpCall'],
    ['active', 'ended'],
  ],
  [
    ['answerCall', 'caller-gone'],
    ['active', 'ended'],
  ],
  [['declineCall'], ['declined']],
  [['caller-gone'], ['missed']],
  [['answered-elsewhere'], ['answered-elsewhere']],
] as const)('after %j a call was %j, and can no longer be answered', async (steps, states) => {
  const { service, api, received } = await signedIn();
  const { id = '' } = await service.control('call');
  for (const step of steps) {
    // These two steps come from outside the account and go through the control; the others are
    // endpoints the account calls itself.
    if (step === 'caller-gone' || step === 'answered-elsewhere') await service.control('end-call', { how: step });
    else await api.ask(step, { callId: id });
  }

  await expect
    .poll(() => received)
    .toMatchObject(['ringing', ...states].map((state) => ({ call: { callID: id, state } })));
  // Whichever way the call ended, its id is still known: the answer is 409, not the 404 of a
  // foreign call.
  expect((await api.request('answerCall', { callId: id })).status).toBe(409);
});

test('a caller gives up only on a call that still rings', async () => {
  const { service, api } = await signedIn();
  // Both calls are given 5 seconds, but the first is answered before the second comes in. The list
  // has the newest first, so the expected `missed` is the second call and `active` the first.
  await api.ask('answerCall', { callId: (await service.control('call', { seconds: 5 })).id ?? '' });
  await service.control('call', { seconds: 5 });
  await expect
    .poll(async () => (await api.ask('calls')).items)
    .toMatchObject([{ state: 'missed' }, { state: 'active' }]);
});

test('presence is checked, kept and pushed', async () => {
  const { service, api, received } = await signedIn();
  // The refused status must not be pushed either: the events at the end are only those of the two
  // changes that follow.
  expect((await api.send('PUT', endpointPath('setPresence'), { status: 'asleep' })).status).toBe(400);
  await api.send('PUT', endpointPath('setPresence'), { status: 'dnd' });
  await service.control('presence', { of: 'Pieter de Wit', status: 'busy' });

  expect((await api.ask('ownContact')).presence).toEqual({ status: 'dnd' });
  expect((await api.ask('roster')).items.find(({ id }) => id === 'pieter')?.presence).toEqual({ status: 'busy' });
  await expect.poll(() => received).toMatchObject([{ contactId: 'user' }, { contactId: 'pieter' }]);
});

test('the addresses of the local deployment lead to the service, and a page of the application may use them', async () => {
  const service = await serviceForThisTest();
  const { core, plugins } = JSON.parse(readFileSync(join(root, 'deployments/local.json'), 'utf8'));
  // Fills the port into the address from the deployment, then swaps the origin for the one used
  // from Node.
  const reach = (url: string, init: RequestInit) =>
    fetch(url.replace('{port}', String(service.port)).replace(service.origin, service.nodeOrigin), init);
  const sent = ['authorization', 'pragma', 'if-none-match', 'x-client-trace-id'];

  // The 401 counts as reached: the service answered, and only the token is missing. The other two
  // are open to a request without one.
  for (const [url, status] of [
    [core.apiUrl + endpointPath('features'), 401],
    [`${core.strellLocalizationUrl}/en.json`, 200],
    [`${plugins.authentication.authenticationIssuer}/.well-known/openid-configuration`, 200],
  ] as const) {
    // The preflight and the request itself carry the same origin. Header names are compared in
    // lower case, as their case has no meaning in HTTP.
    const headers = { Origin: applicationOrigin, 'Access-Control-Request-Method': 'GET' };
    const preflight = await reach(url, { method: 'OPTIONS', headers });
    const allowed = preflight.headers.get('access-control-allow-headers')?.toLowerCase().split(', ');
    expect(allowed).toEqual(expect.arrayContaining(sent));
    expect((await reach(url, { headers })).status).toBe(status);
  }
});

test('a reset brings back the first data and ends outages, and signs nobody out', async () => {
  const { service, api } = await signedIn();
  await service.control('call');
  await service.control('outage', { kind: '500', area: 'api' });

  await service.control('reset');
  // Proves two things at once. `ask` insists on status 200, so the outage must be over, and the
  // token from before the reset must still be accepted.
  expect((await api.ask('calls')).items).toEqual([]);
  await service.control('call');
  expect((await api.ask('calls')).items).toHaveLength(1);
});
