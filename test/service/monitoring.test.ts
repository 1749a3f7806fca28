/*
 * Uses a contact center as a supervisor's monitoring pages would: plain requests for dashboards,
 * metrics and calls, and SignalR hubs for announcements and streams. The center is started once,
 * while each test begins with a reset and a new session, whose id is the default credential. Tests
 * change the center through its controls and then poll what the hubs delivered, since that arrives
 * at its own time.
 */
import { HttpTransportType, type HubConnection, HubConnectionBuilder, LogLevel } from '@microsoft/signalr';
import { afterAll, beforeAll, beforeEach, expect, onTestFinished, test } from 'vitest';
import { dashboardPaths } from '#shared/contact-center/dashboard';
import { type QueueStream, queuesHubPath, type SentItem } from '#shared/contact-center/queue-monitoring';
import { startContactCenter } from '../support/contact-center';
import { apiClient, signIn } from './client';

let stage: Awaited<ReturnType<typeof startContactCenter>>;
let agentToken: string;
let sessionId: string;

/**
 * Trades an access token for a session id. An agent gets a session as well; the role matters when
 * the session is used for monitoring.
 */
async function openSession(accessToken: string, phoneNumber: string): Promise<string> {
  const response = await fetch(`${stage.service.nodeOrigin}/proxy/api/auth/mirrow/session`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ accessToken, phoneNumber, podId: `${stage.location.podId}`, providerId: 'tessmoor' }),
  });
  return (await response.json()).data.sessionId;
}

beforeAll(async () => {
  stage = await startContactCenter('supervisor');
  agentToken = await signIn(stage.service, 'agent');
});
// One test ends the supervisor's session and others change queues and permissions, so none may
// build on what the one before it left.
beforeEach(async () => {
  await stage.service.control('reset');
  sessionId = await openSession(stage.accessToken, stage.location.phoneNumber);
});
afterAll(() => stage.service.stop());

/**
 * The default credential is evaluated at each call, so it is the session of the current test.
 */
const ask = (method: string, path: string, credential = sessionId, body?: object) =>
  apiClient(stage.service, credential).send(method, `/monitoring${path}`, body);

/**
 * Goes straight to a WebSocket, without the negotiation request that SignalR otherwise makes
 * first. A refused credential therefore shows as a rejected `start`.
 */
async function connect(path: string, credential = sessionId): Promise<HubConnection> {
  const options = {
    accessTokenFactory: () => credential,
    transport: HttpTransportType.WebSockets,
    skipNegotiation: true,
  };
  const connection = new HubConnectionBuilder()
    .withUrl(`${stage.service.nodeOrigin}/monitoring${path}`, options)
    .configureLogging(LogLevel.None)
    .build();
  // Registered before the start, so that the connection is cleaned up even if starting fails.
  onTestFinished(() => connection.stop());
  await connection.start();
  return connection;
}

/**
 * Returns at once with an object that is filled as items arrive, so tests must poll it. An error
 * is kept as its message instead of being thrown, which lets a test compare it later.
 */
function follow<Name extends QueueStream>(hub: HubConnection, name: Name, ...args: number[]) {
  const seen: { items: SentItem<Name>[]; error?: string } = { items: [] };
  hub.stream(name, ...args).subscribe({
    next: (item) => seen.items.push(item),
    error: ({ message }) => Object.assign(seen, { error: message }),
    complete() {},
  });
  return seen;
}

test("only a supervisor's session is let in, and only while it lasts", async () => {
  const asAgent = await openSession(agentToken, '101');
  // An access token is no session id and gets 401, while the agent's session is known but lacks
  // the right, hence 403.
  for (const [credential, status] of [[stage.accessToken, 401] as const, [asAgent, 403] as const]) {
    expect((await ask('GET', dashboardPaths.dashboards, credential)).status).toBe(status);
    expect((await ask('POST', dashboardPaths.metrics, credential, { metrics: [] })).status).toBe(status);
    await expect(connect(dashboardPaths.hub, credential)).rejects.toThrow();
    await expect(connect(queuesHubPath, credential)).rejects.toThrow();
  }

  const hub = await connect(queuesHubPath);
  const agents = follow(hub, 'Agents');
  // Without this wait the next check would pass on an empty list.
  await expect.poll(() => agents.items).not.toEqual([]);
  // Searching the serialized items finds the agent's session id at whatever depth it might occur.
  expect(JSON.stringify(agents.items)).not.toContain(asAgent);
  // The hub is already connected, so this shows that the end of a session also cuts open
  // connections.
  await stage.service.control('end-session', { agent: 'supervisor' });
  await expect.poll(() => hub.state).toBe('Disconnected');
});

