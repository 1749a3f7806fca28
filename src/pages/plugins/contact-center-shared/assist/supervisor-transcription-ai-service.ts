/*
 * Opens the transcription window of an interaction and tells, from a feature flag, whether the
 * button for it is enabled.
 */
import { Injectable, inject } from '@angular/core';
import { FailureReporter } from '../../service/failure-reporter';
import { TranscriptsApi } from '../../transcripts/transcripts-api';
import { FeaturesService, MonitoringFeature } from '../features-service';

@Injectable({ providedIn: 'root' })
export class SupervisorTranscriptionAIService {
  private readonly transcripts = inject(TranscriptsApi);
  private readonly failures = inject(FailureReporter);

  readonly isTranscriptButtonEnabled$ = inject(FeaturesService).getMonitoringFeature(
    MonitoringFeature.QueueInteractionsLiveTranscription,
  );

  /**
   * Returns before the window is there. A rejected opening ends in the failure reporter, so
   * callers have no error to handle.
   */
  openTranscriptionWindow(interactionId: string): void {
    this.transcripts
      .open(interactionId)
      .catch((error) => this.failures.report('CONTACTCENTER_NEW.TOAST.SOMETHING_WENT_WRONG_ERROR', error));
  }
}
