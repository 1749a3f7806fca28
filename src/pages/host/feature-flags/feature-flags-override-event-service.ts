/*
 * Publishes the overriding flags and replays the latest to whoever subscribes later. Before the
 * first publication the stream is silent, so its consumers wait; `initialize` therefore publishes
 * an empty tree unless an event is to be awaited.
 */
import { DOCUMENT, Injectable, inject } from '@angular/core';
import { ReplaySubject } from 'rxjs';
import { LoggerService } from '#shared/logging/logger-service';
import { WindowArgsService } from '../../common/window-args/window-args-service';
import { type FeatureTree, isFeatureTree } from './feature-tree';

/** The flags that win over all others: from the command line, or from the window event "feature-flags". */
@Injectable({ providedIn: 'root' })
export class FeatureFlagsOverrideEventService {
  private readonly logger = inject(LoggerService);
  private readonly windowArgs = inject(WindowArgsService);
  private readonly document = inject(DOCUMENT);
  private readonly overrides = new ReplaySubject<FeatureTree>(1);

  readonly featureFlags$ = this.overrides.asObservable();

  initialize(useStartupFlags: boolean): void {
    const { waitFeatureFlagsEvent, featureFlags } = this.windowArgs.getStartupOptions() ?? {};
    if (waitFeatureFlagsEvent) {
      // Each event replaces the former tree as a whole; nothing is merged.
      this.document.defaultView?.addEventListener('feature-flags', (event) => {
        this.logger.info('feature flags set by event', event);
        this.publish((event as CustomEvent).detail);
      });
    }
    // Start-up flags go out at once even when an event is awaited. With neither flags nor a wait,
    // `{}` lets the consumers proceed.
    if (useStartupFlags && featureFlags) this.publish(featureFlags);
    else if (!waitFeatureFlagsEvent) this.publish({});
  }

  /** What is no tree overrides nothing. */
  private publish(tree: unknown): void {
    this.overrides.next(isFeatureTree(tree) ? tree : {});
  }
}
