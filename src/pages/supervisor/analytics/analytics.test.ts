import { fireEvent, screen } from '@testing-library/dom';
import ApexCharts from 'apexcharts';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { find, findAll, textsOf } from '#pages/plugins/contact-center-shared/testing/supervisor-stage';
import type { MetricsPayload } from '#shared/contact-center/dashboard';
import { DashboardStage, stored, widget } from './testing/dashboard-stage';

// It measures itself in a layout, which there is none here.
vi.mock('apexcharts', () => ({
  default: class {
    render() {}
    destroy() {}
  },
}));

let stage: DashboardStage;
beforeEach(() => {
  stage = new DashboardStage();
});
afterEach(() => void vi.useRealTimers());

const metrics = 'POST /v7/api/metrics';
const typesIn = (payload: unknown) => (payload as MetricsPayload).metrics.map(({ type }) => type);
const hubCalls = () => stage.hub.invocations.map(([method, payload]) => `${method} ${typesIn(payload)}`);

async function click(element: Element | undefined): Promise<void> {
  fireEvent.click(element as Element);
  await stage.pass();
}

async function deleteFirstWidget(): Promise<void> {
  await click(find('widget-options-button'));
  await click(find('widget-delete-button'));
}

async function rename(name: string): Promise<void> {
  await click(screen.getByText('Mine'));
  const field = screen.getByLabelText('Dashboard name');
  fireEvent.input(field, { target: { value: name } });
  fireEvent.keyDown(field, { key: 'Enter' });
  await stage.pass();
}

describe('loading', () => {
  it('subscribes and fetches each metric once, in bulk, as the session, and logs no credential', async () => {
    stage.answers['GET /v1/dashboards'] = [stored([widget('calls'), widget('calls', 1), widget('agents', 2)])];
    await stage.open();
    expect(textsOf('widget-title')).toEqual(['calls', 'calls', 'agents']);
    expect(findAll('widget-skeleton')).toEqual([]);
    expect(hubCalls()).toEqual(['SubscribeMetrics calls,agents']);
    expect(stage.bodiesOf(metrics).map(typesIn)).toEqual([['calls', 'agents']]);
    expect(new Set(stage.requests.map(({ authorization }) => authorization))).toEqual(
      new Set(['Bearer first-session']),
    );
    expect(stage.saves).toEqual([]);
    expect(JSON.stringify([stage.logged, stage.logger.debug.mock.calls])).not.toMatch(/first-session|the-access-token/);
  });

  it('makes one default dashboard for a user who has none, also when two loads overlap', async () => {
    stage.answers['GET /v1/dashboards'] = 500;
    await stage.open();
    await stage.leave();
    await stage.open();
    stage.answers['GET /v1/dashboards'] = [];
    await stage.pass(5000);
    expect(stage.bodiesOf('POST /v1/dashboards')).toEqual([
      {
        metadata: { title: 'Default dashboard' },
        payload: { schemaVersion: '1', data: expect.not.stringContaining('"id"') },
      },
    ]);
    expect(findAll('widget-title')).toHaveLength(8);
  });

  it.each([
    ['GET /v1/dashboards', 404, 4],
    ['GET /v1/dashboards', { nonsense: true }, 1],
    ['GET /v1/dashboards', [stored('{"widgets": [')], 1],
    ['GET /v1/datasources', 500, 4],
    ['GET /v1/widgets', 'nonsense', 1],
  ])('shows the error view when %s gives %j, and "Try again" mends it', async (route, answer, attempts) => {
    const sound = stage.answers[route];
    stage.answers[route] = answer;
    await stage.open();
    expect(findAll('dashboard-loading')).toHaveLength(attempts > 1 ? 1 : 0);
    await stage.pass(14_500);
    expect(find('dashboard-loading')).toBeUndefined();
    expect(textsOf('error-title')).toEqual(['The dashboard failed to load']);
    expect(stage.bodiesOf(route)).toHaveLength(attempts);

    stage.answers[route] = sound;
    find('try-again-button')?.focus();
    await click(find('try-again-button'));
    await stage.pass(3000);
    expect(textsOf('widget-title')).toEqual(['calls', 'agents']);
    expect(document.activeElement?.localName).toBe('app-dashboard');
    expect(stage.saves).toEqual([]);
  });

  it('shows the error view when the hub is down at first, and "Try again" connects', async () => {
    await stage.open(new Error('down'));
    expect(find('dashboard-name-loading')).toBeUndefined();
    await click(find('try-again-button'));
    stage.hub.answer();
    await stage.pass(3000);
    expect(textsOf('widget-title')).toEqual(['calls', 'agents']);
  });

  it('ends with the session, and shows the next user nothing of the former', async () => {
    await stage.open();
    const first = stage.hub;
    await stage.leave();
    stage.endSession();
    expect(first.state).toBe('Disconnected');

    stage.answers['GET /v1/dashboards'] = 500;
    stage.beginSession('second-session');
    await stage.open();
    expect(stage.hub.options.sessionId).toBe('second-session');
    expect(findAll('widget-title')).toEqual([]);
    expect(hubCalls()).toEqual([]);
  });
});

