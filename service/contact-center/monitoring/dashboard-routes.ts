/*
 * Serves a supervisor's dashboards, the catalogues they are built from and the current values of
 * metrics over HTTP. Each request passes the outage hook of its area, then has its bearer turned
 * into the id of a supervisor's person, and that id is the owner under which dashboards are read
 * and written. Bodies go through a schema before anything is stored or measured. A change builds a
 * new list from the owner's old one and hands the whole list to the store.
 */
import { randomUUID } from 'node:crypto';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { type GenericSchema, safeParse, summarize } from 'valibot';
import {
  dashboardPatch,
  dashboardPaths,
  type MetricsResponse,
  metricsPayload,
  newDashboard,
  storedPayload,
  type WidgetDefinition,
  WidgetType,
} from '#shared/contact-center/dashboard';
import { bearerOf } from '../../http/bearer';
import { Refusal } from '../../http/refusal';
import type { Area } from '../../outages';
import type { State } from '../../state';
import { dataSourceCatalogue } from './data-sources';
import { monitoringPath } from './supervisors';

const widgetCatalogue: WidgetDefinition[] = Object.values(WidgetType).map((type) => ({ type, version: 1 }));

/**
 * Hands on what the schema gives out, not the raw body, so handlers work with parsed values. A
 * body that doesn't fit ends the request with a 400 that sums up the issues.
 */
function bodyOf<Body>({ body }: FastifyRequest, schema: GenericSchema<unknown, Body>): Body {
  const result = safeParse(schema, body);
  if (!result.success) throw new Refusal(400, summarize(result.issues));
  return result.output;
}

/** The dashboard configuration service and the monitoring service. */
export function addDashboardRoutes(app: FastifyInstance, { contactCenter, outages }: State): void {
  const { supervisors, dashboards, metrics } = contactCenter.monitoring;

  function route(
    method: 'GET' | 'POST' | 'PUT' | 'PATCH',
    path: string,
    area: Area,
    answer: (owner: string, request: FastifyRequest) => object,
  ): void {
    app.route({
      method,
      url: monitoringPath + path,
      onRequest: outages.hookFor(area),
      // The authorization throws before the answer is worked out, so no handler runs without a
      // supervisor. The owner is the person rather than the session.
      handler: (request) =>
        answer(supervisors.authorize(bearerOf(request.headers.authorization)).agent.person.id, request),
    });
  }

  // Looks among the owner's dashboards only, so another person's id gives the same 404 as an
  // unknown one. The merge is shallow: a given field replaces the old one whole.
  function change(owner: string, { params }: FastifyRequest, fields: object): object {
    const { id } = params as { id: string };
    const own = dashboards.of(owner);
    if (!own.some((dashboard) => dashboard.id === id)) throw new Refusal(404, 'There is no such dashboard.');
    dashboards.replace(
      owner,
      own.map((dashboard) => (dashboard.id === id ? { ...dashboard, ...fields } : dashboard)),
    );
    return { id };
  }

  route('GET', dashboardPaths.dataSources, 'catalogues', () => dataSourceCatalogue);
  route('GET', dashboardPaths.widgets, 'catalogues', () => widgetCatalogue);
  route('GET', dashboardPaths.dashboards, 'dashboards', (owner) => dashboards.of(owner));
  route('POST', dashboardPaths.dashboards, 'dashboards', (owner, request) => {
    const id = randomUUID();
    dashboards.replace(owner, [...dashboards.of(owner), { id, ...bodyOf(request, newDashboard) }]);
    return { id };
  });
  route('PATCH', `${dashboardPaths.dashboards}/:id`, 'dashboards', (owner, request) => {
    // Of several patch entries the last one wins: values "A" and "B" give the title "B". An empty
    // list changes no field, but the dashboard must still exist.
    const last = bodyOf(request, dashboardPatch).at(-1);
    return change(owner, request, last ? { metadata: { title: last.value } } : {});
  });
  route('PUT', `${dashboardPaths.dashboards}/:id/payload`, 'dashboards', (owner, request) =>
    change(owner, request, { payload: bodyOf(request, storedPayload) }),
  );
  // The values come in the order in which the metrics were asked for. One of an unknown type keeps
  // its id, and its undefined value drops out of the JSON.
  route(
    'POST',
    dashboardPaths.metrics,
    'metrics',
    (_owner, request): MetricsResponse => ({
      metrics: bodyOf(request, metricsPayload).metrics.map((metric) => ({
        id: metric.id,
        value: metrics.valueOf(metric),
      })),
    }),
  );
}
