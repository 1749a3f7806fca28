/*
 * Tests the status feature as a whole: a started agent works against a controllable service, and
 * the tests read its store, its recorded actions and logs, and the states the service received.
 * Actions go in as the interface would dispatch them, or the service is told to send a request or
 * to fail. The groups cover the agent's own choices, time limits, requests from others and
 * tracing. Where requests are involved the tests poll, since the sender works in the background.
 */
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { AgentStatus, AgentStatusPresets as presets, type StatusOption, setTelemetryClient } from '../../model';
import {
  agentStatusActions,
  appActions,
  callDestinationsActions,
  callStateActions,
  classificationActions,
  customStatusesActions,
  queuesActions,
  STATUS_NOT_SAVED,
  selectCurrentStatus,
  selectCurrentStatusName,
  selectCustomStatusList,
  selectError,
  selectFirstCaller,
  selectMirrowPresence,
  selectPersonalSettings,
  selectStatusTimer,
  selectToast,
  toAgentStatusPayload,
} from '../../state';
import { shortenPatience } from '../../testing/patience';
import { startAgent, type TestAgent, useContactCenter } from '../../testing/start-agent';

const stage = useContactCenter();

function choose(agent: TestAgent, option: StatusOption): void {
  agent.dispatch(agentStatusActions.setAgentStatus(toAgentStatusPayload(option)));
}

/** Takes a status as if that had been some seconds ago, and lets the timer tick. */
function haveBeen(agent: TestAgent, option: StatusOption, seconds: number): void {
  const payload = toAgentStatusPayload(option);
  // Moving the start back replaces the waiting: with 11 seconds, the one tick below already finds
  // a limit of 10 exceeded.
  payload.timer.initialTime = Date.now() - seconds * 1000;
  agent.dispatch(agentStatusActions.setAgentStatus(payload));
  agent.dispatch(agentStatusActions.agentStatusTick());
}

/**
 * Gives the option as loaded from the service, not a copy built by hand, so later comparisons can
 * use it whole. It throws if Lunch has not arrived within 10 seconds.
 */
async function loadActivities(agent: TestAgent): Promise<StatusOption> {
  agent.dispatch(customStatusesActions.customStatusRequested());
  return vi.waitUntil(() => agent.select(selectCustomStatusList).find(({ label }) => label === 'Lunch'), 10_000);
}

const ring = (agent: TestAgent) =>
  agent.dispatch(callStateActions.setIncomingCall({ caller: { callId: 'c1' }, direction: 'inbound' }));

