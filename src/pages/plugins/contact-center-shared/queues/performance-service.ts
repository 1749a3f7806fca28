/*
 * Measures the time from the start call to the first stop call after it and logs it in whole
 * milliseconds.
 */
import { Injectable, inject } from '@angular/core';
import { CcLogger } from '../host-services';

/** Logs how long the supervisor waited for the queues. */
@Injectable({ providedIn: 'root' })
export class PerformanceService {
  private readonly logger = inject(CcLogger);
  private startedAt?: number;

  startMonitorQueuesLoading(): void {
    this.startedAt = performance.now();
  }

  stopMonitorQueuesLoading(): void {
    // A stop without a start, or a second stop, logs nothing.
    if (this.startedAt === undefined) return;
    this.logger.info('[Queues] Loading ended', { milliseconds: Math.round(performance.now() - this.startedAt) });
    this.startedAt = undefined;
  }
}
