/*
 * Ties the dashboard data to the life of the screen: creation retries the foundations and listens
 * for resets, destruction clears the data.
 */
import { Injectable, inject, type OnDestroy } from '@angular/core';
import type { Subscription } from 'rxjs';
import { DashboardService } from '../dashboards/dashboard-service';
import { RtdLogger } from '../rtd-logger';
import { RtdStartupService } from './rtd-startup-service';

const source = 'RootService';

/** Lives with the screen: each further visit loads the dashboards anew, and whatever else had failed. */
@Injectable()
export class RootService implements OnDestroy {
  private readonly dashboards = inject(DashboardService);
  private readonly logger = inject(RtdLogger);
  private readonly resets: Subscription;

  constructor() {
    this.logger.warn('RootService initialized', source);
    inject(RtdStartupService).retryFoundations();
    // Each emission starts one initialization, for as long as the screen exists.
    this.resets = this.dashboards.needsReset$.subscribe(() => {
      this.logger.warn('Re-initializing DashboardService', source);
      this.dashboards.initialize();
    });
  }

  ngOnDestroy(): void {
    // Comes before `reset`, so that nothing emitted during it can start another load.
    this.resets.unsubscribe();
    this.dashboards.reset();
    this.logger.warn('RootService destroyed', source);
  }
}