describe('a status that the agent chooses', () => {
  test('reaches the service in the order of the choices, one request at a time', async () => {
    const agent = await startAgent(stage);
    const lunch = await loadActivities(agent);
    // The slow proxy holds the first request open, so the other two choices must queue behind it.
    await stage.service.control('outage', { area: 'proxy', kind: 'slow' });
    // Requests made during the start are left out of the count.
    const before = agent.actions.length;
    for (const option of [presets.AVAILABLE, lunch, presets.BUSY_ON_BREAK]) choose(agent, option);
    // Three choices have been made, but just one request may have begun. Sending them side by side
    // would give three here.
    expect(agent.actions.slice(before).filter(agentStatusActions.updateAgentStatusRequested.match)).toHaveLength(1);

    await stage.service.control('outage', { area: 'proxy', kind: 'off' });
    // The last three states must match in order. The custom status arrives as BusyOther with its
    // label as the activity.
    await expect
      .poll(async () => (await agent.session())?.postedStates.slice(-3))
      .toMatchObject([{ status: 'Available' }, { status: 'BusyOther', activity: 'Lunch' }, { status: 'BusyOnBreak' }]);
  });

  // An unreachable proxy, an error answer and an unreadable one must all lead to the same report
  // and retry.
  test.each(['down', '500', 'nonsense'] as const)(
    'is reported while the proxy is %s, and sent until it is taken',
    async (kind) => {
      const agent = await startAgent(stage);
      await stage.service.control('outage', { area: 'proxy', kind });
      choose(agent, presets.AVAILABLE);
      await agent.expect(selectError).toMatchObject({ show: true, message: STATUS_NOT_SAVED });

      // Nothing is chosen again after this; the status must arrive through the sender's own retry,
      // which then clears the error.
      await stage.service.control('outage', { area: 'proxy', kind: 'off' });
      await expect.poll(agent.session).toMatchObject({ state: { status: 'Available' } });
      await agent.expect(selectError).toMatchObject({ isInError: false });
    },
  );

  test('is reported while the proxy takes too long, and sent only once', async () => {
    const agent = await startAgent(stage);
    await stage.service.control('outage', { area: 'proxy', kind: 'slow' });
    // Just the timeouts are faked, so that the 5 seconds of patience pass at once. The clean-up
    // restores them even if the test fails before it does so itself.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    onTestFinished(() => void vi.useRealTimers());
    choose(agent, presets.AVAILABLE);
    await vi.advanceTimersByTimeAsync(5000);
    vi.useRealTimers();
    // The request is still open here: the report comes from lateness, not from a failure.
    expect(agent.select(selectError)).toMatchObject({ show: true, message: STATUS_NOT_SAVED });

    await stage.service.control('outage', { area: 'proxy', kind: 'off' });
    await agent.expect(selectError).toMatchObject({ isInError: false });
    // NotSet comes from the start. A request given up and repeated would show as a second
    // Available.
    expect((await agent.session())?.postedStates).toMatchObject([{ status: 'NotSet' }, { status: 'Available' }]);
  });

  test('is sent again when the service never answers', async () => {
    const agent = await startAgent(stage);
    const { fetch } = globalThis;
    // The first request stays open until its signal aborts it, and then rejects with the abort's
    // reason. From the second call on the real fetch answers, which is why it was taken from
    // globalThis before the spy replaced it.
    const network = vi.spyOn(globalThis, 'fetch').mockImplementationOnce((_address, { signal } = {}) => {
      network.mockImplementation(fetch);
      return new Promise((_answer, reject) => signal?.addEventListener('abort', () => reject(signal.reason)));
    });
    onTestFinished(() => network.mockRestore());
    shortenPatience();
    // The break is the request that hangs. Available waits behind it and can be sent only once the
    // hanging one has been aborted.
    choose(agent, presets.BUSY_ON_BREAK);
    choose(agent, presets.AVAILABLE);
    await expect.poll(agent.session).toMatchObject({ state: { status: 'Available' } });
  });

  test('does not push a lost connection off the error bar when it fails', async () => {
    const agent = await startAgent(stage);
    await stage.service.control('outage', { area: 'proxy', kind: 'down' });
    // The connection must be lost before the choice, so that its error already stands when the
    // request fails and the sender keeps silent.
    agent.host.offline$.next(undefined);
    choose(agent, presets.AVAILABLE);
    // Waiting for the log entry makes sure that the failure has happened; the check of the error
    // bar would otherwise pass too early.
    await expect.poll(() => agent.logged('error')).toContain('Error in updateAgentStatus');
    expect(agent.select(selectError).type).toBe('noInternetConnection');

    await stage.service.control('outage', { area: 'proxy', kind: 'off' });
    agent.host.online$.next(undefined);
    await expect.poll(agent.session).toMatchObject({ state: { status: 'Available' } });
  });

  test('keeps the caller through the wrap-up and removes it afterwards', async () => {
    const agent = await startAgent(stage);
    agent.dispatch(callStateActions.updateFirstCallerName('Ada'));
    agent.dispatch(callStateActions.setEndCall());
    // The wrap-up still needs the caller's name. The first status after it, here a break, empties
    // the caller.
    choose(agent, presets.BUSY_WRAP_UP);
    expect(agent.select(selectFirstCaller).name).toBe('Ada');
    choose(agent, presets.BUSY_ON_BREAK);
    expect(agent.select(selectFirstCaller)).toEqual({});
  });

  test('is timed every second until Available, and compared with the host five seconds after the last change', async () => {
    const agent = await startAgent(stage);
    agent.host.getPresence.mockReturnValue('agent_busy');
    // Date is faked along with the timeouts, so that the clock and the ticks move together: 3000
    // ms later the timer stands at 3 seconds.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
    onTestFinished(() => void vi.useRealTimers());
    choose(agent, presets.BUSY_ON_BREAK);
    await vi.advanceTimersByTimeAsync(3000);
    expect(agent.select(selectStatusTimer).seconds).toBe(3);

    choose(agent, presets.AVAILABLE);
    const before = agent.actions.length;
    // The break's question to the host was due at 5000 ms, but the change at 3000 ms moved it to
    // 8000. At 7999 there is still none, which also proves that the first wait was dropped.
    await vi.advanceTimersByTimeAsync(4999);
    expect(agent.host.getPresence).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1);
    expect(agent.select(selectMirrowPresence)).toBe('agent_busy');
    // Available agrees with agent_available and agent_oncall, so agent_busy is logged as a
    // mismatch.
    expect(agent.logged('error')).toEqual([
      expect.stringContaining('(ccaStatus: Available, availability: AVAILABLE, mirrowPresence: agent_busy)'),
    ]);
    // About five seconds have passed in Available without a tick.
    expect(agent.actions.slice(before).filter(agentStatusActions.agentStatusTick.match)).toEqual([]);

    // A meeting agrees with every status, so the count of errors stays at one.
    agent.dispatch(callDestinationsActions.receivingMirrowPresence('inMeeting'));
    expect(agent.logged('error')).toHaveLength(1);
  });
});

