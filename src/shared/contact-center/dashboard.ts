/*
 * Valibot schemas, and the types inferred from them, for dashboards, their widgets and the metrics
 * that widgets show. A dashboard is stored as an envelope whose `data` is text: `storedPayload`
 * checks the envelope alone, and `dashboardData` checks the content once that text is decoded, so
 * reading one takes two validations. Stored forms are mostly loose and keep unknown keys, while
 * the definitions of data sources and widgets are filled up with defaults. Metrics are requested
 * with `metricsPayload`, and the `id` chosen there links each answer and update event back to its
 * metric.
 */
import * as v from 'valibot';
import { maybe } from '../values/maybe';

export const dashboardPaths = {
  /** These three lie below `dashboardConfigUrl`. */
  dashboards: '/v1/dashboards',
  dataSources: '/v1/datasources',
  widgets: '/v1/widgets',
  /** Below `monitoringApiUrl`. */
  metrics: '/v7/api/metrics',
  /** Below `monitoringHubUrl`. */
  hub: '/v7/hub/monitoring',
} as const;

export const MonitoringHub = {
  Subscribe: 'SubscribeMetrics',
  Unsubscribe: 'UnsubscribeMetrics',
  Updated: 'OnMetricsUpdated',
} as const;

/**
 * `dataSourceDefinitions` reads `dataType` as plain text, so a value outside this enum passes
 * validation. Code that switches on it needs a branch for the unknown, and for null or a missing
 * type.
 */
export enum MetricDataType {
  INTEGER = 'Integer',
  FLOAT = 'Float',
  TIMESTAMP = 'TimeStamp',
}

/**
 * `metricFilter` declares no field for an operation. Being loose, it would keep one that is
 * present, but unchecked.
 */
export enum FilterOperation {
  IN = 'IN',
  EQ = 'EQ',
}

/**
 * The schemas take a period as free text: `{ period: 'Live' }` passes, and so does `{ period:
 * 'Yesterday' }`.
 */
export enum MetricPeriod {
  TODAY = 'Today',
  LIVE = 'Live',
}

export enum FilterEntity {
  QUEUE = 'Queue',
  TEAM = 'Team',
}

/**
 * A widget's `type` is validated as text only, so a stored widget can have a kind that has no
 * member here.
 */
export enum WidgetType {
  GAUGE = 'gauge',
  NUMERIC = 'numeric',
  DURATION = 'duration',
}

// Kinds, types and periods are read as any text: a newer client may have stored what this one can't show. What is stored
// gets no defaults, which the next save would add to it.

const filterValue = v.union([v.string(), v.number()]);
/**
 * A loose object keeps the keys it doesn't declare, so a filter that is read and saved again loses
 * nothing. The value may be single or a list: `5`, `'a'` and `[5, 'a']` pass, null fails.
 */
const metricFilter = v.looseObject({
  type: v.string(),
  entityName: v.string(),
  value: v.union([filterValue, v.array(filterValue)]),
});
export type MetricFilter = v.InferOutput<typeof metricFilter>;

/**
 * `filters` has no default, so its three states survive parsing: missing, null and a list. Readers
 * must handle the first two before they iterate.
 */
const metricDescriptor = v.looseObject({
  dataSource: v.looseObject({ type: v.string(), version: v.number() }),
  filters: v.nullish(v.array(metricFilter)),
  period: v.looseObject({ period: v.string() }),
});
export type MetricDescriptor = v.InferOutput<typeof metricDescriptor>;

/**
 * Kept as bare entries because they serve twice: `dashboardData` wraps them in a loose object,
 * which keeps unknown keys, and `DashboardWidget` is inferred from a plain one, so the type
 * doesn't show those keys. Within `gridPos` each number may be missing, and other keys are
 * dropped: `{ x: 1, z: 2 }` becomes `{ x: 1 }`.
 */
