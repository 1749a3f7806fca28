/*
 * Tells whether a monitoring feature is on, as a stream derived from the host's list of enabled
 * flag paths.
 */
import { Injectable, inject } from '@angular/core';
import { distinctUntilChanged, map, type Observable } from 'rxjs';
import { CORE_API } from '../registry/plugin-context';

/**
 * The values are parts of flag paths: 'hierarchy' is looked for as cca.newMonitoring.hierarchy.
 * Changing one asks for a different flag.
 */
export enum MonitoringFeature {
  AgentList = 'agentList',
  Hierarchy = 'hierarchy',
  QueueInteractionsVoiceWaiting = 'queueInteractionsVoiceWaiting',
  QueueInteractionsVoiceCallbacks = 'queueInteractionsVoiceCallbacks',
  QueueInteractionsVoiceActive = 'queueInteractionsVoiceActive',
  QueueInteractionsSupervisorAssist = 'queueInteractionsSupervisorAssist',
  QueueInteractionsLiveTranscription = 'queueInteractionsLiveTranscription',
}

@Injectable({ providedIn: 'root' })
export class FeaturesService {
  private readonly enabled$ = inject(CORE_API).featureFlagsService.featuresChange$;

  /**
   * Stays silent when the list changes but this feature's own state does not.
   */
  getMonitoringFeature(feature: MonitoringFeature): Observable<boolean> {
    return this.enabled$.pipe(
      map((paths) => paths.includes(`cca.newMonitoring.${feature}`)),
      distinctUntilChanged(),
    );
  }
}
