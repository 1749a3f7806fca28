/*
 * Takes a sample of every known process each 30 seconds and splits the samples in two. Those of
 * the meeting go to its window at once; the others are kept if they reach a threshold, and are
 * reported as statistics every 607 seconds. Sampling goes on whether or not the host has enabled
 * the metrics, since that is only checked when a period ends.
 */
import { EnablePerformanceMetrics, hostPageLeft } from '#shared/channels/names';
import { app } from '#shell';
import { systemInfoService } from '../../desktop-state/system-info-service';
import { channels } from '../../messaging/channels';
import { AppWindowLabels } from '../../window/window-parameters';
import { isMeetingBucketProcess, sendToMeetingClient } from './meeting-metrics';
import { type CounterContext, MetricName } from './performance-counters';
import { getAverageStats } from './performance-stats';
import { getProcessInfos, type ProcessInfo, type Sample } from './sampled-processes';

const metricCollectionInterval = 30_000;
/** Not a whole ten minutes, so that sending and sampling don't fall together. */
const metricTrackInterval = 10 * 60_000 + 7000;
const megabyte = 1024 * 1024;

type Thresholds = Record<MetricName, number>;

/** The smallest sample that is kept: a quiet window sends nothing. */
const defaultThresholds: Thresholds = { [MetricName.CPU]: 10, [MetricName.Memory]: 150 * megabyte };
/**
 * Keyed by process name and replacing both defaults, so an entry has to give both limits.
 */
const customThresholds = new Map<string, Thresholds>([
  [AppWindowLabels.Main, { [MetricName.CPU]: 15, [MetricName.Memory]: 250 * megabyte }],
  [AppWindowLabels.Files, { [MetricName.CPU]: 10, [MetricName.Memory]: 300 * megabyte }],
]);

/** Samples the processor time and the memory of the application's processes, and reports their statistics. */
export class PerformanceAutoCollector {
  /**
   * Holds one sending period at most. A process has an entry only once one of its samples has
   * reached a threshold.
   */
  private readonly collectedMetricsCache = new Map<string, { info: ProcessInfo } & Record<MetricName, number[]>>();
  private isPerformanceMetricsEnabled = false;
  private timers: NodeJS.Timeout[] = [];

  constructor(
    private readonly trackMetric: (metric: { name: string; value: number; contextObjects: CounterContext }) => void,
  ) {}

  start(): void {
    channels.on(EnablePerformanceMetrics.FeatureEnabled, () => {
      this.isPerformanceMetricsEnabled = true;
    });
    channels.event(hostPageLeft).subscribe(() => {
      this.isPerformanceMetricsEnabled = false;
    });
    // A failed pass is logged and costs only its own samples. `unref` keeps the timers from
    // holding the process open.
    this.timers = [
      setInterval(() => this.trackPerformance().catch(console.error), metricCollectionInterval).unref(),
      setInterval(() => this.trackCollectedMetrics(), metricTrackInterval).unref(),
    ];
  }

  stop(): void {
    for (const timer of this.timers) clearInterval(timer);
    this.collectedMetricsCache.clear();
  }

  private async trackPerformance(): Promise<void> {
    const [systemInfo, processes] = await Promise.all([systemInfoService.getInfo(), app.processes()]);
    // Joins the known processes with the measured ones. The GPU process is matched by type, the
    // others by pid, and one that isn't measured is left out of this pass.
    const samples = getProcessInfos().flatMap((info): Sample[] => {
      const metrics = processes.find(({ pid, type }) => (info.type === 'GPU' ? type === 'GPU' : pid === info.pid));
      return metrics ? [{ info, metrics }] : [];
    });

    for (const { info, metrics } of samples.filter((sample) => !isMeetingBucketProcess(sample))) {
      // Rounded to two decimals before the comparison, so 14.996 counts as 15 and reaches a limit
      // of 15.
      this.collectMetric(info, MetricName.CPU, Math.round(metrics.cpuPercent * 100) / 100);
      this.collectMetric(info, MetricName.Memory, metrics.workingSetKb * 1024);
    }
    sendToMeetingClient(samples.filter(isMeetingBucketProcess), systemInfo);
  }

  private collectMetric(info: ProcessInfo, metricName: MetricName, value: number): void {
    // A sample equal to the threshold is kept. The two metrics are judged separately, so a process
    // can have memory values and no processor values.
    if (value < (customThresholds.get(info.processName) ?? defaultThresholds)[metricName]) return;
    // The pid keeps apart processes of the same name, such as a window's old and new process
    // within one period.
    const key = `${info.processName}_${info.pid}`;
    const entry = this.collectedMetricsCache.get(key) ?? { info, [MetricName.CPU]: [], [MetricName.Memory]: [] };
    this.collectedMetricsCache.set(key, entry);
    entry[metricName].push(value);
  }

  private trackCollectedMetrics(): void {
    const entries = [...this.collectedMetricsCache.values()];
    // Emptied before the check: otherwise the samples taken while the metrics are off would pile
    // up, and be sent once they are enabled.
    this.collectedMetricsCache.clear();
    if (!this.isPerformanceMetricsEnabled) return;

    for (const entry of entries) {
      for (const name of Object.values(MetricName)) {
        const stats = getAverageStats(entry[name]);
        // A metric without kept samples is not reported. The value is the average; the process and
        // the other statistics go along as context.
        if (stats) this.trackMetric({ name, value: stats.avg, contextObjects: { processInfo: entry.info, stats } });
      }
    }
  }
}
