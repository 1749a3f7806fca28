/*
 * Lets a dashboard subscribe to metrics and hear when one of them has a new value. Each connection
 * keeps its own subscriptions with the value last seen, and every refresh measures them again and
 * compares. The event carries only the id, so the client has to fetch the value itself.
 */
import { parse } from 'valibot';
import {
  dashboardPaths,
  type MetricDto,
  type MetricUpdateEvent,
  MonitoringHub,
  metricsPayload,
} from '#shared/contact-center/dashboard';
import type { SocketRoute } from '../../http/sockets';
import type { State } from '../../state';
import { jsonHub } from './json-hub';
import { monitoringPath } from './supervisors';

/** Tells which of the subscribed metrics has changed, but not to what. */
export function metricsHub(state: State): SocketRoute {
  const { metrics } = state.contactCenter.monitoring;
  return jsonHub(state, monitoringPath + dashboardPaths.hub, 'monitoring-hub', (_session, tell) => {
    // Keyed by the client's metric id, so subscribing again with the same id replaces the metric
    // and its value.
    const subscribed = new Map<string, { metric: MetricDto; value: unknown }>();
    return {
      invoke(method, [payload]) {
        if (method !== MonitoringHub.Subscribe && method !== MonitoringHub.Unsubscribe) {
          throw new Error(`There is no method ${method}.`);
        }
        for (const metric of parse(metricsPayload, payload).metrics) {
          if (method === MonitoringHub.Unsubscribe) subscribed.delete(metric.id);
          else subscribed.set(metric.id, { metric, value: metrics.valueOf(metric) });
        }
      },
      refresh() {
        for (const [id, subscription] of subscribed) {
          const value = metrics.valueOf(subscription.metric);
          // Durations are compared as text in whole seconds: going from 61.2 to 61.9 seconds is no
          // change, as both read "00:01:01".
          if (value !== subscription.value) tell(MonitoringHub.Updated, { id } satisfies MetricUpdateEvent);
          subscription.value = value;
        }
      },
    };
  });
}
