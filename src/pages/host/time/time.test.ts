/*
 * Checks the shared timer and the clock watcher that is built on it, on simulated time.
 */
import { TestBed } from '@angular/core/testing';
import { describe, expect, it, vi } from 'vitest';
import { collect, HostStage } from '../../testing/host-stage';
import { LocalTimeService } from './local-time-service';
import { TickService } from './tick-service';

describe('time', () => {
  it('aligns a late subscriber on the shared counter', () => {
    new HostStage();
    const ticks = TestBed.inject(TickService);
    // Keeps the shared timer running. Without it, the later subscriber would start a new count at
    // 0.
    collect(ticks.getInterval());
    vi.advanceTimersByTime(4000);
    const fifths = collect(ticks.getInterval(5));
    vi.advanceTimersByTime(7000);

    // The counts 0 to 3 have passed; the next seven are 4 to 10.
    expect(fifths).toEqual([5, 10]);
  });

  // Readings lie 10 s apart, so 51 000 shows as 61 000, while 49 000 gives 59 000, below the
  // limit.
  it.each([
    [51_000, [61_000]],
    [49_000, []],
    [-71_000, [-61_000]],
    // Before the first tick.
    [60_000, [61_000], 0],
  ])('reports a clock moved by %i ms as %j', (shift, expected, after = 1000) => {
    new HostStage();
    const jumps = collect(TestBed.inject(LocalTimeService).localTimeChanged$);
    vi.advanceTimersByTime(after);
    vi.setSystemTime(Date.now() + shift);
    vi.advanceTimersByTime(30_000);

    expect(jumps).toEqual(expected);
  });
});
