/*
 * Runs the whole dashboard against a store and checks what an agent sees and which requests go
 * out. The tests dispatch actions in place of the backend, then read the rendered cells or count
 * the dispatched actions. Browser parts that would get in the way, the intersection observer and
 * the clock, are replaced for one test and restored when it finishes.
 */
import { screen } from '@testing-library/react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { AgentStatusPresets, CallMode, defaultAppConfig, SignalRConnectionStatus, storeLanguage } from '../../model';
import {
  agentStatusActions,
  appActions,
  appConfigActions,
  callStateActions,
  dailyStatisticsActions,
  emailActions,
  errorActions,
  globalStatisticsActions,
  initialRootState,
  queuesActions,
  signalRStatusActions,
  toAgentStatusPayload,
} from '../../state';
import { byId, renderView } from '../../testing/render-view';
import { MonitoringDashboard } from './monitoring-dashboard';

/**
 * The one exceeding queue: 125 seconds is the wait that appears below as 00:02:05 and as 2m 5s.
 */
const sales = {
  id: 'sales',
  name: 'Sales',
  type: 'Voice',
  interactions: 4,
  waitTime: 125,
  agents: 3,
  available: 0,
  healthy: false,
};
const fax = { ...sales, id: 'fax', name: 'Orders', type: 'Fax', interactions: 0, waitTime: 0, healthy: true };
/**
 * The text of a cell joins its spoken and visible versions without a space, which explains
 * expectations such as "0 seconds 0s".
 */
const cellsOf = (id: string) => [...byId(id).children].map((cell) => cell.textContent);
const connectionLost = errorActions.showNoConnectionError({ type: 'noInternetConnection' });

test('shows the queues, and keeps the filter through updates and a change of language', async () => {
  const { user, dispatch } = renderView(<MonitoringDashboard />);
  dispatch(
    queuesActions.setQueues([fax, sales]),
    queuesActions.setQueuesExceeding({ queuesExceeding: 1, longestWait: 125, longestWaitQueueName: 'Sales' }),
  );
  expect(cellsOf('fax')).toEqual(['Orders', 'Fax', '0', '0 seconds 0s', '3', '0']);
  expect(cellsOf('sales')).toEqual(['Sales', 'Voice', '4', '00:02:05 wait time exceeding2m 5s', '3', '0']);
  expect(byId('longest-queue').dataset.qaDisplayValue).toBe('Longest Wait: 2m 5s Queue: Sales');

  await user.click(screen.getByText('Exceeded only'));
  // Fresh rows and a new language arrive while the filter is on. The healthy queue must stay out,
  // and the other must show both its new count and its translated type.
  dispatch(queuesActions.setQueues([fax, { ...sales, interactions: 5 }]), appActions.setLanguage('de'));
  expect(document.getElementById('fax')).toBeNull();
  expect(cellsOf('sales').slice(0, 3)).toEqual(['Sales', 'Telefon', '5']);

  // Only the healthy queue is left, so the filter that is still on leaves no row and the message
  // takes its place.
  dispatch(queuesActions.setQueues([fax]), appActions.setLanguage('en'));
  expect(screen.getAllByText('No queue has exceeded its wait time')).toHaveLength(2);
});

