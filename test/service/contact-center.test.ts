/*
 * Tests the contact center: the sign-in through the proxy, the state an agent posts, and the hubs
 * that push over a socket. One stage serves all tests and is reset before each, so they must not
 * run side by side. `openSession` gives the id, cookie and hub address the later steps rely on;
 * `negotiate` then gives a function that opens sockets for one and the same connection.
 * `stage.center()` shows what the service itself holds, to compare with what the agent was told.
 */
import { once } from 'node:events';
import { afterAll, beforeAll, beforeEach, describe, expect, onTestFinished, test } from 'vitest';
import { WebSocket } from 'ws';
import type { HubMessage, QueueStatusRecord } from '#shared/contact-center/hubs';
import { locatorPath } from '../../service/contact-center/locator';
import { applicationOrigin } from '../../service/http/origins';
import { startContactCenter } from '../support/contact-center';
import { apiClient, signIn } from './client';

let stage: Awaited<ReturnType<typeof startContactCenter>>;
beforeAll(async () => {
  stage = await startContactCenter();
});
beforeEach(() => stage.service.control('reset'));
afterAll(() => stage.service.stop());

/**
 * Joins the HTTP status with the fields of the JSON answer, so both can be matched in one object.
 * The cookie travels in a header named `Session`.
 */
async function proxy(method: string, path: string, cookie?: string, body?: object) {
  const response = await fetch(`${stage.service.nodeOrigin}/proxy${path}`, {
    method,
    headers: { 'Content-Type': 'application/json;charset=UTF-8', ...(cookie && { Session: cookie }) },
    body: body && JSON.stringify(body),
  });
  return { status: response.status, ...(await response.json()) };
}

/**
 * Starts from a valid request and lays the changes over it. A field set to `undefined` is dropped
 * by `JSON.stringify`, which is how a missing `providerId` is tested.
 */
function requestSession(changes: object = {}) {
  const { accessToken, location } = stage;
  const body = { accessToken, phoneNumber: location.phoneNumber, podId: `${location.podId}`, providerId: 'tessmoor' };
  return proxy('POST', '/api/auth/mirrow/session', undefined, { ...body, ...changes });
}

async function openSession() {
  const { data, headers } = await requestSession();
  // The cookie is read from the `headers` field inside the JSON answer, not from the HTTP
  // response. Its attributes after the first semicolon are dropped.
  const cookie = headers['set-cookie'][0].split(';')[0];
  const post = (agentStatus: string, agentAvailability: string, activity?: string) =>
    proxy('POST', `/api/session/state/${data.sessionId}`, cookie, { agentStatus, agentAvailability, activity });
  return { id: data.sessionId as string, hubUrl: `${data.signalRUrl}/signalr`, cookie, post };
}

const refusal = (status: number, code: string) => ({ status, data: { code } });

describe('signing in', () => {
  test('the locator knows agents only', async () => {
    const asUser = apiClient(stage.service, await signIn(stage.service, 'user'));
    // The account is valid but is no agent, hence an empty 204; a token that is not valid gets
    // 401.
    expect((await asUser.send('GET', locatorPath)).status).toBe(204);
    expect((await apiClient(stage.service, 'forged').send('GET', locatorPath)).status).toBe(401);
  });

  test.each([
    [{ accessToken: 'forged' }, refusal(401, 'ACCESS_DENIED')],
    [{ podId: '99' }, refusal(403, 'ACCESS_DENIED')],
    [{ phoneNumber: '102' }, refusal(400, 'PHONE_EXT_IS_INVALID')],
    [{ providerId: undefined }, refusal(400, 'FORMAT_ERROR')],
  ])('is refused with %o', async (changes, expected) => {
    expect(await requestSession(changes)).toMatchObject(expected);
    // A refused sign-in must leave no session behind.
    expect((await stage.center()).sessions).toEqual([]);
  });

  test('a session needs its cookie and its id, and ends by a second sign-in or on request', async () => {
    const first = await openSession();
    const second = await openSession();
    const ask = (id: string, cookie?: string) => proxy('GET', `/api/session/activities/${id}`, cookie);

    // Goes through the pairs of id and cookie. The old pair belongs to a session ended by the
    // second sign-in, the old id with the new cookie does not match, and an id without a cookie is
    // not enough. Only the second session's own pair is let in.
    expect(await ask(first.id, first.cookie)).toMatchObject(refusal(403, 'SESSION_WAS_TERMINATED'));
    expect(await ask(first.id, second.cookie)).toMatchObject(refusal(403, 'SESSION_IS_INVALID'));
    expect(await ask(second.id)).toMatchObject({ status: 403 });
    expect(await ask(second.id, second.cookie)).toMatchObject({ status: 200 });

    await proxy('DELETE', `/api/session/${second.id}`, second.cookie, { sessionId: second.id });
    expect(await ask(second.id, second.cookie)).toMatchObject(refusal(403, 'SESSION_HAS_EXPIRED'));
  });
});

test('a posted state must agree with itself, and becomes the presence for as long as the session lasts', async () => {
  const { post } = await openSession();
  const presence = async () => (await apiClient(stage.service, stage.accessToken).ask('ownContact')).presence?.status;

  // Two ways to be refused: a break that claims to be available, and an activity that is not
  // accepted with `BusyOther`.
  expect(await post('BusyOnBreak', 'AVAILABLE')).toMatchObject(refusal(400, 'FORMAT_ERROR'));
  expect(await post('BusyOther', 'NOT_AVAILABLE', 'Nap')).toMatchObject(refusal(400, 'FORMAT_ERROR'));
  await post('BusyOther', 'NOT_AVAILABLE', 'Lunch');
  expect(await presence()).toBe('agent_busy');
  await post('Available', 'AVAILABLE');
  expect(await post('Available', 'AVAILABLE', 'heartbeat')).toMatchObject({ status: 200 });
  expect(await presence()).toBe('agent_available');
  // Three posts were accepted but only two are listed: the `heartbeat` repeats the state and is
  // not recorded as a new one.
  expect((await stage.center()).sessions[0]?.postedStates).toMatchObject([
    { activity: 'Lunch' },
    { status: 'Available' },
  ]);

  await stage.service.control('end-session');
  expect(await presence()).toBe('online');
});

