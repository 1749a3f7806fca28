/*
 * Decides whether the user may leave while a call, a meeting or contact center work is going on.
 * start() tells the bus whether a quit question is wanted at present, answers that question when
 * it comes, and gives the authentication its own test for work in progress. mayLeave() is the
 * shared entry: it asks about the call, then the meetings, then leaves the last word to the
 * contact center.
 */
import { Injectable, inject } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { combineLatest, distinctUntilChanged, map } from 'rxjs';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { ofBusType } from '#shared/channels/of-bus-type';
import type { Call } from '#shared/service-api/records';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { PluginBus } from '../bus/plugin-bus';
import { ContactCenterApi } from '../contact-center/contact-center-api';
import { MeetingApi } from '../meetings/meeting-api';
import { isInCall } from '../voice/call-states';
import { VoicePluginApi } from '../voice/voice-plugin-api';
import type { Question } from './confirmation';
import { DialogService } from './dialog-service';

const closeInCall = { heading: 'PLUGINS.VOICE.CLOSE_IN_CALL', confirm: 'CORE.TITLE_BAR.CLOSE' };
const inMeeting = {
  heading: 'PLUGINS.MEETINGS.LEAVE_QUESTION',
  text: 'PLUGINS.MEETINGS.LEAVE_HINT',
  confirm: 'PLUGINS.MEETINGS.LEAVE',
};

/** Asked before the user signs out, closes the application or restarts it. */
@Injectable({ providedIn: 'root' })
export class LeaveQuestion {
  private readonly authentication = inject(AuthenticationPluginApi);
  private readonly bus = inject(PluginBus);
  private readonly voice = inject(VoicePluginApi);
  private readonly meetingApi = inject(MeetingApi);
  private readonly meetings = this.meetingApi.windows;
  /**
   * toObservable needs an injection context, so it is called in a field and not in start().
   */
  private readonly meetings$ = toObservable(this.meetings);
  private readonly contactCenter = inject(ContactCenterApi);
  private readonly dialogs = inject(DialogService);
  /**
   * Set only while a question is under way.
   */
  private answer?: Promise<boolean>;

  start(): void {
    const { appQuitQuestion, appQuitQuestionWanted, appQuitAnswer } = NotificationConstants;
    // Nothing is sent until both sources have given a value, and after that only changes are: a
    // meeting opened during a call sends nothing new.
    combineLatest([this.voice.calls.value$, this.meetings$])
      .pipe(
        map(([calls, meetings]) => isInCall(calls) || meetings.size > 0),
        distinctUntilChanged(),
      )
      .subscribe((isWanted) => this.bus.notify(appQuitQuestionWanted, isWanted));
    this.bus.notification$.pipe(ofBusType(appQuitQuestion)).subscribe(async () => {
      // The asker gets a no at once and doesn't have to wait for the dialogs. A yes follows as a
      // second answer; if the user declines, the first one stands.
      this.bus.notify(appQuitAnswer, false);
      if (await this.mayLeave(closeInCall)) this.bus.notify(appQuitAnswer, true);
    });
    // With a refused session nobody hears of the end of a queue's call but the contact center, if it runs.
    const isOwn = ({ queueCall }: Call) => !queueCall || this.contactCenter.phase() !== 'running';
    // Evaluated anew at each call. The order matters a little: isInMeeting also sends a check for
    // each window, and it is reached only when neither a call nor the contact center has work.
    this.authentication.isAtWork = () =>
      isInCall(this.voice.calls.value.filter(isOwn)) || this.contactCenter.hasWork || this.meetingApi.isInMeeting();
    this.voice.refusedHangUp$.subscribe(async (refusal) => {
      // Asks the contact center directly and not through this.mayLeave(), so no question about
      // calls or meetings comes up before the session fails.
      if (await this.contactCenter.mayLeave()) this.authentication.fail(refusal);
    });
  }

  /** Asks first when a call would go on without its buttons, a meeting would end, customers would be left or an unsent e-mail be lost. */
  mayLeave(inCall: Omit<Question, 'text'>): Promise<boolean> {
    // A second request during an open question gets the same promise, so the dialogs don't pile
    // up; its own inCall texts are then unused. finally clears the field after a failure too,
    // otherwise the old result would answer every later request.
    this.answer ??= this.ask(inCall).finally(() => {
      this.answer = undefined;
    });
    return this.answer;
  }

  private async ask(inCall: Omit<Question, 'text'>): Promise<boolean> {
    const questions = [
      ...(isInCall(this.voice.calls.value) ? [{ ...inCall, text: 'PLUGINS.VOICE.LEAVE_CALL_HINT' }] : []),
      ...(this.meetings().size > 0 ? [inMeeting] : []),
    ];
    // With a call and a meeting there are two dialogs, the call's first. The first no ends the
    // round, and the rest isn't asked.
    for (const question of questions) {
      this.bus.notify(NotificationConstants.showApp);
      if (!(await this.dialogs.confirm(question))) return false;
    }
    return this.contactCenter.mayLeave();
  }
}
