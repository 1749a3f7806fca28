/*
 * Drives the whole queue area through its real module, with a fake hub and a mocked assist loader.
 * A test usually calls `open`, which loads three queues, then moves with `go` and `click`, feeds
 * streams with `push`, and checks the rendered page or what the hub was asked for. Those helpers
 * let time pass after each step, so the assertions see settled output. `stage` and `loader` are
 * shared by the helpers and made ready before each test.
 */
import { Component, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { fireEvent, screen } from '@testing-library/dom';
import { defer, type Observable, of, Subject, throwError } from 'rxjs';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { SupervisorAssistLoaderService } from '#pages/plugins/contact-center-shared/assist/supervisor-assist-loader-service';
import { AdditionalQueueDataService } from '#pages/plugins/contact-center-shared/queues/additional-queue-data-service';
import { SidePanelLayoutComponent } from '#pages/plugins/contact-center-shared/side-panel/side-panel-layout';
import { find, findAll, SupervisorStage, textsOf } from '#pages/plugins/contact-center-shared/testing/supervisor-stage';
import type { MonitoredQueue } from '#shared/contact-center/queue-monitoring';
import { QueuesModule } from './queues-module';
import { PercentFormatPipe } from './statistics/pipes';

/**
 * Start times are relative to the current clock, so ago(65) is rendered as a duration of 1:05.
 */
const ago = (seconds: number) => Date.now() - seconds * 1000;
/**
 * `changes` is spread last and can replace any default, such as the type 'Voice'.
 */
const queue = (id: number, name: string, changes: Partial<MonitoredQueue> = {}): MonitoredQueue => ({
  ...{ id, name, type: 'Voice', waiting: 0, exceeding: 0, callbacks: 0 },
  ...{ agentsLogged: 2, agentsAvailable: 0, joinLeaveState: false, ...changes },
});
/**
 * The id doubles as the name, which lets a test find the agent by the text it passed in.
 */
const agent = (sessionId: string, queueIds: number[]) => {
  return { sessionId, name: sessionId, title: '', team: 'Care', status: 'Available', statusStartTime: 1, queueIds };
};

/**
 * Shared by all tests, and so in need of the reset below.
 */
const loader = { create: vi.fn(), send: vi.fn(), showContent: vi.fn(), hideContent: vi.fn(), detachContent: vi.fn() };
let stage: SupervisorStage;

beforeEach(() => {
  // Without this, calls and return values of one test would count in the next.
  vi.resetAllMocks();
  stage = new SupervisorStage([
    provideRouter([{ path: 'queues', component: SidePanelLayoutComponent, loadChildren: () => QueuesModule }]),
    { provide: SupervisorAssistLoaderService, useValue: loader },
  ]);
});
// A clock faked during the test must not stay in force after it.
afterEach(() => void vi.useRealTimers());

/**
 * Time passes first, so that subscriptions caused by the previous step reach the hub before the
 * item is sent. A stream nobody follows swallows the item without complaint, so a misspelled name
 * shows up as a missing result rather than an error here. An Error fails the stream instead of
 * emitting.
 */
async function push(stream: string, item: unknown): Promise<void> {
  await stage.pass();
  if (item instanceof Error) stage.hub.streams.get(stream)?.error(item);
  else stage.hub.streams.get(stream)?.next(item);
  await stage.pass();
  await stage.pass();
}

/**
 * With `isWhole` the list replaces the queues; without it the given ones are merged into those
 * already there.
 */
const pushQueues = (queues: MonitoredQueue[], isWhole = true) =>
  push('Queues', { isWhole, queues, removedIds: [], serviceLevel: 85.5 });

/**
 * Returns the URL that was reached, which differs from the one asked for when a guard or a route
 * redirects.
 */
async function go(url: string): Promise<string> {
  const router = TestBed.inject(Router);
  await router.navigateByUrl(url);
  await stage.pass();
  return router.url;
}

/**
 * The hub has to accept the connection before anything can be pushed. By name the rows are
 * Billing, Sales, Web, and the tests rely on that order when they pick rows by position. Web is of
 * a type without tabs, so it has no page.
 */
async function open(permissions = ['queueInteractions', 'agentsInHierarchy']): Promise<void> {
  await RouterTestingHarness.create('/queues');
  stage.hub.answer();
  await push('Supervisor', { permissions, assistUrl: 'https://assist.test/' });
  await pushQueues([
    queue(1, 'Sales', { waiting: 3, callbacks: 2, minStartTime: ago(65) }),
    queue(2, 'Billing', { waiting: 1, exceeding: 1, minStartTime: ago(400) }),
    queue(3, 'Web', { type: 'Chat' }),
  ]);
}

/**
 * Accepts a missing element for the sake of short calls; the event dispatch then fails the test.
 */
async function click(element: Element | null | undefined): Promise<void> {
  fireEvent.click(element as Element);
  await stage.pass();
}

describe('the statistics', () => {
  it('sum the queues up, for the eye and for a screen reader', async () => {
    await open();
    // Waiting adds callbacks to the calls, 3 + 1 + 2 = 6, while the maximum counts the 3 waiting
    // calls of Sales alone. 400 seconds are 6 minutes 40.
    expect([...document.querySelectorAll('.tile')].map(({ ariaLabel }) => ariaLabel)).toEqual([
      'Customers waiting 6',
      'Max customers Sales 3',
      'Longest wait time Billing 6 minutes 40 seconds exceeded',
      'Global service level 85.50%',
    ]);
    // Rows in order of name; Web has no start time and therefore no duration.
    expect(textsOf('wait-time')).toEqual(['6:40', '1:05', '']);
    expect(findAll('customers-waiting').map(({ ariaLabel }) => ariaLabel)).toEqual([
      'Waiting: 1',
      'Waiting: 3',
      'No customers waiting',
    ]);
    // Two decimals, left out when rounding gives a whole number: 99.999 becomes 100%.
    expect([87, 87.456, 99.999, 0].map(new PercentFormatPipe().transform)).toEqual(['87%', '87.46%', '100%', '0%']);
  });

  it('keep the latest sort: as queues change, for a table made anew, and in the storage', async () => {
    // No column has this name, yet every object inherits such a member, so a plain lookup would
    // accept it. The sort falls back to the name, ascending.
    stage.storage.set('contactCenterQueuesSort', { active: 'toString', direction: 'desc' });
    await open();
    expect([...stage.storage.values()]).toEqual([{ active: 'name', direction: 'asc' }]);
    // The first click sorts by this column, the second reverses it to descending.
    await click(find('waiting-column-header'));
    await click(find('waiting-column-header'));
    const [sales] = findAll('queue');
    // A partial update: Web rises to 9 and moves to the top, and the other two stay.
    await pushQueues([queue(3, 'Web', { waiting: 9 })], false);
    expect(textsOf('queue-name')).toEqual(['Web', 'Sales', 'Billing']);
    // The same element, not just the same text: rows are moved rather than made again, which keeps
    // focus and state.
    expect(findAll('queue')[1]).toBe(sales);

    // An empty whole list takes the table away, so the next push has to build a new one with the
    // kept sort.
    await pushQueues([]);
    expect(textsOf('no-queues')).toEqual(['No queues yet']);
    await pushQueues([queue(1, 'Sales')]);
    expect(find('waiting-column-header')?.ariaSort).toBe('descending');
    expect([...stage.storage.values()]).toEqual([{ active: 'waiting', direction: 'desc' }]);
  });

  it('show all agents beside them, or those of the selected queue, or none without the feature', async () => {
    await open();
    await push('Agents', [agent('Ada', [1]), agent('Bo', [2])]);
    expect(findAll('agent')).toHaveLength(2);
    // The first row by name is Billing, queue 2, so of the two agents Bo alone remains.
    fireEvent.keyDown(find('queue') as Element, { key: 'Enter' });
    await push('Agents', [agent('Ada', [1]), agent('Bo', [2])]);
    expect(textsOf('agent')).toEqual([expect.stringContaining('Bo')]);
    // With no features left the side panel itself goes, not merely its agents.
    stage.features$.next([]);
    await stage.pass();
    expect(find('side-panel')).toBeUndefined();
  });

  it('take the columns that the embedding application adds', async () => {
    @Component({ template: 'for {{ queueId() }}' })
    class Extra {
      readonly queueId = input<number>();
    }
    const column = {
      component: Extra,
      width: '80px',
      leftBorder: true,
      autoTestSelector: 'x',
      headerTranslationKey: 'PLUGINS.CANCEL',
    };
    // Registered before the screen is opened, so that the table has the column from its first
    // rendering.
    TestBed.inject(AdditionalQueueDataService).additionalColumns.push(column);
    await open();
    // The component receives each row's id as input: Billing 2, Sales 1, Web 3.
    expect(textsOf('agents-x')).toEqual(['for 2', 'for 1', 'for 3']);
  });

  it.each([
    ['the connection is cut', () => stage.hub.raise('close', new Error('cut'))],
    ['the hub sends nonsense', () => push('Queues', { queues: 'none' })],
  ])('say so over the last figures when %s, and recover', async (_name, fail) => {
    await open();
    await fail();
    await stage.pass();
    expect(find('monitoring-connection-error')).toBeDefined();
    // The last known queues stay on screen beside the alert.
    expect(findAll('queue')).toHaveLength(3);
    // Leaving and returning while the connection is down must not lose the figures either.
    await go('/');
    await go('/queues');
    expect(findAll('queue')).toHaveLength(3);
    // The renewed connection is attempted after a pause, and the hub can answer it only then.
    await stage.pass(1000);
    stage.hub.answer();
    // A whole list with a single queue proves that new data has replaced the old.
    await pushQueues([queue(1, 'Sales')]);
    expect(find('monitoring-connection-error')).toBeUndefined();
    expect(findAll('queue')).toHaveLength(1);
  });
});

describe('what the service leaves out, or sends as null', () => {
  // 'name type' becomes an object with both members null.
  const nothing = (members: string) => Object.fromEntries(members.split(' ').map((member) => [member, null]));

  it('counts as none in the statistics, and the other queues and agents stay', async () => {
    await open();
    const empty = nothing(
      'name type waiting exceeding minStartTime callbacks agentsLogged agentsAvailable joinLeaveState',
    );
    // Two forms of absence: queue 4 has its members as null, queue 5 lacks them altogether.
    const queues = [{ id: 4, ...empty }, { id: 5 }];
    // A null `isWhole` counts as a partial update, so the three queues from `open` remain and five
    // are listed.
    await push('Queues', { ...nothing('isWhole removedIds serviceLevel'), queues });
    await push('Agents', [
      agent('Ada', [1]),
      { sessionId: 'b' },
      { sessionId: 'c', ...nothing('name title team status activity statusStartTime queueIds') },
    ]);
    // Queues without a name sort before the named ones, which puts the two unknown types first.
    expect(textsOf('queue-type')).toEqual(['Unknown', 'Unknown', 'Voice', 'Voice', 'Chat']);
    expect(textsOf('agents-col-value')).toEqual(['-', '-', '2', '2', '2']);
    // Missing counts add nothing: 3 of Sales and 1 of Billing make 4.
    expect(textsOf('total-waiting')).toEqual([expect.stringContaining('4')]);
    expect(screen.getByLabelText('Global service level –')).toBeDefined();
    expect(textsOf('agent')).toEqual(['Not available', 'Not available', expect.stringContaining('Ada')]);
    expect(find('monitoring-connection-error')).toBeUndefined();
  });

  it('stays empty in the lists of calls', async () => {
    await open();
    await go('/queues/1');
    const waiting = nothing('callingNumber callerName interactionThresholdMs dueDate priority');
    // With the id and start time alone, the row consists of its duration.
    const interactions = [{ interactionId: 'a', callStartTime: ago(65), ...waiting }];
    await push('WaitingInteractions 1 40', { interactions, total: null });
    expect(textsOf('interaction')).toEqual(['1:05']);

    await click(find('active'));
    await push('Agents', [agent('Ada', [1])]);
    const active = nothing('callingNumber callingName interactionThresholdMs holdStartTime holdThresholdMs');
    const call = { interactionId: 'a', sessionId: 'Ada', interactionStartTime: ago(65), ...active };
    // A call whose `sessionId` is null matches no agent and is not listed, which leaves one row.
    await push('ActiveInteractions 1', [call, { interactionId: 'b', sessionId: null }]);
    expect(textsOf('interaction')).toEqual(['AAda 1:05']);
  });
});

describe("a queue's page", () => {
  const statistics = '/queues/statistics';

  // The cases are, in order: a permitted queue, no permission, a type without tabs, an unknown id,
  // and an id that is no number, whose query is dropped by the redirect.
  it.each([
    ['/queues/1', ['queueInteractions'], '/queues/1'],
    ['/queues/1', [], statistics],
    ['/queues/3', ['queueInteractions'], statistics],
    ['/queues/99', ['queueInteractions'], statistics],
    ['/queues/x?y', ['queueInteractions'], statistics],
  ])('%s with the permissions %j leads to %s', async (url, permissions, end) => {
    await open(permissions);
    // Links for the two voice queues if permitted, and none for Web; without the permission there
    // are 0.
    expect(screen.queryAllByRole('link')).toHaveLength(permissions.length * 2);
    expect(await go(url)).toBe(end);
  });

  it('opens from outside the module once the queues are loaded, and gives way when they are late', async () => {
    await RouterTestingHarness.create('/');
    // Not awaited yet, since the guard is still waiting; time has to pass before the navigation
    // can end.
    const late = go('/queues/1');
    // As long as the guard's limit, with the hub silent throughout, so the redirect must come from
    // the timeout.
    await stage.pass(2000);
    expect(await late).toBe(statistics);

    await go('/');
    const opened = go('/queues/1');
    await stage.pass();
    // This time the queues and the permission arrive within the limit, and the same navigation
    // succeeds.
    stage.hub.answer();
    await pushQueues([queue(1, 'Sales')]);
    await push('Supervisor', { permissions: ['queueInteractions'], assistUrl: 'https://assist.test/' });
    expect(await opened).toBe('/queues/1');
    stage.hub.answer();
    await pushQueues([queue(1, 'Sales')]);
    expect(find('waiting')).toBeDefined();
  });

  it('leaves the keyboard at its queue when it is left', async () => {
    await open();
    // A mouse's click has led away before the row hears of it.
    await go('/queues/1');
    await go('/queues');
    // Sales, queue 1, is the second row by name. The focus returns there although the page was
    // opened by URL and not from its row.
    expect(document.activeElement).toBe(findAll('queue')[1]);
  });

  it('follows only what it shows, and nothing once the module is left', async () => {
    await open();
    await go('/queues/1');
    // Sales has 3 waiting calls.
    expect(textsOf('counter')).toEqual(['3']);
    await click(find('callbacks'));
    expect(screen.getByText('Voice Callbacks (1)')).toBeDefined();
    // Having changed from the waiting tab to the callbacks, the page no longer follows the waiting
    // calls. Sorted, because the order of subscribing is of no interest.
    expect(stage.hub.followed.sort()).toEqual(['ActiveInteractions 1', 'Queues', 'Supervisor']);
    await go('/');
    // With the last subscriber gone, the connection is closed too.
    expect(stage.hub.state).toBe('Disconnected');
  });

  it('asks once for the next page of waiting calls, and keeps its rows until it comes', async () => {
    await open();
    await go('/queues/1');
    expect(find('voice-waiting-interactions-skeleton')).toBeDefined();
    // The stream's name carries the queue and the number of rows asked for. A total of 41 exceeds
    // these 40, so there is another page to scroll to. The call has waited 65 seconds against a
    // threshold of 60, hence 'exceeded' below.
    await push('WaitingInteractions 1 40', {
      interactions: [{ interactionId: 'a', callStartTime: ago(65), interactionThresholdMs: 60_000 }],
      total: 41,
    });
    expect(screen.getByLabelText('1 minute 5 seconds wait time exceeded')).toBeDefined();
    // Repeated scrolling near the end must not ask for 80, then 120, then 160 rows while the first
    // request is open.
    for (let count = 0; count < 3; count++) {
      fireEvent.scroll(document.querySelector('cca-scroll-container') as Element);
      await stage.pass(200);
    }
    await stage.pass(100);
    // The larger request replaces the smaller one: one stream is followed, not two.
    expect(stage.hub.followed.filter((call) => call.startsWith('Waiting'))).toEqual(['WaitingInteractions 1 80']);
    expect(find('voice-waiting-interactions-loading-skeleton')).toBeDefined();

    // When the larger request fails, the user is told and the row already loaded stays.
    await push('WaitingInteractions 1 80', new Error('refused'));
    expect(stage.toasts).toEqual(['Something went wrong']);
    expect(findAll('interaction')).toHaveLength(1);
    await stage.pass(1000);
    // After the pause the list follows the 40 rows again, and an empty answer now shows the empty
    // state.
    await push('WaitingInteractions 1 40', { interactions: [], total: 0 });
    expect(find('voice-waiting-interactions-empty')).toBeDefined();
  });

  it('tells of being offline while it has no rows', async () => {
    await open();
    await go('/queues/1');
    // No waiting calls have been pushed, so the message has the place of the rows.
    stage.isOnline$.next(false);
    await stage.pass();
    expect(screen.getByRole('alert').textContent).toContain('No internet connection');
  });
});

describe('active calls', () => {
  async function openActive(): Promise<HTMLElement[]> {
    await open();
    await go('/queues/1');
    await click(find('active'));
    await push('Agents', [agent('Ada', [1])]);
    // 'early' has run 70 seconds against 60 and is exceeded, while a threshold of 0 sets no limit
    // for 'late'. 'stray' belongs to no known agent and is left out, so two rows come back,
    // 'early' first although it was sent last.
    await push('ActiveInteractions 1', [
      { interactionId: 'late', sessionId: 'Ada', interactionStartTime: ago(5), interactionThresholdMs: 0 },
      { interactionId: 'stray', sessionId: 'nobody' },
      { interactionId: 'early', sessionId: 'Ada', interactionStartTime: ago(70), interactionThresholdMs: 60_000 },
    ]);
    return findAll('interaction');
  }
  // Leaves out the first argument, the content's id, which is random for each component.
  const sent = () => loader.send.mock.calls.map(([, ...message]) => message);

  it('are listed earliest first, and their transcript opens without selecting them', async () => {
    const rows = await openActive();
    expect(rows.map((row) => row.querySelector('.exceeded') !== null)).toEqual([true, false]);
    // The button sits inside the row, so its click must not count as a selection, which would
    // create the assist content.
    await click(find('show-transcript-button'));
    expect(stage.transcripts.open).toHaveBeenCalledWith('early');
    expect(loader.create).not.toHaveBeenCalled();
  });

  it('pass the focus to a neighbour when their row goes, and the last one to the list', async () => {
    const [early] = await openActive();
    early?.focus();
    const call = (interactionId: string) => ({ interactionId, sessionId: 'Ada', interactionStartTime: ago(5) });
    // The focused row disappears with this list, and 'late' is the neighbour that remains.
    await push('ActiveInteractions 1', [call('late')]);
    expect(document.activeElement).toHaveProperty('dataset.interactionId', 'late');
    await push('ActiveInteractions 1', []);
    // With no row left the focus goes to the list's own element, so the keyboard does not start
    // again at the top of the document.
    expect(document.activeElement?.localName).toBe('app-queue-interactions-voice-active');
  });

  it('create the assist content once, which gets its token also when another call is selected meanwhile', async () => {
    const answers = new Subject();
    loader.create.mockReturnValue(answers);
    const [early, late] = await openActive();
    // The creation has not been answered yet. The second click on 'late' repeats the selection and
    // must send nothing.
    for (const row of [early, late, late]) await click(row);
    answers.next({ created: true });
    await push('DelegationToken', 'secret');
    expect(loader.create.mock.calls).toEqual([[expect.any(String), 'early']]);
    // The change of call is sent at once and the token once the content exists, though the
    // selection has moved on by then.
    expect(sent()).toEqual([
      ['callIdUpdated', 'late'],
      ['supervisorParams', { token: 'secret' }],
    ]);

    for (let count = 0; count < 2; count++) await click(screen.getByRole('button', { name: 'Side panel' }));
    // Shown on creation, hidden by the first click and shown again by the second: two and one.
    expect([loader.showContent.mock.calls.length, loader.hideContent.mock.calls.length]).toEqual([2, 1]);
    // Leaving the page destroys the component, which has to detach its content exactly once.
    await go('/queues');
    expect(loader.detachContent).toHaveBeenCalledOnce();
  });

  it.each([
    ['is refused', () => of({ created: false }), 1],
    ['keeps failing', () => throwError(() => new Error('down')), 4],
  ])('say so when the creation %s', async (_name, answer, attempts) => {
    const load = vi.fn<() => Observable<unknown>>(answer);
    // `create` is called once, and each retry subscribes to its observable again. `defer` runs
    // `load` per subscription, which makes the attempts countable.
    loader.create.mockReturnValue(defer(load));
    await click((await openActive())[0]);
    expect(load).toHaveBeenCalledOnce();
    // Far beyond the three pauses of 2 seconds, so any further attempt would have been made by
    // now. A refusal stays at one, an error ends at 1 + 3 = 4.
    await stage.pass(60_000);
    expect(load).toHaveBeenCalledTimes(attempts);
    expect(screen.getByRole('alert').textContent).toBe('Something went wrong - try to reload');
  });
});
