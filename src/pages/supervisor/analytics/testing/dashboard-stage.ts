/*
 * Test harness that runs the real analytics module against a fake XMLHttpRequest and the hub of
 * SupervisorStage. Angular's HttpClient obtains its requests from the XhrFactory given here, so
 * each one is recorded in `requests` and answered from `answers` or `values`. Tests change those
 * records before a call, open the screen, and then read `saves`, `bodiesOf` or `logged`. Time
 * moves through `pass`, which `open` and `leave` use to let pending work finish.
 */
import { XhrFactory } from '@angular/common';
import { importProvidersFrom } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { vi } from 'vitest';
import { SupervisorStage } from '#pages/plugins/contact-center-shared/testing/supervisor-stage';
import type { DashboardWidget, MetricsPayload } from '#shared/contact-center/dashboard';
import { AnalyticsHomeComponent, AnalyticsModule } from '../analytics-module';

/**
 * Lays widgets out in rows of four: x = 5 gives column 1 (5 % 4) and row 1 (5 >> 2), with the id
 * 'calls-5' for the source 'calls'. `changes` comes last and can replace any member.
 */
export const widget = (source: string, x = 0, changes: object = {}): DashboardWidget => ({
  id: `${source}-${x}`,
  title: source,
  version: 1,
  type: 'numeric',
  gridPos: { x: x % 4, y: x >> 2, w: 1, h: 1 },
  metric: { dataSource: { type: source, version: 1 }, filters: [], period: { period: 'Today' } },
  ...changes,
});

/**
 * A string is taken over as the raw payload, which allows layouts that are not valid JSON. The
 * slash in the default id checks that ids are encoded in URLs.
 */
export const stored = (widgets: DashboardWidget[] | string, id = 'a/b') => ({
  id,
  metadata: { title: 'Mine' },
  payload: { schemaVersion: '1', data: typeof widgets === 'string' ? widgets : JSON.stringify({ widgets }) },
});

const dataSource = (type: string, dataType: string) => {
  return { type, dataType, name: type, version: 1, periods: [{ type: 'Live' }], filters: [{ entityName: 'Queue' }] };
};

/** The dashboard's screen over services that answer at once, or with a promise. An answer that is a number is a status. */
export class DashboardStage extends SupervisorStage {
  /**
   * Current metric values by data source type. They are looked up at each metrics request, so a
   * changed value shows up with the next one.
   */
  readonly values: Record<string, unknown> = { calls: 7, agents: 3, talk: '00:01:00' };
  readonly requests: { route: string; body: unknown; authorization?: string }[] = [];
  /**
   * Keyed by method and decoded-free path, exactly as `request` builds the route. An entry here
   * takes precedence over the defaults of `answerTo`.
   */
  readonly answers: Record<string, unknown> = {
    'GET /v1/dashboards': [stored([widget('calls'), widget('agents', 1)])],
    'POST /v1/dashboards': { id: 'made' },
    'GET /v1/datasources': [
      dataSource('calls', 'Integer'),
      dataSource('agents', 'Float'),
      dataSource('talk', 'TimeStamp'),
    ],
    'GET /v1/widgets': ['gauge', 'numeric', 'duration'].map((type) => ({ type, version: 1 })),
  };
  /** How many milliseconds a route takes for what it knows when it is asked. */
  readonly delays: Record<string, number> = {};
  /** All that went to the console. */
  readonly logged: unknown[];
  private screen?: { destroy(): void };

  constructor() {
    // A local array first, because the console is replaced before `super` runs and `this` cannot
    // be used until then.
    const logged: unknown[] = [];
    for (const level of ['info', 'log', 'warn', 'error'] as const) {
      vi.spyOn(console, level).mockImplementation((...data) => logged.push(data));
    }
    super([
      provideRouter([]),
      importProvidersFrom(AnalyticsModule),
      { provide: XhrFactory, useValue: { build: () => this.request() } },
    ]);
    this.logged = logged;
    vi.stubGlobal('innerWidth', 1400);
    // DOM emulations such as jsdom lack this method, and a call to it would throw.
    Element.prototype.scrollIntoView = () => {};
  }

  /** Opens the screen, lets a new hub connect, and waits for the first values. */
  async open(hubError?: Error): Promise<void> {
    this.screen = TestBed.createComponent(AnalyticsHomeComponent);
    await this.pass();
    // A hub that is connected from an earlier opening has no pending connection to answer.
    if (this.hub.state === 'Connecting') this.hub.answer(hubError);
    await this.pass(3000);
  }

  async leave(): Promise<void> {
    this.screen?.destroy();
    await this.pass();
  }

  bodiesOf(route: string): unknown[] {
    return this.requests.filter((request) => request.route === route).map(({ body }) => body);
  }

  /** The layouts that were saved, each as its widgets. */
  get saves(): DashboardWidget[][] {
    // The path holds the default id 'a/b' in encoded form, so layouts saved under another id are
    // not found here.
    const payloads = this.bodiesOf('PUT /v1/dashboards/a%2Fb/payload') as { data: string }[];
    return payloads.map(({ data }) => JSON.parse(data).widgets);
  }

  /**
   * Raises an update for the latest subscription of this type. Earlier ones may have been
   * replaced, hence `findLast`; a type that was never subscribed gives an undefined id.
   */
  announce(type: string): void {
    const subscribed = this.hub.invocations.flatMap(([, payload]) => (payload as MetricsPayload).metrics);
    this.hub.raise('OnMetricsUpdated', { id: subscribed.findLast((metric) => metric.type === type)?.id });
  }

  private answerTo(route: string, body: unknown): unknown {
    // Tested with `in`, so that an entry counts even when its value is falsy.
    if (route in this.answers) return this.answers[route];
    if (!route.endsWith('/metrics')) return {};
    // Answers in the order asked, under the ids the client chose: a metric 'm1' of type 'calls'
    // gets the value 7. A type without an entry in `values` loses its value when the answer is
    // serialized.
    return { metrics: (body as MetricsPayload).metrics.map(({ id, type }) => ({ id, value: this.values[type] })) };
  }

  private request() {
    // Has just the members that the HTTP client needs, and an EventTarget's listeners for the load
    // event.
    const request = Object.assign(new EventTarget(), {
      route: '',
      headers: new Map<string, string>(),
      open(method: string, url: string) {
        // Host and query are dropped, while percent-encoding is kept.
        request.route = `${method} ${new URL(url).pathname}`;
      },
      setRequestHeader: (name: string, value: string) => void request.headers.set(name, value),
      getAllResponseHeaders: () => '',
      abort() {},
      send: (text: string | null) => {
        const body = JSON.parse(text ?? 'null');
        this.requests.push({ route: request.route, body, authorization: request.headers.get('Authorization') });
        const delay = this.delays[request.route];
        // Without a delay this is undefined, which `Promise.all` passes straight through. The
        // answer is chosen at sending time, so replacing an entry during the pause does not affect
        // this request.
        const pause = delay && new Promise((resolve) => setTimeout(resolve, delay));
        void Promise.all([this.answerTo(request.route, body), pause]).then(([answer]) => {
          // An answer of 503 gives status 503 with the body '503'; an object gives 200 with its
          // JSON.
          const status = typeof answer === 'number' ? answer : 200;
          Object.assign(request, { status, response: JSON.stringify(answer) });
          request.dispatchEvent(new Event('load'));
        });
      },
    });
    return request;
  }
}
