/*
 * Keeps the tray icon's tooltip in step with the counters of missed events. Counters and tray are
 * combined, so a change of either writes the text anew, and an undefined tray is skipped.
 */
import { combineLatest, Subject, type Subscription } from 'rxjs';
import { missedCalls, unreadChats, unreadCompanySms, voicemailUnreadChanged } from '#shared/channels/missed-events';
import type { Tray } from '#shell';
import type { EventCounters, MissedEventsService } from '../../taskbar/missed-events-service';
import { translationService } from '../../translation/translation-service';

const lines = [
  [unreadChats, 'UNREAD_CONVERSATION'],
  [unreadCompanySms, 'UNREAD_COMPANY_SMS'],
  [missedCalls, 'MISSED_CALL'],
  [voicemailUnreadChanged, 'UNREAD_VOICEMAIL'],
] as const;

/** Tells on the tray icon what the badge's number consists of. */
export class TrayTooltipService {
  /**
   * A plain Subject keeps no value: a tray set before initialize() has subscribed is lost, so
   * initialize() must come first.
   */
  private readonly tray = new Subject<Tray | undefined>();
  private subscription?: Subscription;

  constructor(
    private readonly missedEventsService: MissedEventsService,
    private readonly appName: string,
  ) {}

  initialize(): void {
    this.subscription = combineLatest([this.missedEventsService.eventCounters$, this.tray]).subscribe(
      ([counters, tray]) => tray?.setTooltip(this.tooltip(counters)),
    );
  }

  setTray(tray: Tray | undefined): void {
    this.tray.next(tray);
  }

  dispose(): void {
    this.subscription?.unsubscribe();
  }

  private tooltip(counters: EventCounters): string {
    const counted = lines.flatMap(([type, key]) => {
      const count = counters[type];
      // An empty array drops the line in flatMap. For missed calls, 1 takes MISSED_CALL and 3
      // takes MISSED_CALL_PLURAL; with all counts at 0, only the application's name remains.
      return count === 0 ? [] : translationService.translate(count > 1 ? `${key}_PLURAL` : key, { count });
    });
    return [this.appName, ...counted].join('\n');
  }
}
