/*
 * Hosts the assist content in the side panel and keeps it in step with the selected call. The
 * first active voice call starts `create`, whose tokens are sent to the content; each later call
 * goes through `moveOnTo` as a message. In parallel the panel's state shows or hides the content
 * once it is ready. All messages share one `contentId`, and the content is detached when the
 * component goes.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, ElementRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  catchError,
  distinctUntilChanged,
  EMPTY,
  filter,
  map,
  mergeMap,
  type Observable,
  retry,
  switchMap,
  takeWhile,
  tap,
} from 'rxjs';
import { SupervisorAssistLoaderService } from '#pages/plugins/contact-center-shared/assist/supervisor-assist-loader-service';
import { TranscriptsGateway } from '#pages/plugins/contact-center-shared/assist/transcripts-gateway';
import { CcLogger } from '#pages/plugins/contact-center-shared/host-services';
import { isActiveVoiceInteractionItem } from '#pages/plugins/contact-center-shared/interactions/active-voice-interactions';
import { QueueInteractionSelectionService } from '#pages/plugins/contact-center-shared/interactions/queue-interaction-selection-service';
import {
  RESIZABLE_CONTAINER_CLASS,
  SidePanelService,
} from '#pages/plugins/contact-center-shared/side-panel/side-panel-service';
import { AssistMessages } from '#shared/contact-center/supervisor-assist';
import { newGuid } from '#shared/values/new-guid';

const tag = '[SupervisorAssistComponent]';
/**
 * Three retries after the first attempt, so four in all, each two seconds after the failure before
 * it.
 */
const furtherAttempts = { count: 3, delay: 2000 };

/** The first active call that is selected creates the content; of the later ones it is told. */
@Component({
  selector: 'supervisor-assist',
  template: `
    <div class="supervisor-assist"></div>
    @if (state() === 'failed') {
      <p class="supervisor-assist-error strell-empty" role="alert">Something went wrong - try to reload</p>
    }
  `,
  styles: ':host { display: grid; flex: 1; } :host > * { grid-area: 1 / 1; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SupervisorAssistComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly loader = inject(SupervisorAssistLoaderService);
  private readonly logger = inject(CcLogger);
  private readonly token$ = inject(TranscriptsGateway).getAgentAssistsDelegationToken();
  /**
   * Made once per component, so creation, messages and detaching all address the same content.
   */
  private readonly contentId = newGuid();
  /**
   * Set while the content is placed; until then panel changes are merely remembered.
   */
  private isContentReady = false;
  private isPanelOpen = false;
  /**
   * Set at the second distinct call and never reset; it stops further tokens.
   */
  private hasMovedOn = false;

  protected readonly state = signal<'loading' | 'success' | 'failed'>('loading');

  constructor() {
    inject(SidePanelService)
      .state$.pipe(
        map(({ isOpen }) => isOpen),
        distinctUntilChanged(),
        takeUntilDestroyed(),
      )
      .subscribe((isOpen) => {
        this.isPanelOpen = isOpen;
        // Before the content exists there is nothing to show or hide. `onAnswer` catches up with
        // the remembered state.
        if (this.isContentReady) this.followPanel();
      });

    // `mergeMap` lets a creation that is under way go on when another call is selected;
    // `switchMap` would cancel it. Selecting the same call twice in a row sends nothing.
    inject(QueueInteractionSelectionService)
      .selectedInteraction$.pipe(
        map((selection) => selection?.interaction),
        filter(isActiveVoiceInteractionItem),
        map(({ interaction }) => interaction.interactionId),
        distinctUntilChanged(),
        mergeMap((callId, index) => (index === 0 ? this.create(callId) : this.moveOnTo(callId))),
        takeUntilDestroyed(),
      )
      .subscribe((token) => this.loader.send(this.contentId, AssistMessages.SupervisorParams, { token }));

    inject(DestroyRef).onDestroy(() => this.loader.detachContent(this.contentId));
  }

  /** Gives the tokens. A content that was still loading at the next selection gets its first one all the same. */
  private create(callId: string): Observable<string> {
    // A refusal (`created` false) is an answer, not an error, and is therefore not retried. An
    // error from the loader or the token stream is logged per attempt and subscribes to the
    // creation again; after the last one the failure is shown and the stream ends quietly, leaving
    // later selections working. The index in `takeWhile` lets the first token through even if the
    // selection has moved on.
    return this.loader.create(this.contentId, callId).pipe(
      tap(({ created }) => this.onAnswer(created)),
      filter(({ created }) => created),
      switchMap(() => this.token$.pipe(takeWhile((_token, index) => index === 0 || !this.hasMovedOn))),
      tap({ error: (error) => this.logger.error(`${tag} failed to load supervisor assist`, error) }),
      retry(furtherAttempts),
      catchError(() => {
        this.onAnswer(false);
        return EMPTY;
      }),
    );
  }

  private moveOnTo(callId: string): Observable<never> {
    // Set before the message, so that any token after the first ends the token stream.
    this.hasMovedOn = true;
    this.loader.send(this.contentId, AssistMessages.CallIdUpdated, callId);
    return EMPTY;
  }

  private onAnswer(created: boolean): void {
    // The failure text depends on this signal alone and appears even when no container is found.
    this.state.set(created ? 'success' : 'failed');
    if (!this.container) {
      this.logger.error(`${tag} Could not find resizable container`);
      return;
    }
    // After a failure this is false, so opening the panel does not try to show detached content.
    this.isContentReady = created;
    if (created) this.followPanel();
    else this.loader.detachContent(this.contentId);
  }

  private get container(): Element | null {
    // Looked up at each use, since the host has no ancestors until it is attached.
    return this.host.closest(`.${RESIZABLE_CONTAINER_CLASS}`);
  }

  private followPanel(): void {
    const { container, contentId } = this;
    const slot = this.host.querySelector('.supervisor-assist');
    // Showing needs both the slot from the template and the resizable ancestor; hiding needs just
    // the id.
    if (!this.isPanelOpen) this.loader.hideContent(contentId);
    else if (slot && container) this.loader.showContent(contentId, slot, container);
  }
}