test('each tab asks for its figures only while it is open, and again when the desktop shows it again', async () => {
  // Does nothing until the panel creates its observer. From then on it plays the browser's part
  // and reports the panel as shown or hidden.
  let show = (_isIntersecting: boolean) => {};
  class Observer {
    constructor(onChange: (entries: { isIntersecting: boolean }[]) => void) {
      show = (isIntersecting) => onChange([{ isIntersecting }]);
    }
    observe() {}
    disconnect() {}
  }
  // Has to happen before the "My stats" tab opens, because the panel creates its observer on
  // mounting.
  vi.stubGlobal('IntersectionObserver', Observer);
  onTestFinished(() => void vi.unstubAllGlobals());
  const { user, dispatch, countOf } = renderView(<MonitoringDashboard />);
  await user.click(screen.getByText('My stats'));
  // 3925 seconds is 1 hour, 5 minutes and 25 seconds, of which the last part is not shown. 59
  // seconds stays just under the limit for a spoken time.
  const figures = { totalOnCallTime: 3925, totalOnBreakTime: 59, missedCalls: 2, callsHandled: 1234 };
  dispatch(dailyStatisticsActions.dailyStatisticsSucceeded({ ...initialRootState.dailyStatistics.value, ...figures }));
  expect(cellsOf('total-on-call-time')).toEqual(['Total On Call Time 01:05:00', 'Total On Call Time', '1h 5m']);
  expect(cellsOf('total-on-break-time')).toEqual(['Total On Break Time 0 minutes', 'Total On Break Time', ' 0m']);
  expect(byId('calls-handled-value').textContent).toBe('1,234');
  // Registered before the language changes, so that a failing expectation can't leave German
  // behind for later tests.
  onTestFinished(() => storeLanguage('en'));
  // CounterCard formats its number without passing a language, so the test sets the stored one
  // first. The dispatch after it then renders the panel again.
  storeLanguage('de');
  dispatch(appActions.setLanguage('de'));
  expect(byId('calls-handled-value').textContent).toBe('1.234');
  expect(['calls-handled', 'missed-calls'].map((id) => byId(`${id}-health`).dataset.qaIsBad)).toEqual([
    'false',
    'true',
  ]);

  // The first report follows no hidden one and asks for nothing. Only the return after false adds
  // a request to the one made on opening.
  for (const isShown of [true, false, true]) show(isShown);
  await user.click(screen.getByText('Warteschlangen'));
  const { globalStatisticsPollStart: start, globalStatisticsPollStop: stop } = globalStatisticsActions;
  // The queue tab starts its poll twice, on first render and on the return to it, and stops it
  // once in between.
  expect([start, stop, dailyStatisticsActions.dailyStatisticsRequested].map(countOf)).toEqual([2, 1, 2]);
});

const hub = (status: SignalRConnectionStatus) => signalRStatusActions.setSignalRStatus({ status, url: null });

test.each([
  ['enabled', hub(SignalRConnectionStatus.connected)],
  ['disabled', hub(SignalRConnectionStatus.reconnecting)],
  ['disabled', connectionLost],
  ['hidden', callStateActions.setFirstCallMode(CallMode.IncomingCallback)],
  ['hidden', agentStatusActions.setAgentStatus(toAgentStatusPayload(AgentStatusPresets.BUSY_CHATTING))],
])('"Dial out" is %s after %j', (expected, action) => {
  // The connected status goes first, so that each row's own action decides the outcome. In the
  // second row it replaces that status.
  renderView(<MonitoringDashboard />, { before: [hub(SignalRConnectionStatus.connected), action] });
  const button = screen.queryByText<HTMLButtonElement>('Dial out');
  // A missing button is a valid result here, hence a query that gives null instead of throwing.
  // Otherwise disabled becomes an index: false is 0, "enabled", and true is 1, "disabled".
  expect(button ? ['enabled', 'disabled'][Number(button.disabled)] : 'hidden').toBe(expected);
});

test('counts the suspended e-mails every five minutes, while e-mail is on and the connection stands', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { dispatch, countOf } = renderView(<MonitoringDashboard />);
  // Returns the total since the start, not the increase over the given time.
  const requestsAfter = (milliseconds: number) => {
    vi.advanceTimersByTime(milliseconds);
    return countOf(emailActions.suspendedEmailsCounterRequested);
  };
  expect(requestsAfter(300_000)).toBe(0);
  dispatch(appConfigActions.appConfigSucceeded({ ...defaultAppConfig, emailEnabled: true }));
  // Two requests: one as soon as e-mail is switched on, one when the five minutes are up.
  expect(requestsAfter(300_000)).toBe(2);
  dispatch(connectionLost);
  // Three intervals pass without a connection and add nothing. Once the error is cleared, the next
  // request goes out without waiting for an interval.
  expect(requestsAfter(900_000)).toBe(2);
  dispatch(errorActions.resetError());
  expect(requestsAfter(0)).toBe(3);
});