const widgetFields = {
  id: maybe(v.string()),
  title: v.string(),
  version: v.number(),
  type: v.string(),
  gridPos: maybe(v.partial(v.object({ x: v.number(), y: v.number(), w: v.number(), h: v.number() }))),
  metric: metricDescriptor,
};
export type DashboardWidget = v.InferOutput<v.ObjectSchema<typeof widgetFields, undefined>>;

/** What the text in a payload's `data` holds. */
export const dashboardData = v.looseObject({ widgets: v.array(v.looseObject(widgetFields)) });

/**
 * A plain object, so keys besides these two are dropped. `schemaVersion` is not compared with
 * anything here.
 */
export const storedPayload = v.object({ schemaVersion: v.string(), data: v.string() });
export type StoredPayload = v.InferOutput<typeof storedPayload>;

export const newDashboard = v.object({ metadata: v.object({ title: v.string() }), payload: storedPayload });
export const createdDashboard = v.object({ id: v.string() });

/**
 * The dashboard and its metadata keep unknown keys, but the payload doesn't. A single entry
 * without `id` or `payload` makes the whole list fail.
 */
export const storedDashboards = v.array(
  v.looseObject({ id: v.string(), metadata: maybe(v.looseObject({ title: v.string() })), payload: storedPayload }),
);
export type StoredDashboard = v.InferOutput<typeof storedDashboards>[number];

/**
 * Replacing the title is the one change accepted, as in `[{ op: 'replace', path: 'title', value:
 * 'Sales' }]`. An empty list passes too.
 */
export const dashboardPatch = v.array(
  v.object({ op: v.literal('replace'), path: v.literal('title'), value: v.string() }),
);
export type DashboardPatch = v.InferOutput<typeof dashboardPatch>;

const text = v.nullish(v.string(), '');
/**
 * Missing and null both become 1, but an explicit 0 stays 0.
 */
const firstVersion = v.nullish(v.number(), 1);

/**
 * Only `type` is required: `{ type: 'a' }` comes out with version 1, an empty name and empty lists
 * for periods and filters. `dataType` has no default and stays missing or null.
 */
export const dataSourceDefinitions = v.array(
  v.object({
    type: v.string(),
    version: firstVersion,
    name: text,
    dataType: v.nullish(v.string()),
    periods: v.nullish(v.array(v.object({ type: text })), []),
    filters: v.nullish(v.array(v.object({ entityName: text })), []),
  }),
);
export type DataSourceDefinition = v.InferOutput<typeof dataSourceDefinitions>[number];

export const widgetDefinitions = v.array(v.object({ type: v.string(), version: firstVersion }));
export type WidgetDefinition = v.InferOutput<typeof widgetDefinitions>[number];

/**
 * A stored `MetricDescriptor` doesn't fit as it is: `filters` is required here, so a null or
 * missing list has to become an empty one, and `version` accepts the number 1 alone.
 */
export const metricsPayload = v.object({
  metrics: v.array(
    v.object({
      /** Chosen by the client. Values and announcements name the metric by it. */
      id: v.string(),
      version: v.literal(1),
      type: v.string(),
      filters: v.array(metricFilter),
      period: v.object({ period: v.string() }),
    }),
  ),
});
export type MetricsPayload = v.InferOutput<typeof metricsPayload>;
export type MetricDto = MetricsPayload['metrics'][number];

/**
 * A metric may come without a value. Compare with null rather than testing for truth, or a
 * measured 0 would look like no value.
 */
export const metricsResponse = v.object({
  metrics: v.array(v.object({ id: v.string(), value: v.nullish(v.union([v.number(), v.string()])) })),
});
export type MetricsResponse = v.InferOutput<typeof metricsResponse>;
export type MetricValue = MetricsResponse['metrics'][number];

/**
 * Declares the id without a value, so the receiver has to get the new value by other means.
 */
export interface MetricUpdateEvent {
  id: string;
}
