import { afterNextRender, ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { distinctUntilKeyChanged, filter, switchMap } from 'rxjs';
import { StrellAvatar } from '#pages/kit/avatar';
import { StrellEllipsisHint } from '#pages/kit/ellipsis';
import { StrellIcon } from '#pages/kit/icon';
import { StrellTooltip } from '#pages/kit/tooltip';
import { SupervisorTranscriptionAIService } from '#pages/plugins/contact-center-shared/assist/supervisor-transcription-ai-service';
import type { ActiveVoiceInteractionItem } from '#pages/plugins/contact-center-shared/interactions/active-voice-interactions';
import { InteractionsListBase } from '#pages/plugins/contact-center-shared/interactions/interactions-list-base';
import { OfflineNoticeComponent } from '#pages/plugins/contact-center-shared/views/offline-notice';
import { ScrollContainerComponent } from '#pages/plugins/contact-center-shared/views/scroll-container';
import { WaitTimeComponent } from '#pages/plugins/contact-center-shared/views/wait-time';
import { InteractionRow } from './interaction-row';
import { NoInteractionsComponent } from './no-interactions';
import { VoiceQueueActiveInteractionsService } from './voice-queue-active-interactions-service';

@Component({
  selector: 'app-queue-interactions-voice-active',
  imports: [
    InteractionRow,
    NoInteractionsComponent,
    OfflineNoticeComponent,
    ScrollContainerComponent,
    StrellAvatar,
    StrellEllipsisHint,
    StrellIcon,
    StrellTooltip,
    TranslocoPipe,
    WaitTimeComponent,
  ],
  providers: [VoiceQueueActiveInteractionsService],
  templateUrl: './voice-active.html',
  styleUrl: './interactions-table.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QueueInteractionsVoiceActiveComponent extends InteractionsListBase<ActiveVoiceInteractionItem> {
  private readonly calls = inject(VoiceQueueActiveInteractionsService);
  private readonly transcription = inject(SupervisorTranscriptionAIService);

  protected readonly isShowTranscriptButtonEnabled = toSignal(this.transcription.isTranscriptButtonEnabled$);
  protected readonly interactions$ = this.queueSubject.pipe(
    filter((queue) => queue !== undefined),
    distinctUntilKeyChanged('id'),
    switchMap((queue) => this.calls.selectInteractionsByQueue(queue)),
  );

  constructor() {
    super();
    afterNextRender(() => this.enableAnimationAfterInitialLoad());
  }

  protected getInteractionId({ interaction }: ActiveVoiceInteractionItem): string {
    return interaction.interactionId;
  }

  protected openAiAssistant(interactionId: string, event: Event): void {
    event.stopPropagation();
    event.preventDefault();
    this.transcription.openTranscriptionWindow(interactionId);
  }
}
