/*
 * Runs the agent against a simulated contact centre and follows a session from sign-in to its end.
 * The tests cause trouble through the service's controls, such as outages, a changed version or an
 * ended session. They then check three sides: the agent's store, the calls made to the host, and
 * the requests and sessions the service has recorded. As much happens asynchronously, many checks
 * poll until the expected state is reached.
 */
import { screen } from '@testing-library/react';
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { AgentStatus, getCookie, sessionCookieNames } from '../../model';
import {
  agentStatusActions,
  appConfigActions,
  availablePayload,
  getStore,
  notReadyPayload,
  type RootState,
  selectAgentInfo,
  selectAppConfig,
  selectAppConfigState,
  selectCurrentStatusName,
  selectCustomStatusList,
  selectError,
  selectErrorType,
  selectIsBackendDown,
  selectPersonalSettings,
  selectPhonebook,
  selectQueues,
  selectSignalRStatus,
} from '../../state';
import { prepareAgent, startAgent, useContactCenter } from '../../testing/start-agent';
import { clearSession, expiryMarkKey } from '.';

const stage = useContactCenter();
/**
 * Area picks what fails and kind how; "off" ends the outage, so a test can watch the recovery.
 */
const outage = (area: 'proxy' | 'hubs', kind: 'down' | 'slow' | '500' | 'nonsense' | 'off') =>
  stage.service.control('outage', { area, kind });
const hubStatus = (state: RootState) => selectSignalRStatus(state).status;

describe('signing in', () => {
  test('opens a session, tells the host in order, loads what the work needs and shows the bars', async () => {
    const agent = await startAgent(stage, { views: true });
    const { host } = agent;

    expect(host.setSessionId).toHaveBeenCalledExactlyOnceWith((await agent.session())?.id);
    expect(host.registerDiagnosticUrl).toHaveBeenLastCalledWith({
      name: 'CCA signalR',
      url: expect.stringMatching(/\/hubs\/ping$/),
      type: 'JSON',
    });
    // An address that is missing from the session would show up as text here, as in
    // "undefined/health".
    expect(JSON.stringify(host.registerDiagnosticUrl.mock.calls)).not.toContain('undefined');
    expect(host.finishAuthorization).toHaveBeenCalledAfter(host.setSessionId);
    expect(host.navigate).toHaveBeenCalledAfter(host.finishAuthorization);
    // The exact list matters: the host hears false once, then true once, and nothing more during a
    // sign-in.
    expect(host.setSoapSessionStatus.mock.calls).toEqual([[false], [true]]);
    expect(agent.select(selectAgentInfo).number).toBe(stage.location.phoneNumber);
    await agent.expect(selectPersonalSettings).toMatchObject({ isCallRecordingEnabled: true });
    await agent.expect((state) => selectPhonebook(state).value.length).toBeGreaterThan(0);
    await screen.findByRole('button', { name: 'Go available' });

    // One negotiation means that one hub connection was opened. The sign-in loads the
    // configuration directly, so an appConfigRequested action would mean that the first load had
    // failed and was being repeated.
    expect((await stage.center()).requests.filter((request) => request.includes('negotiate'))).toHaveLength(1);
    expect(agent.actions.filter(appConfigActions.appConfigRequested.match)).toEqual([]);
  });

  // The same agent signs in twice, without a fresh start in between. After the refusal the host
  // must not be told that the authorization is finished.
  test('with a refused token asks the host for another, and succeeds with that', async () => {
    const agent = prepareAgent(stage);
    agent.signIn('stale');
    await agent.expect(selectIsBackendDown).toBe(true);
    expect(agent.host.setTokenHasExpired).toHaveBeenCalledOnce();
    expect(agent.host.finishAuthorization).not.toHaveBeenCalled();

    agent.signIn();
    await agent.expect(hubStatus).toBe('connected');
  });

  test.each(['down', '500', 'nonsense'] as const)('fails when the proxy is %s', async (kind) => {
    await outage('proxy', kind);
    const agent = prepareAgent(stage);
    agent.signIn();
    // The loading flag has to fall as well, or the sign-in would seem to go on for ever.
    await agent
      .expect(({ authentication }) => authentication.mirrowAuthentication)
      .toMatchObject({ isLoading: false, isInError: true });
  });

  test('loads the settings and the custom statuses again when they fail at first', async () => {
    // Taken before the spy is installed; calling the global inside the mock would call the mock
    // itself.
    const { fetch } = globalThis;
    const failing = new Set(['/personal/settings/', '/activities/']);
    const network = vi.spyOn(globalThis, 'fetch').mockImplementation(async (address, request) => {
      const first = [...failing].find((path) => String(address).includes(path));
      // Each path fails once: the first request to /activities/ removes it from the set and gets a
      // 500, the next one finds no match and goes to the real service.
      return first && failing.delete(first) ? new Response('{}', { status: 500 }) : fetch(address, request);
    });
    onTestFinished(() => network.mockRestore());
    const agent = await startAgent(stage, { views: true });
    await agent.expect(selectPersonalSettings).toMatchObject({ isCallRecordingEnabled: true });
    await agent.expect(selectCustomStatusList).not.toEqual([]);
    // An empty set proves that both requests did fail, so the loaded values come from a second
    // attempt.
    expect(failing.size).toBe(0);
  });

  test('says so when the configuration does not load, and loads it again', async () => {
    const agent = await startAgent(stage);
    await outage('proxy', '500');
    // The running agent is asked to load again, now that the proxy fails; the sign-in itself had
    // gone well.
    agent.dispatch(appConfigActions.appConfigRequested());
    await agent.expect(selectErrorType).toBe('noSignalRConnection');
    expect(agent.select(selectAppConfigState).applicationConfig.isInError).toBe(true);

    await outage('proxy', 'off');
    await agent.expect(selectAppConfig).toBeDefined();
    await agent.expect(selectError).toMatchObject({ isInError: false });
  });
});

