/*
 * Tests the dashboard's sagas and hub events against the contact centre service from the test
 * stage. The first test calls the hub handler directly on a prepared store, which keeps the
 * service's own reports out; the others start a whole agent and steer the service through its
 * control calls. Results are read from the store, the screen, the log or the count of fetches.
 */
import { screen } from '@testing-library/react';
import { expect, onTestFinished, test, vi } from 'vitest';
import type { QueueStatusRecord } from '#shared/contact-center/hubs';
import { AgentStatus } from '../../model';
import {
  dailyStatisticsActions,
  globalStatisticsActions,
  selectCurrentStatusName,
  selectGlobalStatistics,
  selectQueues,
} from '../../state';
import { prepareAgent, startAgent, useContactCenter } from '../../testing/start-agent';
import { dashboardHubEvents } from '.';

const stage = useContactCenter();

/**
 * The rest parameter stands for the event's argument list, so a list of queues is passed as one
 * argument: sendQueues([null]) sends [[null]].
 */
const sendQueues = (...args: unknown[]) => stage.service.control('hub-event', { arguments: JSON.stringify(args) });

test('names the longest wait among the queues that exceed their limits, and keeps unchanged rows', () => {
  // Not signed in: every few seconds the service reports its own queues.
  const { store, select } = prepareAgent(stage);
  const context = { store, sessionId: '', done: async () => {} };
  // An empty report is passed on as undefined, not as an empty array; the last step checks that
  // this clears the queues.
  const report = (...records: QueueStatusRecord[]) =>
    dashboardHubEvents.QueueHub?.sendQueueStatus?.(context, records.length > 0 ? records : undefined);
  const sales = { Id: 1, Name: 'Sales', WaitTime: '40', QueueStatus: 'Default' };
  const billing = { Id: 2, Name: 'Billing', WaitTime: '90', QueueStatus: 'critical' };
  // Mail waits longest with 500 but has no QueueStatus. It counts towards the total of 3, yet not
  // towards the 2 exceeding, so the longest wait is Billing's 90.
  report(sales, billing, { Id: 3, Name: 'Mail', WaitTime: '500' });
  expect(select(({ queues }) => queues)).toMatchObject({
    totalQueues: { total: 3 },
    queuesExceeding: { queuesExceeding: 2, longestWait: 90, longestWaitQueueName: 'Billing' },
  });

  const [before] = select(selectQueues);
  report(sales, { ...billing, Calls: 4 });
  expect(select(selectQueues)).toMatchObject([{ name: 'Sales' }, { interactions: 4 }]);
  // toBe compares identity: Sales was reported unchanged and must remain the very same row object,
  // although Billing changed and Mail has gone.
  expect(select(selectQueues)[0]).toBe(before);

  report();
  expect(select(({ queues }) => queues)).toMatchObject({ queues: [], queuesExceeding: { longestWait: 0 } });
});

// The odd Type must not keep its row from being shown. The three malformed events after it match
// the three expected errors, and the status change at the end proves that later events are still
// handled.
test('events of the wrong form stop nothing', async () => {
  const agent = await startAgent(stage, { views: true });
  await sendQueues([{ Id: 1, Name: 'Odd', Type: { of: 'Voice' } }]);
  await screen.findByText('Odd');
  await sendQueues('nonsense');
  await sendQueues([null]);
  await stage.service.control('hub-event', { hub: 'AgentHub', event: 'ChangeStatusRequest' });
  await stage.service.control('agent-status', { status: 'Available' });

  await agent.expect(selectCurrentStatusName).toBe(AgentStatus.Available);
  expect(agent.logged('error').filter((message) => message.startsWith('Error handling'))).toHaveLength(3);
});

test('polls the service level every minute between start and stop, also after a failure', async () => {
  const agent = await startAgent(stage);
  const fetches = vi.spyOn(globalThis, 'fetch');
  const polls = () => fetches.mock.calls.filter(([url]) => String(url).includes('/global/')).length;
  await stage.service.control('outage', { area: 'proxy', kind: '500' });
  // Just the timeout functions are faked, which is enough to drive the saga's delay by hand; other
  // clocks, such as setInterval and Date, stay real.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => {
    vi.useRealTimers();
    fetches.mockRestore();
  });
  // Started twice on purpose: the single fetch counted below shows that the second start is
  // ignored while the poll runs.
  agent.dispatch(globalStatisticsActions.globalStatisticsPollStart());
  agent.dispatch(globalStatisticsActions.globalStatisticsPollStart());
  await agent.expect(({ globalStatistics }) => globalStatistics.isInError).toBe(true);
  expect(polls()).toBe(1);

  await stage.service.control('outage', { area: 'proxy', kind: 'off' });
  await vi.advanceTimersByTimeAsync(60_000);
  await agent.expect((state) => selectGlobalStatistics(state).totalServiceLevel).toBeGreaterThan(0);

  agent.dispatch(globalStatisticsActions.globalStatisticsPollStop());
  // Two more intervals pass after the stop. The count stays at 2, the failed poll and the one a
  // minute later.
  await vi.advanceTimersByTimeAsync(120_000);
  expect(polls()).toBe(2);
});

test('loads the statistics of the day on request', async () => {
  const agent = await startAgent(stage);
  agent.dispatch(dailyStatisticsActions.dailyStatisticsRequested());
  await agent.expect(({ dailyStatistics }) => dailyStatistics.value.callsHandled).toBeGreaterThan(0);
});