describe('the hubs', () => {
  async function negotiate(hubUrl: string) {
    const connectionData = JSON.stringify([{ name: 'agenthub' }, { name: 'queuehub' }]);
    const negotiated = await fetch(`${hubUrl}/negotiate?${new URLSearchParams({ connectionData })}`);
    const { ConnectionToken } = await negotiated.json();

    // `road` has to end in a query, because the token is appended with `&`. Every socket opened
    // here shares the token, which is what lets a reconnect continue the earlier connection.
    return async (road: string, origin = applicationOrigin) => {
      const socket = new WebSocket(`${hubUrl}/${road}&connectionToken=${ConnectionToken}`, { origin });
      onTestFinished(() => socket.terminate());
      const frames: { C?: string; M?: HubMessage[]; I?: string; E?: string }[] = [];
      socket.on('message', (text) => frames.push(JSON.parse(String(text))));
      // `once` rejects when the socket reports an error, so a handshake refused with 403 reaches
      // the test as a rejected promise.
      await once(socket, 'open');
      return {
        socket,
        // The last position the service has named; not every frame has one, so the search runs
        // from the end.
        cursor: () => frames.findLast(({ C }) => C)?.C,
        // Gathers the arguments of each push with this name, oldest first. `M` is the list of
        // pushes on a frame and the method's name on a push.
        events: (name: string) => frames.flatMap(({ M = [] }) => M).flatMap(({ M, A }) => (M === name ? [A] : [])),
        async call(H: string, M: string, ...A: unknown[]) {
          // The number of frames so far serves as the call's id. It differs from call to call as
          // long as each is awaited, since the reply adds a frame. The reply carries the id as a
          // string, and its `E` is undefined on success.
          const I = frames.length;
          socket.send(JSON.stringify({ H, M, A, I }));
          await expect.poll(() => frames.some((frame) => frame.I === String(I))).toBe(true);
          return frames.find((frame) => frame.I === String(I))?.E;
        },
      };
    };
  }

  test('send a registered client its queues, and refuse what is out of order', async () => {
    const { id, hubUrl, post } = await openSession();
    const open = await negotiate(hubUrl);
    await expect(open('connect?', 'https://stranger.example')).rejects.toThrow('403');
    const client = await open('connect?');
    const done = () => client.call('agenthub', 'done', id, { ErrorCode: 'Success', Message: '' });

    // The same `done` gets three answers in turn: refused before the client is registered, refused
    // while no request is open, and accepted once `agent-status` has caused one. Moving a step
    // changes the expected answer.
    expect(await client.call('queuehub', 'registerClient', 'forged')).toBe('SessionIsInvalid');
    expect(await done()).toBe('SessionIsInvalid');
    expect(await client.call('queuehub', 'registerClient', id)).toBeUndefined();
    expect(await done()).toBe('Nothing waits for an answer.');
    await stage.service.control('agent-status', { by: 'outside' });
    expect(await done()).toBeUndefined();

    await post('Available', 'AVAILABLE');
    await stage.service.control('queues', { count: 2, waiting: 9 });
    // Looks at the latest push only, as earlier ones may show the queues before the change. The
    // one available agent is the session that has just posted `Available`.
    await expect
      .poll(() => client.events('sendQueueStatus').at(-1)?.[0] as QueueStatusRecord[])
      .toMatchObject([{ Name: 'Billing', Calls: 9, Available: 1, QueueStatus: 'exceeded' }, { Id: 102 }]);
  });

  test('replay what a cut connection missed, once, and forget it when the cut lasts', async () => {
    await stage.service.control('center-settings', { disconnectSeconds: 3 });
    const { id, hubUrl } = await openSession();
    const open = await negotiate(hubUrl);
    const first = await open('connect?');
    await first.call('queuehub', 'registerClient', id);
    await stage.service.control('agent-status', { status: 'Available' });
    // The first event must have arrived before the cut. Otherwise the cursor would lie before it,
    // and the replay would bring two events instead of one.
    await expect.poll(() => first.events('ChangeStatusRequest')).toHaveLength(1);

    first.socket.terminate();
    await stage.service.control('agent-status', { status: 'BusyOnBreak' });
    const second = await open(`reconnect?messageId=${first.cursor()}`);
    // Contains only the status set during the cut; the one already received must not come again.
    await expect.poll(() => second.events('ChangeStatusRequest')).toEqual([[{ Code: 34 }]]);

    second.socket.terminate();
    const isRegistered = async () => (await stage.center()).sessions[0]?.isRegistered;
    // Waits until the service itself gives the connection up, after the 3 seconds set above.
    // Reconnecting earlier would still find the registration.
    await expect.poll(isRegistered).toBe(false);
    const third = await open(`reconnect?messageId=${second.cursor()}`);
    // Coming back with the old cursor opens a socket but does not restore the registration; the
    // client has to register again.
    expect(await isRegistered()).toBe(false);
    await third.call('queuehub', 'registerClient', id);
    expect(await isRegistered()).toBe(true);
  });
});