describe('the hub connection', () => {
  test.each(['down', '500'] as const)('reports a short cut (%s), and catches up with what it missed', async (kind) => {
    const agent = await startAgent(stage);
    await outage('hubs', kind);
    await agent.expect(selectError).toMatchObject({ show: true, type: 'noSignalRConnection' });
    // Changed while the hubs are cut, so the agent can learn of it only after the connection is
    // back.
    await stage.service.control('agent-status', { status: 'BusyOnBreak' });

    await outage('hubs', 'off');
    await agent.expect(selectCurrentStatusName).toBe(AgentStatus.BusyOnBreak);
    expect(agent.select(selectError).isInError).toBe(false);
    expect(agent.select(hubStatus)).toBe('connected');
  });

  test('opens anew after a long cut', async () => {
    // Short times make the cut count as a long one within the test's patience.
    await stage.service.control('center-settings', { disconnectSeconds: 1, reconnectMs: 50 });
    const agent = await startAgent(stage);
    await outage('hubs', 'down');
    await expect
      .poll(() => agent.logged('info').filter((message) => message.startsWith('Reconnecting')).length)
      .toBeGreaterThan(1);
    expect(agent.select(selectErrorType)).toBe('noSignalRConnection');

    await outage('hubs', 'off');
    await agent.expect(selectErrorType).toBeUndefined();
    // A change made after the recovery shows that the new connection really delivers events,
    // beyond the error being gone.
    await stage.service.control('queues', { count: 2 });
    await agent.expect(selectQueues).toHaveLength(2);
  });

  test('says so and tries again when the hubs accept it and never answer', async () => {
    await outage('hubs', 'slow');
    // Faked before the agent is prepared, so that its timers run on this clock. The clock also
    // moves along with real time, which keeps ordinary waits from hanging.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
    onTestFinished(() => void vi.useRealTimers());
    const agent = prepareAgent(stage);
    agent.signIn();
    const negotiations = async () =>
      (await stage.center()).requests.filter((request) => request.endsWith('/negotiate')).length;
    await expect.poll(negotiations).toBe(1);
    // After 5 seconds without an answer the error must show; 15 more bring the clock to 20
    // seconds, by when a second negotiation must have been made.
    await vi.advanceTimersByTimeAsync(5000);
    expect(agent.select(selectError)).toMatchObject({ show: true, type: 'noSignalRConnection' });
    await vi.advanceTimersByTimeAsync(15_000);
    await expect.poll(negotiations).toBe(2);

    await outage('hubs', 'off');
    await agent.expect(selectError).toMatchObject({ isInError: false });
  });

  // The two errors share one place in the store. Losing the network replaces the hub error, and
  // its return must bring the hub error back, as the hubs are still down.
  test('is still missed when the network is back and the hubs are not', async () => {
    const agent = await startAgent(stage);
    await outage('hubs', 'down');
    await agent.expect(selectErrorType).toBe('noSignalRConnection');
    agent.host.offline$.next(undefined);
    expect(agent.select(selectErrorType)).toBe('noInternetConnection');
    agent.host.online$.next(undefined);
    expect(agent.select(selectError)).toMatchObject({ show: true, type: 'noSignalRConnection' });
  });

  test('keeps trying when the hubs answer nonsense at first', async () => {
    await stage.service.control('center-settings', { reconnectMs: 50 });
    await outage('hubs', 'nonsense');
    const agent = prepareAgent(stage);
    agent.signIn();
    await agent.expect(selectErrorType).toBe('noSignalRConnection');

    await outage('hubs', 'off');
    await expect.poll(agent.session).toMatchObject({ isRegistered: true });
    expect(agent.select(selectError).isInError).toBe(false);
  });
});