describe('when the time is up', () => {
  async function startWithLimits(features?: ['returnToPreviousStatus']) {
    // The limits are 60 seconds for NotSet and 10 for the wrap-up; the cases in this group are
    // chosen around them.
    await stage.service.control('center-settings', { autoAvailable: 'on', notSetSeconds: 60, wrapUpSeconds: 10 });
    const agent = await startAgent(stage, { features });
    // The settings arrive after the start. A tick before that would be judged without these
    // limits.
    await agent.expect(selectPersonalSettings).toMatchObject({ statusReturnEnabled: true });
    return agent;
  }

  test('only NotSet and the wrap-up give way to Available, each after its own limit', async () => {
    const agent = await startWithLimits();
    // A limit must be exceeded, not just reached: 60 seconds keep NotSet and 61 end it. A break
    // has no limit, so even 999 seconds change nothing.
    const cases = [
      [presets.NOT_READY, 60, 'NotSet'],
      [presets.NOT_READY, 61, 'Available'],
      [presets.BUSY_WRAP_UP, 11, 'Available'],
      [presets.BUSY_ON_BREAK, 999, 'BusyOnBreak'],
    ] as const;
    // One agent serves all the cases, since each sets its status and starting time afresh.
    for (const [option, seconds, expected] of cases) {
      haveBeen(agent, option, seconds);
      expect(agent.select(selectCurrentStatusName), `${option.status} for ${seconds} s`).toBe(expected);
    }
  });

  test('the agent returns to the status before the call, where the host allows that', async () => {
    const agent = await startWithLimits(['returnToPreviousStatus']);
    const lunch = await loadActivities(agent);
    choose(agent, lunch);
    // The call and the wrap-up lie between Lunch and the time-out, so the status to return to must
    // outlast two changes. The whole option is compared, because the status alone would not tell
    // Lunch from another custom one.
    choose(agent, presets.BUSY_ON_CALL);
    haveBeen(agent, presets.BUSY_WRAP_UP, 11);
    expect(agent.select(selectCurrentStatus)).toEqual(lunch);
  });

  test('a classification that was begun is not cut short', async () => {
    const agent = await startWithLimits();
    agent.dispatch(classificationActions.setClassificationEnabled(true));
    agent.dispatch(classificationActions.setClassificationEdited(true));
    // The limit of 10 seconds is exceeded, yet the edited classification holds the wrap-up.
    haveBeen(agent, presets.BUSY_WRAP_UP, 11);
    expect(agent.select(selectCurrentStatusName)).toBe(AgentStatus.BusyWrappingUp);

    // Once the edit is withdrawn the time-out takes effect, though the test dispatches no further
    // tick.
    agent.dispatch(classificationActions.setClassificationEdited(false));
    await agent.expect(selectCurrentStatusName).toBe(AgentStatus.Available);
  });
});

