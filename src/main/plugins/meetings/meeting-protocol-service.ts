/*
 * Receives links with the meeting prefix and waits for the first known sign-in status before
 * deciding on them. For a signed-in user it stops there; otherwise the link is turned into a
 * meeting, checked against the allowed domains and queued for the host. A newer link replaces one
 * that still waits.
 */
import { map, Subject, Subscription, switchMap } from 'rxjs';
import { withoutQuery } from '#shared/addresses/without-query';
import {
  meetingCantLoadEvent,
  meetingHandleLaunchToken,
  openMeetingWithoutAuthorization,
} from '#shared/channels/meetings';
import { createPrefixedLogger, type Logger } from '#shared/logging/prefixed-logger';
import { meetingOfLink } from '#shared/meetings/meeting-address';
import { takeOne } from '#shared/streams/take-one';
import type { MeetingContext } from './meeting-context';

/** Takes the meeting links of a user who isn't signed in. Those of one who is go to the host like any other link. */
export class MeetingProtocolService {
  private readonly logger: Logger;
  /**
   * EMPTY lets dispose run without harm even if initialize was not called.
   */
  private subscription = Subscription.EMPTY;

  constructor(private readonly context: MeetingContext) {
    this.logger = createPrefixedLogger('[Desktop ProtocolService]:', context.loggerService);
  }

  initialize(): void {
    const { authenticationService, protocolService, configuration } = this.context;
    const links = new Subject<string>();
    this.subscription = links
      .pipe(
        switchMap((link) => {
          this.logger.info('Start processing meeting protocol handling', withoutQuery(link));
          return authenticationService.authenticationStatus$.pipe(
            takeOne((status) => status !== 'NotInitialized'),
            map((status) => ({ link, status })),
          );
        }),
      )
      .subscribe(({ link, status }) => {
        if (status === 'Authenticated')
          this.logger.info('Stop processing meeting protocol handling, app is authorized');
        else this.handOver(link);
      });
    // Registered after the subscription, because a Subject drops values that come while nobody
    // listens.
    protocolService.registerMainProcessProtocol({
      prefix: configuration.meetingProtocol,
      handlePayload: (link) => links.next(link),
    });
  }

  dispose(): void {
    this.subscription.unsubscribe();
  }

  private handOver(link: string): void {
    const { configuration, hostQueue, translationService } = this.context;
    const meeting = meetingOfLink(link, translationService.currentLanguage);
    if (!meeting || !configuration.isTrusted(meeting.loginUrl)) {
      this.logger.warn('The link leads to no meeting of this service', withoutQuery(link));
      // The link's own values come first and a parsed meeting overrides them; spreading undefined
      // adds nothing. So 'no address?key=secret' goes out with the id 'no address' and the whole
      // link as loginUrl.
      hostQueue.notify(meetingCantLoadEvent, { meetingId: withoutQuery(link), loginUrl: link, title: '', ...meeting });
      return;
    }
    const { loginUrl } = meeting;
    this.logger.info('Start processing launch token', { loginUrl: withoutQuery(loginUrl) });
    // The host gets the address for the launch token before the request to open the meeting. The
    // queue keeps this order even if both are held.
    hostQueue.notify(meetingHandleLaunchToken, { loginUrl });
    hostQueue.notify(openMeetingWithoutAuthorization, meeting);
  }
}