test('a dashboard of another form or of nobody is refused', async () => {
  const payload = { schemaVersion: '1', data: '{"widgets":[]}' };
  // The changes are spread last and so override the valid payload: the number 1 instead of the
  // string '1' is refused, and the unchanged payload is accepted.
  const create = (changes: object) =>
    ask('POST', dashboardPaths.dashboards, sessionId, {
      metadata: { title: 'A' },
      payload: { ...payload, ...changes },
    });
  expect((await create({ schemaVersion: 1 })).status).toBe(400);
  expect((await create({})).status).toBe(200);
  expect((await ask('PUT', `${dashboardPaths.dashboards}/other/payload`, sessionId, payload)).status).toBe(404);
});

test('the hub announces the subscribed metrics that the center changes, and no others', async () => {
  // The id equals the type, so announced ids can be compared with the names of the metrics.
  const metric = (type: string) => ({ id: type, version: 1, type, filters: [], period: { period: 'Live' } });
  const hub = await connect(dashboardPaths.hub);
  const announced: string[] = [];
  hub.on('OnMetricsUpdated', ({ id }) => void announced.push(id));
  await hub.invoke('SubscribeMetrics', { metrics: ['serviceLevel', 'answeredCalls', 'waitingCalls'].map(metric) });
  await hub.invoke('UnsubscribeMetrics', { metrics: [metric('serviceLevel')] });
  // This metric changes but is no longer subscribed, 'answeredCalls' is subscribed but must not be
  // announced, and 'waitingCalls' is both subscribed and changed. As this change comes first, a
  // wrong announcement of it would be expected ahead of 'waitingCalls'.
  await stage.service.control('metric', { type: 'serviceLevel', value: '10' });
  await stage.service.control('queues', { waiting: 12 });
  await expect.poll(() => announced).toEqual(['waitingCalls']);

  const metrics = ['serviceLevel', 'waitingCalls', 'unknown'].map(metric);
  // The value set as the text '10' comes back as a number, and an unknown metric keeps its entry
  // but has no value.
  expect(await (await ask('POST', dashboardPaths.metrics, sessionId, { metrics })).json()).toEqual({
    metrics: [{ id: 'serviceLevel', value: 10 }, { id: 'waitingCalls', value: 18 }, { id: 'unknown' }],
  });
});

test('the queues come whole, and then only the one that changed', async () => {
  const queues = follow(await connect(queuesHubPath), 'Queues');
  // The whole list must have arrived before the change, or the change could already be part of it.
  await expect.poll(() => queues.items).toMatchObject([{ isWhole: true }]);
  await stage.service.control('queues', { waiting: 4 });
  // Arrays must match in length here, so the second item holds the changed queue and no other.
  await expect.poll(() => queues.items[1]).toMatchObject({ isWhole: false, queues: [{ name: 'Billing', waiting: 4 }] });
});

test('calls are shown only with the permission, and to the assist page only with its token', async () => {
  const hub = await connect(queuesHubPath);
  const [active, token] = [follow(hub, 'ActiveInteractions', 101), follow(hub, 'DelegationToken')];
  await expect.poll(() => token.items).toHaveLength(1);
  const call = `/assist/calls/${active.items[0]?.[0]?.interactionId}`;
  // Even the supervisor's session is refused here: the page of a call takes the token that the hub
  // streams.
  expect((await ask('GET', call, sessionId)).status).toBe(401);
  expect(await (await ask('GET', call, token.items[0])).json()).toMatchObject({ agent: 'Noor Haddad' });

  // Withdrawing the permission ends the stream that is already running, and makes the one opened
  // afterwards fail with the same reason.
  await stage.service.control('permission', { name: 'queueInteractions', state: 'off' });
  const waiting = follow(hub, 'WaitingInteractions', 101, 10);
  const refused = expect.stringContaining('queueInteractions');
  await expect.poll(() => [active.error, waiting.error]).toEqual([refused, refused]);
  // The token was issued while the permission was on, so the permission must be looked up at each
  // use.
  expect((await ask('GET', call, token.items[0])).status).toBe(403);
});
