/*
 * Takes a typed link or meeting code and opens the meeting, or marks the entry as refused.
 * MeetingApi decides what counts as a meeting and does the joining; its windows signal in turn
 * drives the status text shown here.
 */
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  type ElementRef,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslocoPipe } from '@jsverse/transloco';
import { StrellLogo } from '#pages/kit/logo';
import { MeetingApi } from './meeting-api';

/** Where somebody who isn't signed in joins a meeting as a guest. */
@Component({
  selector: 'app-join-meeting-screen',
  imports: [RouterLink, StrellLogo, TranslocoPipe],
  templateUrl: './join-meeting-screen.html',
  styleUrl: './join-meeting-screen.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JoinMeetingScreen {
  private readonly api = inject(MeetingApi);
  private readonly link = viewChild.required<ElementRef<HTMLElement>>('link');
  protected readonly isRefused = signal(false);

  /**
   * One window still opening outweighs those already open: with one of each, the text is that for
   * opening. Without windows there is no text.
   */
  protected readonly statusKey = computed(() => {
    const states = [...this.api.windows().values()];
    if (states.length === 0) return undefined;
    return states.includes('opening') ? 'PLUGINS.MEETINGS.OPENING' : 'PLUGINS.MEETINGS.IS_OPEN';
  });

  constructor() {
    // The required view child can't be read in the constructor, as the view isn't rendered yet.
    // preventScroll keeps the page where it is.
    afterNextRender(() => this.link().nativeElement.focus({ preventScroll: true }));
  }

  protected join(event: Event, typed: string): void {
    event.preventDefault();
    const link = typed.trim();
    // join() would check the link too, but report a failure; checking first lets the screen show
    // the refusal itself. Each attempt also resets the flag of the one before.
    this.isRefused.set(!this.api.meetingOf(link));
    if (!this.isRefused()) void this.api.join(link);
  }
}
