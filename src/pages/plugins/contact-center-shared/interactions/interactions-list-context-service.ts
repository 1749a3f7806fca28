/*
 * Joins the selection in a queue's lists to the side panel. A selected row is recorded first; if
 * it is an active voice interaction and the assist feature is on, the assist host is then put into
 * the panel and the panel opened. Clearing takes back the selection and empties the panel.
 */
import { EnvironmentInjector, Injectable, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { SupervisorAssistHostComponent } from '../assist/supervisor-assist-host';
import { FeaturesService, MonitoringFeature } from '../features-service';
import { SidePanelService } from '../side-panel/side-panel-service';
import { isActiveVoiceInteractionItem } from './active-voice-interactions';
import { QueueInteractionSelectionService, type SelectedInteraction } from './queue-interaction-selection-service';

/** What surrounds the lists of a queue's page. The module that provides the assist component registers it. */
@Injectable()
export class InteractionsListContextService {
  /**
   * Goes along with the host component, which needs an injector that can provide the assist
   * component's token.
   */
  private readonly injector = inject(EnvironmentInjector);
  private readonly selection = inject(QueueInteractionSelectionService);
  private readonly sidePanel = inject(SidePanelService);
  /**
   * Undefined until the flags arrive, which counts as off.
   */
  private readonly hasAssist = toSignal(
    inject(FeaturesService).getMonitoringFeature(MonitoringFeature.QueueInteractionsSupervisorAssist),
  );

  select(selection: SelectedInteraction): void {
    this.selection.select(selection);
    // Other rows stay selected but leave the side panel as it is.
    if (!this.hasAssist() || !isActiveVoiceInteractionItem(selection.interaction)) return;
    this.sidePanel.addComponentToSidePanel(SupervisorAssistHostComponent, this.injector);
    this.sidePanel.setOpen(true);
  }

  clear(): void {
    this.selection.select(undefined);
    this.sidePanel.clearSidePanel();
    this.sidePanel.setOpen(undefined);
  }
}
