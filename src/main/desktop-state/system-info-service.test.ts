/*
 * Checks the processor load that is measured between two readings one second apart, with a mocked
 * processor list and fake timers.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { SystemInfoService } from './system-info-service';

/**
 * Hoisted because the mock below is moved above ordinary declarations.
 */
const cpus = vi.hoisted(() => vi.fn());
vi.mock('node:os', async (original) => ({ ...(await original<object>()), cpus }));
vi.mock('#shell', () => ({ app: { platform: 'win32' } }));

const processor = (busy: number, idle: number) => ({
  model: 'Fast',
  times: { user: busy, nice: busy, sys: busy, irq: busy, idle },
});

afterEach(() => {
  vi.useRealTimers();
});

// First row: busy time grows by 4 × 2 = 8 and idle time by 4, so 8 of 12 gives 66, rounded down.
// Without elapsed time the load is 0.
test.each([
  ['one of two at work', [processor(5, 9), processor(0, 0)], [processor(7, 13), processor(0, 0)], 'Fast', 66],
  ['times that stand still', [processor(5, 9)], [processor(5, 9)], 'Fast', 0],
  ['no processor listed', [], [], 'Unavailable', 0],
])('measures the load of one second: %s', async (_case, before, after, cpuModel, cpuUsage) => {
  vi.useFakeTimers();
  cpus.mockReturnValue(before);
  const info = new SystemInfoService().getInfo();
  cpus.mockReturnValue(after);
  await vi.advanceTimersByTimeAsync(1000);
  expect(await info).toMatchObject({ cpuModel, cpuUsage });
});
