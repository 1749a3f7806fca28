import { Injectable, inject, NgZone } from '@angular/core';
import { distinctUntilChanged, map } from 'rxjs';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { ofBusType } from '#shared/channels/of-bus-type';
import { PluginBus } from '../bus/plugin-bus';
import { ContactCenterApi } from '../contact-center/contact-center-api';
import { isInCall } from '../voice/call-states';
import { VoicePluginApi } from '../voice/voice-plugin-api';
import type { Question } from './confirmation';
import { DialogService } from './dialog-service';

const closeInCall = { heading: 'PLUGINS.VOICE.CLOSE_IN_CALL', confirm: 'CORE.TITLE_BAR.CLOSE' };

/** Asked before the user signs out, closes the application or restarts it. */
@Injectable({ providedIn: 'root' })
export class LeaveQuestion {
  private readonly bus = inject(PluginBus);
  private readonly voice = inject(VoicePluginApi);
  private readonly contactCenter = inject(ContactCenterApi);
  private readonly dialogs = inject(DialogService);
  private readonly zone = inject(NgZone);
  private answer?: Promise<boolean>;

  start(): void {
    const { appQuitQuestion, appQuitQuestionWanted, appQuitAnswer } = NotificationConstants;
    this.voice.calls.value$
      .pipe(map(isInCall), distinctUntilChanged())
      .subscribe((isWanted) => this.bus.notify(appQuitQuestionWanted, isWanted));
    this.bus.notification$.pipe(ofBusType(appQuitQuestion)).subscribe(async () => {
      this.bus.notify(appQuitAnswer, false);
      if (await this.mayLeave(closeInCall)) this.bus.notify(appQuitAnswer, true);
    });
  }

  /** Asks first when a call would go on without its buttons, customers would be left or an unsent e-mail be lost. */
  mayLeave(inCall: Omit<Question, 'text'>): Promise<boolean> {
    this.answer ??= this.zone
      .run(() => this.ask(inCall))
      .finally(() => {
        this.answer = undefined;
      });
    return this.answer;
  }

  private async ask(inCall: Omit<Question, 'text'>): Promise<boolean> {
    if (isInCall(this.voice.calls.value)) {
      this.bus.notify(NotificationConstants.showApp);
      if (!(await this.dialogs.confirm({ ...inCall, text: 'PLUGINS.VOICE.LEAVE_CALL_HINT' }))) return false;
    }
    return this.contactCenter.mayLeave();
  }
}