describe('live values', () => {
  it('fetches a burst of announcements twice: at once, and a second later', async () => {
    await stage.open();
    for (let count = 0; count < 5; count++) stage.announce('agents');
    await stage.pass(999);
    expect(stage.bodiesOf(metrics).slice(1).map(typesIn)).toEqual([['agents']]);
    await stage.pass(5000);
    expect(stage.bodiesOf(metrics).slice(1).map(typesIn)).toEqual([['agents'], ['agents']]);
  });

  const gaugeOfCalls = () => [stored([widget('calls', 0, { type: 'gauge' })])];
  const figure = () => screen.getByRole('img').ariaLabel?.replace('Current value is ', '');

  it('shows a figure that changes all the time though the service is slow, and in the end its last value', async () => {
    stage.answers['GET /v1/dashboards'] = gaugeOfCalls();
    await stage.open();
    stage.delays[metrics] = 2000;
    const seen = new Set<string | undefined>();
    for (let calls = 100; calls < 110; calls++) {
      stage.values.calls = calls;
      stage.announce('calls');
      await stage.pass(600);
      seen.add(figure());
    }
    expect([...seen]).toEqual(['7', '100', '103', '106']);
    await stage.pass(4000);
    expect(figure()).toBe('109');
  });

  it.each([
    ['hangs', () => Object.assign(stage.delays, { [metrics]: 60_000 }), 2000, 4000],
    ['has failed and waits', () => Object.assign(stage.answers, { [metrics]: 500 }), 20_000, 1],
  ])('asks again for a change while the last request %s', async (_state, disturb, before, after) => {
    stage.answers['GET /v1/dashboards'] = gaugeOfCalls();
    await stage.open();
    disturb();
    stage.announce('calls');
    await stage.pass(before);
    delete stage.delays[metrics];
    delete stage.answers[metrics];
    stage.values.calls = 8;
    stage.announce('calls');
    await stage.pass(after);
    expect(figure()).toBe('8');
  });

  it.each([
    ['a reconnect', () => [stage.hub.raise('reconnecting'), stage.hub.raise('reconnected')]],
    ['a new session id', () => [stage.beginSession('renewed'), stage.hub.answer()]],
  ])('subscribes and fetches again after %s', async (_name, interrupt) => {
    await stage.open();
    stage.hub.invocations.length = 0;
    interrupt();
    await stage.pass();
    expect(hubCalls()).toEqual(['SubscribeMetrics calls,agents']);
    expect(stage.bodiesOf(metrics).slice(1).map(typesIn)).toEqual([['calls', 'agents']]);
  });

  it('still fetches the first values when the dashboard is renamed meanwhile', async () => {
    const opening = stage.open();
    await vi.waitFor(() => screen.getByText('Mine'), { interval: 1 });
    await rename('Ours');
    await opening;
    expect(findAll('widget-skeleton')).toEqual([]);
  });

  it('lets go of a metric with its last widget, and of all on leaving, but stays connected', async () => {
    stage.answers['GET /v1/dashboards'] = [stored([widget('calls'), widget('calls', 1), widget('agents', 2)])];
    await stage.open();
    await deleteFirstWidget();
    expect(hubCalls().slice(1)).toEqual([]);
    await stage.leave();
    expect(hubCalls().slice(1)).toEqual(['UnsubscribeMetrics calls', 'UnsubscribeMetrics agents']);
    expect(stage.hub.state).toBe('Connected');
  });

  it('keeps the values when a request fails, says that they are old, and sends it again until it is answered', async () => {
    const isOutdated = () => find('monitoring-connection-error') !== undefined;
    await stage.open();
    expect(isOutdated()).toBe(false);
    stage.answers[metrics] = 500;
    stage.hub.raise('reconnecting');
    await stage.pass();
    expect(isOutdated()).toBe(true);
    stage.hub.raise('reconnected');
    await stage.pass(2999);
    expect(stage.bodiesOf(metrics).slice(1)).toHaveLength(2);
    expect(findAll('widget-error')).toEqual([]);
    expect(isOutdated()).toBe(true);
    delete stage.answers[metrics];
    await stage.pass(60_000);
    expect(stage.bodiesOf(metrics).slice(3).map(typesIn)).toEqual([['calls', 'agents']]);
    expect(isOutdated()).toBe(false);
  });

  it('shows the first value that comes after a failure', async () => {
    stage.answers[metrics] = 500;
    await stage.open();
    expect(findAll('widget-error')).toHaveLength(2);
    delete stage.answers[metrics];
    await stage.pass(1000);
    expect([...findAll('widget-error'), ...findAll('widget-skeleton')]).toEqual([]);
  });

  it('asks again for a metric that two widgets show', async () => {
    stage.answers['GET /v1/dashboards'] = [stored([widget('calls'), widget('calls', 1)])];
    stage.values.calls = undefined;
    await stage.open();
    expect(findAll('widget-error')).toHaveLength(2);
    stage.values.calls = 5;
    await click(find('try-again-button'));
    expect([...findAll('widget-error'), ...findAll('widget-skeleton')]).toEqual([]);
  });

  it('says what is wrong with each widget, and "Try again" asks anew', async () => {
    const widgets = [widget('calls'), widget('agents', 1, { version: 2 }), widget('gone', 2), widget('talk', 3)];
    stage.answers['GET /v1/dashboards'] = [stored(widgets)];
    stage.values.calls = undefined;
    await stage.open();
    const [failed, unsupported] = ['Widget failed to load', 'Widget is not supported'];
    expect(textsOf('error-description')).toEqual([failed, unsupported, failed, failed]);

    stage.values.calls = 0;
    await click(find('try-again-button'));
    expect(textsOf('error-description')).toEqual([unsupported, failed, failed]);
    expect(findAll('widget-skeleton')).toEqual([]);
  });
});

