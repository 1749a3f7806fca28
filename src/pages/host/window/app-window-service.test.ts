/*
 * Checks on simulated time that a series of resizes counts as one.
 */
import { TestBed } from '@angular/core/testing';
import { describe, expect, it, vi } from 'vitest';
import { collect, HostStage } from '../../testing/host-stage';
import { AppWindowService } from './app-window-service';

describe('the window', () => {
  it('counts as resizing until 100 ms after the last resize', () => {
    new HostStage();
    const resizing = collect(TestBed.inject(AppWindowService).isAppWindowResizing$);
    for (let step = 0; step < 3; step++) {
      window.dispatchEvent(new Event('resize'));
      vi.advanceTimersByTime(99);
    }
    // The events come at 0, 99 and 198 ms, each restarting the 100 ms wait, so at 297 ms it still
    // runs.
    expect(resizing).toEqual([false, true]);
    vi.advanceTimersByTime(1);
    expect(resizing).toEqual([false, true, false]);
  });
});
