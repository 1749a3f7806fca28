import type { MetricDescriptor, MetricDto } from '#shared/contact-center/dashboard';

export interface MetricData {
  /** The uid by which hub and monitoring service know it. */
  id: string;
  metric: MetricDescriptor;
  /** Null until the first one. */
  value: number | string | null;
  /** Its message is a `WidgetErrorCode`. The next value clears it. */
  error?: Error;
}

/** Widgets with the same key show the same metric, whatever their kind. */
export function generateMetricKey({ dataSource, filters, period }: MetricDescriptor): string {
  const scope = filters?.map(({ type, entityName, value }) => [type, entityName, [value].flat().join('_')].join('-'));
  return [dataSource.type, scope?.join(','), period.period].join('-');
}

export function convertToMetricDto({ id, metric }: MetricData): MetricDto {
  const { dataSource, filters, period } = metric;
  return { id, version: 1, type: dataSource.type, filters: filters ?? [], period: { period: period.period } };
}
