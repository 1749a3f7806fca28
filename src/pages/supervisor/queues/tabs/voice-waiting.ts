import { ChangeDetectionStrategy, Component, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslocoPipe, TranslocoService } from '@jsverse/transloco';
import {
  debounceTime,
  distinctUntilKeyChanged,
  filter,
  ignoreElements,
  map,
  merge,
  type Observable,
  pairwise,
  retry,
  Subject,
  startWith,
  switchMap,
  tap,
  timer,
} from 'rxjs';
import { StrellEllipsisHint } from '#pages/kit/ellipsis';
import { CcToastService } from '#pages/plugins/contact-center-shared/host-services';
import { InteractionsListBase } from '#pages/plugins/contact-center-shared/interactions/interactions-list-base';
import { WaitingVoiceInteractionsBusinessLogicService } from '#pages/plugins/contact-center-shared/interactions/waiting-voice-interactions';
import { OfflineNoticeComponent } from '#pages/plugins/contact-center-shared/views/offline-notice';
import { ScrollContainerComponent } from '#pages/plugins/contact-center-shared/views/scroll-container';
import { RowsSkeletonComponent } from '#pages/plugins/contact-center-shared/views/skeletons';
import { WaitTimeComponent } from '#pages/plugins/contact-center-shared/views/wait-time';
import type { WaitingVoiceInteraction } from '#shared/contact-center/queue-monitoring';
import { growingPause } from '#shared/values/growing-pause';
import { InteractionRow } from './interaction-row';
import { NoInteractionsComponent } from './no-interactions';

const quietTime = 300;
const longestPauseMs = 10_000;

@Component({
  selector: 'app-queue-interactions-voice-waiting',
  imports: [
    InteractionRow,
    NoInteractionsComponent,
    OfflineNoticeComponent,
    RowsSkeletonComponent,
    ScrollContainerComponent,
    StrellEllipsisHint,
    TranslocoPipe,
    WaitTimeComponent,
  ],
  templateUrl: './voice-waiting.html',
  styleUrl: './interactions-table.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QueueInteractionsVoiceWaitingComponent extends InteractionsListBase<WaitingVoiceInteraction> {
  private readonly calls = inject(WaitingVoiceInteractionsBusinessLogicService);
  private readonly toasts = inject(CcToastService);
  private readonly transloco = inject(TranslocoService);
  private readonly scrollContainer = viewChild(ScrollContainerComponent);
  private readonly bottomEvents = new Subject<boolean>();
  private readonly animationEnds = new Subject<void>();
  private hasNextPage = true;

  protected readonly isLoading = signal(false);
  protected readonly interactions$ = this.queueSubject.pipe(
    filter((queue) => queue !== undefined),
    distinctUntilKeyChanged('id'),
    switchMap(({ id }) => merge(this.rowsOf(id), this.refreshWhenBackOnline(id))),
  );

  constructor() {
    super();
    this.bottomEvents.pipe(debounceTime(quietTime), takeUntilDestroyed()).subscribe((isAtBottom) => {
      const queueId = this.queueSubject.value?.id;
      if (isAtBottom && queueId && !this.isLoading() && this.hasNextPage) this.calls.getNextPage(queueId);
    });
    this.animationEnds.pipe(debounceTime(quietTime), takeUntilDestroyed()).subscribe(() => {
      if (!this.isLoading()) this.scrollContainer()?.update();
    });
  }

  protected getInteractionId({ interactionId }: WaitingVoiceInteraction): string {
    return interactionId;
  }

  protected onScrolledToBottom(isAtBottom: boolean): void {
    this.bottomEvents.next(isAtBottom);
  }

  protected onAnimationDone(): void {
    this.animationEnds.next();
  }

  private rowsOf(queueId: number): Observable<WaitingVoiceInteraction[]> {
    return this.calls.getByQueueId(queueId).pipe(
      tap(({ isLoading, hasNextPage }) => {
        this.isLoading.set(isLoading);
        this.hasNextPage = hasNextPage;
      }),
      filter(({ isLoading }) => !isLoading),
      map(({ interactions }) => interactions),
      tap(() => this.enableAnimationAfterInitialLoad()),
      // The rows stay meanwhile: their timers go on, so they must not stay for good.
      retry({
        resetOnSuccess: true,
        delay: (_error, failures) => {
          if (failures === 1) this.tellOfFailure();
          return timer(growingPause(failures, longestPauseMs));
        },
      }),
      startWith([]),
    );
  }

  private tellOfFailure(): void {
    this.toasts.showErrorToast(this.transloco.translate('CONTACTCENTER_NEW.TOAST.SOMETHING_WENT_WRONG_ERROR'));
  }

  private refreshWhenBackOnline(queueId: number): Observable<never> {
    return this.isOffline$.pipe(
      startWith(false),
      pairwise(),
      tap(([wasOffline, isOffline]) => wasOffline && !isOffline && this.calls.refreshQueue(queueId)),
      ignoreElements(),
    );
  }
}
