/*
 * Runs the collector on fake timers and fake process lists, and looks at what it tracks or pushes
 * to the meeting page. Each test starts with one main window and a new collector; `period` plays a
 * whole sending period, and `counters` passes the tracked metrics through the real telemetry
 * processor.
 */
import { Contracts } from 'applicationinsights';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ProcessInfo } from '#shell';
import { getWindowInfos } from '../../logging/window-registry';
import { app, page } from '../../testing/fake-shell';
import { PerformanceAutoCollector } from './performance-auto-collector';
import { customMetricDatatelemetryProcessor } from './performance-counters';

/**
 * Hoisted, because the factories of `vi.mock` run before the module's own constants exist.
 */
const { processes, meetingPage } = vi.hoisted(() => ({
  processes: vi.fn<() => Promise<ProcessInfo[]>>(),
  meetingPage: { send: vi.fn() },
}));
vi.mock('#shell', async () => {
  const shell = await import('../../testing/fake-shell');
  // 20 is the id that `openWindows` gives to its second window, so the meeting window has to be
  // listed second.
  const windows = { pageById: (id: number) => (id === 20 ? meetingPage : undefined) };
  return { ...shell, app: { ...shell.app, processes }, windows };
});
vi.mock('../../logging/window-registry');
vi.mock('../../desktop-state/system-info-service', () => ({
  systemInfoService: { getInfo: async () => ({ cpuUsage: 40, totalMemory: 8e9, cpuModel: 'Fast' }) },
}));

const trackMetric = vi.fn<ConstructorParameters<typeof PerformanceAutoCollector>[0]>();
const usage = (pid: number, cpuPercent: number, workingSetKb = 0, type = 'renderer') => ({
  pid,
  type,
  cpuPercent,
  workingSetKb,
});
const openWindows = (...names: string[]) =>
  vi.mocked(getWindowInfos).mockReturnValue(
    names.map((name, index) => {
      // The folder and the query are there to be removed: the reported address is expected without
      // them.
      const url = `file://${app.folder('application')}/host/index?language=en`;
      return { name, url, pid: index + 1, webContentsId: (index + 1) * 10 };
    }),
  );

/** One sending period, whose first passes find these processes. */
async function period(...passes: ProcessInfo[][]) {
  for (const pass of passes) processes.mockResolvedValueOnce(pass);
  // 607 seconds hold twenty passes, at 30 to 600 seconds, and then one sending. Passes without a
  // list of their own find no processes.
  await vi.advanceTimersByTimeAsync(607_000);
}

/** What was tracked, as the SDK sends it. */
function counters() {
  return trackMetric.mock.calls.map(([{ name, contextObjects }]) => {
    const data = { baseType: 'MetricData', baseData: { metrics: [{ name }] } };
    const envelope = Object.assign(new Contracts.Envelope(), { name: 'key.Metric', data, tags: [] });
    // The processor changes the envelope in place, so the result is read from it afterwards.
    customMetricDatatelemetryProcessor(envelope, contextObjects);
    return { name: envelope.name, baseType: envelope.data.baseType, ...envelope.data.baseData };
  });
}

beforeEach(() => {
  vi.useFakeTimers();
  processes.mockResolvedValue([]);
  openWindows('[MainWindow]');
  new PerformanceAutoCollector(trackMetric).start();
});
// Going back to real timers also drops the collector's intervals, which nothing here stops. The
// reset clears the mocked results too, so `beforeEach` has to set them again.
afterEach(() => {
  vi.useRealTimers();
  vi.resetAllMocks();
});

test('sends the statistics of the samples at or above the thresholds, as performance counters', async () => {
  page.send('metrics:feature-enabled');
  // 14.99 % and 200,000 KB are below the main window's limits. For the main process, 153,599 KB is
  // just below 150 MB and 153,600 KB is exactly that, so only the latter is kept.
  await period(
    [usage(1, 14.99, 200_000), usage(process.pid, 9, 153_599)],
    [usage(1, 15), usage(process.pid, 0, 153_600)],
    [usage(1, 30.004)],
    [usage(1, 20)],
  );

  // From 15, 20 and 30: the 75th percentile lies halfway between 20 and 30, the 90th at eight
  // tenths of the way. The mean of 21.67 is expected as 22.
  const statistics = { min: 15, max: 30, count: 3, median: 20, p75: 25, p90: 28 };
  expect(counters()).toEqual([
    {
      name: 'key.PerformanceCounter',
      baseType: 'PerformanceCounterData',
      categoryName: '[MainWindow]',
      counterName: '% Processor Time',
      instanceName: 'Kessa',
      value: 22,
      properties: { pid: 1, type: 'Renderer', url: 'file:///host/index', ...statistics },
    },
    expect.objectContaining({ categoryName: '[Main process]', counterName: 'Memory', value: 157_286_400 }),
  ]);
});

test('discards the samples of a period in which nobody asked for them, and outlives a failed pass', async () => {
  await period([usage(1, 90)]);
  page.send('metrics:feature-enabled');
  vi.spyOn(console, 'error').mockReturnValue();
  // Queued ahead of the next period's list, so its first pass fails and the second one finds the
  // 50 %.
  processes.mockRejectedValueOnce(new Error('The browser is busy'));
  await period([usage(1, 50)]);

  expect(counters()).toMatchObject([{ value: 50 }]);
});

test("hands the meeting's processes to the meeting window at every pass, and to nobody else", async () => {
  const pass = [usage(1, 1), usage(2, 80), usage(3, 70), usage(4, 60, 0, 'GPU')];
  page.send('metrics:feature-enabled');
  // The GPU process is sampled here as well, but without a meeting window there is no page to send
  // it to.
  await period(pass);
  expect(meetingPage.send).not.toHaveBeenCalled();

  openWindows('[MainWindow]', '[MeetingWindow]', '[ScreenAnnotationWindow]');
  await period(pass);
  expect(meetingPage.send).toHaveBeenCalledExactlyOnceWith('plenova:client:process-metrics', {
    '[MeetingWindow]': { ...pass[1], cpuLoadTotal: 40, memoryTotal: 8e9, cpuModel: 'Fast' },
    '[ScreenAnnotationWindow]': pass[2],
    '[GPU Helper]': pass[3],
  });
  // The main window's 1 % is below its threshold, so a tracked metric could only come from the
  // meeting's processes.
  expect(trackMetric).not.toHaveBeenCalled();
});
