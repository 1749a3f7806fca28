import type { Contracts } from 'applicationinsights';
import { app } from '#shell';
import type { PerformanceStats } from './performance-stats';
import type { ProcessInfo } from './sampled-processes';

export enum MetricName {
  CPU = 'CUSTOM_AUTOCOLLECT_PERFORMANCE_CPU',
  Memory = 'CUSTOM_AUTOCOLLECT_PERFORMANCE_MEMORY',
}

export interface CounterContext {
  processInfo: ProcessInfo;
  stats: PerformanceStats;
}

const counterNames = new Map<string | undefined, string>([
  [MetricName.CPU, '% Processor Time'],
  [MetricName.Memory, 'Memory'],
]);

/** Rewrites the collector's metrics as performance counters, for which the SDK has no call. Lets everything pass. */
export function customMetricDatatelemetryProcessor(
  envelope: Contracts.EnvelopeTelemetry,
  { processInfo, stats }: Partial<CounterContext> = {},
): boolean {
  const { baseType, baseData: { metrics, ...baseData } = {} } = envelope.data;
  const counterName = baseType === 'MetricData' && counterNames.get(metrics?.[0]?.name);
  if (!counterName || !processInfo || !stats) return true;

  const { pid, type, processName, properties } = processInfo;
  const { avg, min, max, count, median, percentile75, percentile90 } = stats;
  envelope.name = envelope.name.replace('Metric', 'PerformanceCounter');
  envelope.data = {
    baseType: 'PerformanceCounterData',
    baseData: {
      ...baseData,
      value: avg,
      categoryName: processName,
      counterName,
      instanceName: app.name,
      properties: { pid, type, ...properties, min, max, count, p75: percentile75, p90: percentile90, median },
    },
  };
  return true;
}