describe('a status that others ask for', () => {
  test('is taken from a supervisor even while classifying, with a toast in the agent’s language', async () => {
    const agent = await startAgent(stage, { language: 'de-DE' });
    // The same classification state holds back a time-out, but it must not hold back a supervisor.
    agent.dispatch(classificationActions.setClassificationEnabled(true));
    agent.dispatch(classificationActions.setClassificationEdited(true));
    await stage.service.control('agent-status', { status: 'BusyOnBreak' });

    await agent
      .expect(selectToast)
      .toMatchObject({ text: 'Vorgesetzter hat Ihren Agentstatus geändert', type: 'orange', ttl: 0 });
    // The forced status must also be posted to the service, not just shown to the agent.
    await expect.poll(agent.session).toMatchObject({ state: { status: 'BusyOnBreak' } });
  });

  test('shows no toast when it could not be taken', async () => {
    const agent = await startAgent(stage);
    // An agent in routing cannot be made Available.
    agent.dispatch(appActions.setIsInRouting(true));
    await stage.service.control('agent-status', { status: 'Available' });
    // Waits until the request has reached the store. Without this the two checks below would pass
    // before anything had been asked.
    await expect.poll(() => agent.actions.some(agentStatusActions.forceAgentStatus.match)).toBe(true);
    expect(agent.select(selectCurrentStatusName)).toBe(AgentStatus.NotSet);
    expect(agent.select(selectToast)).toBeUndefined();
  });

  // Each case brings the agent into a state and names the code expected in the answer. The choose
  // helper fits as it stands, because it takes the agent and the Lunch option in that order.
  test.each<[string, (agent: TestAgent, lunch: StatusOption) => unknown, string]>([
    ['the agent is free', () => {}, 'Success'],
    ['the agent has that activity already', choose, 'OperationAborted'],
    ['the agent is on a call', (agent) => choose(agent, presets.BUSY_ON_CALL), 'OperationAborted'],
    ['a call rings', ring, 'OperationAborted'],
  ])('is answered to an outside system when %s', async (_case, arrange, ErrorCode) => {
    const agent = await startAgent(stage);
    // The activities are loaded in every case, as the outside system asks for Lunch by its name.
    arrange(agent, await loadActivities(agent));
    await stage.service.control('agent-status', { status: 'BusyOther', by: 'outside', activity: 'Lunch' });
    await expect.poll(agent.session).toMatchObject({ lastAcknowledgement: { ErrorCode, Message: ErrorCode } });
    // A refusal is answered without the forcing action ever being dispatched, so the status is
    // left alone.
    expect(agent.actions.some(agentStatusActions.forceAgentStatus.match)).toBe(ErrorCode === 'Success');
  });
});

// Both conditions are tested at their edges: 29 seconds is too short, 30 is traced, and 31 is not,
// because a call rings by then. Exactly one trace must remain, the one with 30.
test('the presence is traced while callers wait long and the agent has no call', async () => {
  const agent = await startAgent(stage);
  const trackTrace = vi.fn();
  setTelemetryClient({ trackTrace });
  const report = (waitTime: number) =>
    agent.dispatch(
      queuesActions.setQueues([
        { id: '1', name: 'A', interactions: 1, waitTime, agents: 1, available: 0, healthy: true },
      ]),
    );
  report(29);
  report(30);
  ring(agent);
  report(31);
  expect(trackTrace.mock.calls).toMatchObject([
    [{ message: 'Presence sync', properties: { queues: [{ waitTime: 30 }] } }],
  ]);
});