describe('the keep-alive', () => {
  const posts = async (route: string) =>
    (await stage.center()).requests.filter((request) => request.includes(route)).length;

  // Only the interval functions are faked, and before the agent starts, so that its keep-alive
  // interval is under the test's control. Date and setTimeout stay real.
  async function startWithClock() {
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    onTestFinished(() => void vi.useRealTimers());
    const agent = await startAgent(stage);
    return {
      ...agent,
      // Date does not move with the faked interval, so the last status change is set back by
      // 180,000 ms to match. Without that the keep-alive would take the change for a recent one
      // and skip its turn.
      letThreeMinutesPass() {
        agent.dispatch(agentStatusActions.setPreviousStatusChange(Date.now() - 180_000));
        vi.advanceTimersByTime(180_000);
      },
    };
  }

  test.each([
    ['8.5.8.0', { state: 2, keepalive: 0 }],
    ['8.5.7.9', { state: 1, keepalive: 1 }],
  ])('suits the backend of version %s, and is skipped right after a status change', async (version, expected) => {
    await stage.service.control('center-settings', { version });
    const agent = await startWithClock();
    // This round comes right after the sign-in's status change and must send nothing. If it did,
    // one of the counts below would be higher by one.
    vi.advanceTimersByTime(180_000);
    agent.letThreeMinutesPass();

    // The sign-in accounts for two of these calls, so the third shows that the keep-alive has been
    // answered.
    await expect.poll(() => agent.host.setSoapSessionStatus.mock.calls).toHaveLength(3);
    expect({ state: await posts('/state/'), keepalive: await posts('/keepalive/') }).toEqual(expected);
  });

  test('goes on when the clock has been set back', async () => {
    const agent = await startWithClock();
    // A status change one hour ahead gives a negative age. That must not pass for a recent change,
    // or the keep-alive would pause until the clock had caught up.
    agent.dispatch(agentStatusActions.setPreviousStatusChange(Date.now() + 3_600_000));
    const before = await posts('/state/');
    vi.advanceTimersByTime(180_000);
    await expect.poll(() => posts('/state/')).toBe(before + 1);
  });

  test.each(['expired', 'terminated'] as const)('notices a session that is %s', async (how) => {
    const agent = await startWithClock();
    await stage.service.control('end-session', { how });
    agent.letThreeMinutesPass();

    await expect.poll(() => agent.host.leave).toHaveBeenCalledOnce();
    expect(agent.host.setSoapSessionExpired).toHaveBeenCalledWith(true);
    // A precision of -5 allows a difference of just under 50,000 ms, enough for the time the test
    // itself takes.
    expect(Number(sessionStorage.getItem(expiryMarkKey))).toBeCloseTo(Date.now(), -5);
  });
});

describe('the end of a session', () => {
  test('leaves nothing at the service, in the page or running', async () => {
    const agent = await startAgent(stage);
    expect(document.cookie).toBe('');
    agent.host.logout$.next(undefined);
    await clearSession();

    expect((await stage.center()).sessions).toEqual([]);
    expect(agent.host.setSoapSessionStatus).toHaveBeenLastCalledWith(false);
    // returnUrl is meant to survive, as clearSessionCookies does not list it.
    expect(Object.values(sessionCookieNames).filter(getCookie)).toEqual(['returnUrl']);
    expect(getStore()).toBeUndefined();
    expect(agent.host.language$.observed).toBe(false);
    const { length } = agent.actions;
    agent.dispatch(agentStatusActions.setAgentStatus(notReadyPayload()));
    // The list grows by the dispatched action alone: no worker is left to answer it with another.
    expect(agent.actions).toHaveLength(length + 1);
  });

  test('reaches the service also when the host ends it from within a worker', async () => {
    const agent = await startAgent(stage);
    // Set after the sign-in, whose own navigation must not end the session. From here on a
    // navigation ends it from inside the worker that asked for it, and the request to the backend
    // must survive that worker's end.
    agent.host.navigate.mockImplementation(clearSession);
    await stage.service.control('agent-status', { status: 'Available' });
    await expect.poll(agent.session).toBeUndefined();
  });

  test('leaves no error to the page when the hubs cannot be told', async () => {
    await startAgent(stage);
    await outage('hubs', 'down');
    // A rejection that nobody handles fails the run.
    await clearSession();
    // The abort is still attempted during the outage; only its failure has to stay out of the
    // page.
    await expect.poll(async () => (await stage.center()).requests).toContain('POST /hubs/signalr/abort');
  });

  test('during the sign-in gives up the session that comes of it', async () => {
    await outage('proxy', 'slow');
    const agent = prepareAgent(stage);
    agent.signIn();
    // No session id is known yet, so clearSession has nothing to unregister. The DELETE expected
    // below can come only from giving up the late answer.
    await clearSession();
    await outage('proxy', 'off');

    await expect.poll(async () => (await stage.center()).requests.at(-1)).toMatch(/^DELETE/);
    await expect.poll(agent.session).toBeUndefined();
    // The cancelled sign-in must not go on with the answer: the host never gets its id, and the
    // cookie that came with it is removed.
    expect(agent.host.setSessionId).not.toHaveBeenCalled();
    expect(getCookie(sessionCookieNames.appSession)).toBeUndefined();
  });

  test('follows a status change that the service refuses because the session is gone', async () => {
    const agent = await startAgent(stage);
    await stage.service.control('end-session', { how: 'terminated' });
    agent.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
    await expect.poll(() => agent.host.leave).toHaveBeenCalledOnce();
    // The host is told to leave instead, so the agent sees no error for a session that has ended.
    expect(agent.select(selectError).isInError).toBe(false);
  });
});