describe('changes', () => {
  const press = (key: string, shiftKey = false) =>
    fireEvent.keyDown(findAll('widget-dragndrop-button').at(-1) as Element, { key, shiftKey });

  it('saves a burst of moves once, with the fields that it does not know', async () => {
    stage.answers['GET /v1/dashboards'] = [stored([widget('calls', 0, { colour: 'teal' })])];
    await stage.open();
    press('ArrowRight');
    press('ArrowDown');
    await stage.pass(900);
    press('ArrowRight', true);
    await stage.pass(999);
    expect(stage.saves).toEqual([]);
    await stage.pass(1);
    expect(stage.saves).toMatchObject([[{ colour: 'teal', gridPos: { x: 1, y: 1, w: 2, h: 1 } }]]);
  });

  it('shows a metric without filters or periods, and adds nothing to a widget that is stored without them', async () => {
    const metrics = [
      { dataSource: { type: 'calls', version: 1 }, period: { period: 'Today' } },
      { dataSource: { type: 'agents', version: 1 }, filters: null, period: { period: 'Today' } },
    ];
    stage.answers['GET /v1/datasources'] = [
      { type: 'calls', dataType: 'Integer' },
      { type: 'agents', dataType: 'Float', version: null, name: null, periods: null, filters: null },
    ];
    stage.answers['GET /v1/dashboards'] = [stored(metrics.map((metric, x) => widget('calls', x, { metric })))];
    await stage.open();
    expect(textsOf('widget-entity')).toEqual(['All', 'All']);
    expect(findAll('widget-skeleton')).toEqual([]);
    press('ArrowRight');
    await stage.pass(1000);
    expect(stage.saves[0]?.map(({ metric }) => metric)).toEqual(metrics);
  });

  it.each([
    ['leaving', () => stage.leave()],
    ['a rename', () => rename('Ours').then(() => stage.pass(1000))],
  ])('keeps a change in its quiet second through %s', async (_name, interrupt) => {
    await stage.open();
    await deleteFirstWidget();
    await interrupt();
    expect(stage.saves).toMatchObject([[{ title: 'agents' }]]);
  });

  it('leaves the choice in the menu of a widget to the arrow keys', async () => {
    await stage.open();
    await click(find('widget-options-button'));
    expect(document.activeElement).toBe(find('widget-delete-button'));
    fireEvent.keyDown(document.activeElement as Element, { key: 'ArrowUp', keyCode: 38 });
    await stage.pass();
    expect(document.activeElement).toBe(find('widget-duplicate-button'));
  });

  it('leads the keyboard from a removed widget to its neighbour, and from the last one to the empty grid', async () => {
    await stage.open();
    await deleteFirstWidget();
    expect(document.activeElement?.ariaLabel).toBe('agents');
    await deleteFirstWidget();
    expect(document.activeElement?.className).toContain('grid-stack');
  });

  const save = 'PUT /v1/dashboards/a%2Fb/payload';

  it('repeats a save that fails until it succeeds, also on another screen', async () => {
    stage.answers[save] = 500;
    await stage.open();
    await deleteFirstWidget();
    await stage.leave();
    await stage.pass(20_000);
    stage.answers[save] = {};
    const { length } = stage.saves;
    await stage.pass(60_000);
    expect(stage.saves.slice(length)).toMatchObject([[{ title: 'agents' }]]);
  });

  it('repeats no save that has ended with the session', async () => {
    stage.answers[save] = 500;
    await stage.open();
    await deleteFirstWidget();
    await stage.leave();
    stage.endSession();
    stage.beginSession('second-session');
    await stage.pass(60_000);
    expect(stage.saves).toHaveLength(1);
  });

  it('keeps a change whose slow save has ended after the dashboards were loaded again', async () => {
    await stage.open();
    stage.delays[save] = 8000;
    await deleteFirstWidget();
    await stage.leave();
    await stage.open();
    await stage.pass(5000);
    await rename('Ours');
    expect(textsOf('widget-title')).toEqual(['agents']);
  });

  it('saves a change to the dashboard that was shown, though another one comes first by then', async () => {
    await stage.open();
    await stage.leave();
    stage.answers['GET /v1/dashboards'] = [stored([widget('talk')], 'other')];
    stage.delays['GET /v1/dashboards'] = 3500;
    await stage.open();
    await deleteFirstWidget();
    await stage.pass(5000);
    expect(textsOf('widget-title')).toEqual(['talk']);
    expect(stage.saves).toMatchObject([[{ title: 'agents' }]]);
    expect(JSON.stringify(stage.bodiesOf('PUT /v1/dashboards/other/payload'))).not.toContain('agents');
  });

  it('shows a new name also when the dashboards were loaded before it was saved', async () => {
    await stage.open();
    stage.delays['PATCH /v1/dashboards/a%2Fb'] = 1000;
    await rename('Ours');
    await stage.leave();
    await stage.open();
    expect(screen.getByText('Ours')).toBeTruthy();
  });

  it('saves at the next visit what was refused, and still shows', async () => {
    stage.answers[save] = 403;
    await stage.open();
    await deleteFirstWidget();
    await stage.pass(60_000);
    expect(stage.saves).toHaveLength(1);
    await stage.leave();
    stage.answers[save] = {};
    await stage.open();
    expect(textsOf('widget-title')).toEqual(['agents']);
    expect(stage.saves).toMatchObject([[{ title: 'agents' }], [{ title: 'agents' }]]);
  });

  it('asks again for a list that may be older than the last save', async () => {
    const list = 'GET /v1/dashboards';
    const former = stage.answers[list];
    const answers: Record<string, (answer: unknown) => void> = {};
    const hold = (route: string) => {
      stage.answers[route] = new Promise((resolve) => {
        answers[route] = resolve;
      });
    };
    await stage.open();
    hold(save);
    await deleteFirstWidget();
    await stage.leave();
    hold(list);
    await stage.open();
    answers[save]?.({});
    await stage.pass();
    stage.answers[list] = [stored([widget('agents', 1)])];
    answers[list]?.(former);
    await stage.pass(5000);
    expect(textsOf('widget-title')).toEqual(['agents']);
    expect(stage.saves).toHaveLength(1);
  });

  it('shows every widget in a narrow window, also at the next visit, and saves the wide layout from there', async () => {
    const wide = Array.from({ length: 8 }, (_, place) => widget('calls', place));
    stage.answers['GET /v1/dashboards'] = [stored(wide)];
    vi.stubGlobal('innerWidth', 1000);
    await stage.open();
    await stage.leave();
    await stage.open();
    const cells = [...document.querySelectorAll('.grid-stack-item')].map(
      (item) => `${item.getAttribute('gs-x')}/${item.getAttribute('gs-y')}`,
    );
    expect(new Set(cells.filter((cell) => /^[01]/.test(cell))).size).toBe(8);
    expect(stage.saves).toEqual([]);

    await deleteFirstWidget();
    await stage.pass(1000);
    expect(stage.saves).toEqual([expect.arrayContaining(wide.slice(1))]);
  });

  it('shows a share as a percentage, and a count as it is', async () => {
    const share = { dataSource: { type: 'agents', version: 1 }, filters: [], period: { period: 'Live' } };
    stage.answers['GET /v1/dashboards'] = [
      stored([widget('calls', 0, { type: 'gauge' }), widget('share', 1, { type: 'gauge', metric: share })]),
    ];
    await stage.open();
    expect(screen.getAllByRole('img').map(({ ariaLabel }) => ariaLabel)).toEqual([
      'Current value is 7',
      'Current value is 3%',
    ]);
  });

  it('draws no gauge that is left before its turn', async () => {
    stage.answers['GET /v1/dashboards'] = [stored([widget('calls', 0, { type: 'gauge' })])];
    await stage.open();
    await stage.pass(200);
    const drawn = vi.spyOn(ApexCharts.prototype, 'render');
    stage.values.calls = 8;
    stage.announce('calls');
    await stage.pass(100);
    expect(screen.getByRole('img').ariaLabel).toBe('Current value is 8');
    await stage.leave();
    await stage.pass(1000);
    expect(drawn).not.toHaveBeenCalled();
  });

  it('adds a widget by the dialog, and no 26th', async () => {
    stage.answers['GET /v1/dashboards'] = [stored(Array.from({ length: 24 }, (_, place) => widget('calls', place)))];
    await stage.open();
    for (let clicks = 0; clicks < 2; clicks++) fireEvent.click(find('add-widget-button') as Element);
    const metric = await vi.waitFor(() => find('datasource-dropdown') ?? Promise.reject(), 15_000);
    expect(screen.getAllByRole('dialog')).toHaveLength(1);
    const choose = async (selectedIndex: number) => {
      await stage.pass();
      fireEvent.change(metric, { target: { selectedIndex } });
      await stage.pass();
    };
    await choose(1);
    expect(find('create-button')).toHaveProperty('disabled', true);
    await choose(3);
    await click(find('create-button'));
    expect(find('add-widget-button')?.ariaDisabled).toBe('true');

    await stage.pass(1000);
    expect(stage.saves[0]?.at(-1)).toMatchObject({
      title: 'talk',
      type: 'duration',
      gridPos: { x: 0, y: 6, w: 1, h: 1 },
      metric: { dataSource: { type: 'talk', version: 1 }, filters: [], period: { period: 'Live' } },
    });
  });

  it.each([
    ['', 'Dashboard name cannot be empty'],
    ['   ', 'Dashboard name cannot contain only spaces'],
    ['Q4#', 'Name must be alphanumeric and basic symbols (-, _, .)'],
    [`${'a'.repeat(50)}!`, 'Dashboard name must not exceed 50 characters'],
  ])('refuses the name "%s"', async (name, message) => {
    await stage.open();
    await rename(name);
    expect(screen.getByRole('alert').textContent?.trim()).toBe(message);
    expect(stage.bodiesOf('PATCH /v1/dashboards/a%2Fb')).toEqual([]);
  });

  it('keeps the old name and says so when a rename fails, without a second attempt', async () => {
    stage.answers['PATCH /v1/dashboards/a%2Fb'] = 500;
    await stage.open();
    await rename('Ours');
    await stage.pass(20_000);
    expect(stage.bodiesOf('PATCH /v1/dashboards/a%2Fb')).toEqual([[{ op: 'replace', path: 'title', value: 'Ours' }]]);
    expect(document.activeElement?.textContent?.trim()).toBe('Mine');
    expect(stage.toasts).toEqual(['Dashboard name not updated, please try again']);
  });
});
