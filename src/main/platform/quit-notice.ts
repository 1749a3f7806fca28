import { BehaviorSubject, filter, firstValueFrom, merge, race, takeUntil, timer } from 'rxjs';
import { hostPageLeft } from '#shared/channels/names';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { ofBusType } from '#shared/channels/of-bus-type';
import { channels } from '../messaging/channels';
import type { MainWindowService } from '../window/main-window-service';

const patienceMs = 500;
const hangingAfterMs = 3000;

/** A request that a page begins while it unloads never arrives. So a host that asks for it is told earlier, and asked. */
export class QuitNotice {
  private readonly isWanted = new BehaviorSubject(false);
  private isQuestionWanted = false;

  constructor(private readonly mainWindowService: Pick<MainWindowService, 'notification$' | 'notify'>) {}

  initialize(): void {
    this.mainWindowService.notification$
      .pipe(ofBusType(NotificationConstants.appQuitNoticeWanted))
      .subscribe(({ payload }) => this.isWanted.next(payload === true));
    this.mainWindowService.notification$
      .pipe(ofBusType(NotificationConstants.appQuitQuestionWanted))
      .subscribe(({ payload }) => {
        this.isQuestionWanted = payload;
      });
    channels.event(hostPageLeft).subscribe(() => {
      this.isWanted.next(false);
      this.isQuestionWanted = false;
    });
  }

  /** Resolves when the user may quit, if ever. A page that asks the user isn't hanging. */
  async consent(): Promise<void> {
    if (!this.isWanted.value && !this.isQuestionWanted) return;
    const answer$ = this.mainWindowService.notification$.pipe(ofBusType(NotificationConstants.appQuitAnswer));
    const consent$ = merge(
      answer$.pipe(filter(({ payload }) => payload)),
      timer(hangingAfterMs).pipe(takeUntil(answer$)),
    );
    const consented = firstValueFrom(consent$, { defaultValue: undefined });
    this.mainWindowService.notify(NotificationConstants.appQuitQuestion);
    await consented;
  }

  /** Resolves when the host is done, or has had its time. */
  async give(): Promise<void> {
    if (!this.isWanted.value) return;
    this.mainWindowService.notify(NotificationConstants.appQuitNotice);
    await firstValueFrom(race(this.isWanted.pipe(filter((isWanted) => !isWanted)), timer(patienceMs)));
  }
}
