/*
 * Keeps the shared side panel in step with the queues, the selection and the features. Once
 * initialize is called, five streams are joined, and a new combination of their values can clear
 * the panel or choose a component for it. Nothing is decided until all five have emitted.
 */
import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { combineLatest } from 'rxjs';
import {
  AgentsHierarchyPanelComponent,
  QueueAgentsPanelComponent,
} from '#pages/plugins/contact-center-shared/agents/agents-panels';
import { FeaturesService, MonitoringFeature } from '#pages/plugins/contact-center-shared/features-service';
import { QueueSelectionService } from '#pages/plugins/contact-center-shared/queues/queue-selection-service';
import { QueuesService } from '#pages/plugins/contact-center-shared/queues/queues-service';
import { SidePanelService } from '#pages/plugins/contact-center-shared/side-panel/side-panel-service';

/** Decides what stands beside the statistics, for as long as that screen lives. */
@Injectable()
export class QueuesSidePanelService {
  private readonly features = inject(FeaturesService);
  private readonly queues = inject(QueuesService);
  private readonly selection = inject(QueueSelectionService);
  private readonly sidePanel = inject(SidePanelService);
  private readonly destroyRef = inject(DestroyRef);

  /**
   * Meant for one call per instance: each call adds another subscription and another cleanup.
   */
  initialize(): void {
    // Ending the subscription does not empty the panel, so that needs a step of its own.
    this.destroyRef.onDestroy(() => this.sidePanel.clearSidePanel());
    combineLatest({
      hasAgentList: this.features.getMonitoringFeature(MonitoringFeature.AgentList),
      hasHierarchy: this.selection.allAgentsInHierarchyAvailable$,
      isEmpty: this.queues.isQueuesEmpty$,
      isLoading: this.queues.isLoading$,
      queueId: this.selection.selectedQueueId$,
    })
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(({ hasAgentList, hasHierarchy, isEmpty, isLoading, queueId }) => {
        // The order decides. With the agent list available, a list that is empty but still loading
        // passes the first test and gets the agents panel, even with no queue selected. The
        // hierarchy panel needs loading to be over and no selection. If no branch applies, the
        // panel is left as it is.
        if ((isEmpty && !isLoading) || !hasAgentList) this.sidePanel.clearSidePanel();
        else if (queueId !== undefined || isLoading) this.sidePanel.addComponentToSidePanel(QueueAgentsPanelComponent);
        else if (hasHierarchy) this.sidePanel.addComponentToSidePanel(AgentsHierarchyPanelComponent);
      });
  }
}
