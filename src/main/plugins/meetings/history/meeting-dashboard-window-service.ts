/*
 * Opens the account pages in a window of their own and judges where that window may go. An event
 * with a login address opens it, or brings the present one to the front. Each navigation and
 * redirect is then sorted by destinationOf: account pages and recordings go ahead, and the others
 * are stopped and, where fitting, handed to the main window or the system's browser. Logout and
 * dispose close the window.
 */
import { join } from 'node:path';
import { map, merge, Subscription, switchMap } from 'rxjs';
import { withoutQuery } from '#shared/addresses/without-query';
import { meetingLogoutEvent, openWindowEvent, startMeetingByUrlEvent } from '#shared/channels/meetings';
import { ofBusType } from '#shared/channels/of-bus-type';
import type { ShellEvent } from '#shell';
import type { AppWindow } from '../../../window/app-window';
import { failedToHandle, guarded } from '../../guarded';
import { whileOpen } from '../../while-open';
import { WindowLabels } from '../constants';
import type { MeetingContext } from '../meeting-context';
import { destinationOf } from './address-rules';

/** Shows the meeting service's account pages, with past meetings and recordings, and keeps their window on them. */
export class MeetingDashboardWindowService {
  private readonly subscriptions = new Subscription();
  /**
   * Undefined while no dashboard is open; open relies on that to keep to a single window.
   */
  private window?: AppWindow;

  constructor(private readonly context: MeetingContext) {}

  initialize(): void {
    const { mainWindowService, loggerService: logger } = this.context;
    const { notification$, mainWindow$ } = mainWindowService;
    // Each request waits for a main window, whose size the dashboard takes over. With switchMap a
    // newer request replaces one that is still waiting, so only the latest login address is used.
    this.subscriptions.add(
      notification$
        .pipe(
          ofBusType(openWindowEvent),
          switchMap(({ payload: loginUrl }) => mainWindow$.pipe(map((mainWindow) => ({ loginUrl, mainWindow })))),
        )
        .subscribe(
          guarded(logger, failedToHandle(openWindowEvent), ({ loginUrl, mainWindow }) =>
            this.open(loginUrl, mainWindow),
          ),
        ),
    );
    this.subscriptions.add(notification$.pipe(ofBusType(meetingLogoutEvent)).subscribe(() => this.close()));
  }

  /**
   * Unsubscribes before closing, so that no late request opens the window again.
   */
  dispose(): void {
    this.subscriptions.unsubscribe();
    this.close();
  }

  private open(loginUrl: string, mainWindow: AppWindow): void {
    const { loggerService: logger, windowFactory, translationService, startupOptions, getAppPath } = this.context;
    logger.info('Creating new meeting dashboard window');
    // The login address is ignored in this case: the open window stays on the page it shows.
    if (this.window) {
      this.window.showAndFocus();
      return;
    }
    const [width, height] = mainWindow.getSize();
    const window = windowFactory({
      width,
      height,
      center: true,
      title: translationService.translate('MEETING_DASHBOARD_WINDOW_TITLE'),
      icon: join(getAppPath(), 'assets/images/meeting_window_icon.png'),
      label: WindowLabels.MeetingDashboard,
      webRtcRedirectionEnvironments: [],
    });
    this.window = window;
    window.setAppId('meetingdashboard.window');
    // Clears the field when the user closes the window too, so that the next request creates a new
    // one.
    whileOpen(window, () => {
      logger.info('Meeting Dashboard window is closed.');
      this.window = undefined;
    }).add(
      merge(window.willNavigate$, window.willRedirect$).subscribe(({ event: [navigation, url] }) =>
        this.decide(navigation, url),
      ),
    );
    // Asks the server for pages in the app's language as it is at opening; a later change of
    // language doesn't reach an open window.
    const headers = [{ header: 'Accept-Language', value: translationService.currentLanguage }];
    // The window logs a failed load, and shows the browser's page about it.
    window.open(loginUrl, startupOptions.openDevToolsFor.meetingDashboard, headers).catch(() => {});
  }

  /**
   * Returning without preventDefault is what lets a navigation through, so only account pages and
   * recordings get that far.
   */
  private decide(navigation: ShellEvent, url: string): void {
    const { loggerService: logger, configuration, mainWindowService, shellService } = this.context;
    const destination = destinationOf(url, configuration.historyHosts);
    if (destination === 'inside') return;
    // Must be called before the handler returns, as the navigation goes on otherwise. The cases
    // below only choose what happens instead.
    navigation.preventDefault();
    if (destination === 'invalid') {
      logger.warn('Url from Meeting Dashboard is not valid', { url: withoutQuery(url) });
    } else if (destination === 'meeting') {
      logger.info('Open meeting from Meeting Dashboard');
      // The full address goes to the main window, which starts the meeting; the dashboard stays
      // open where it was.
      mainWindowService.notify(startMeetingByUrlEvent, url);
    } else if (destination === 'logout') {
      logger.info('Logout click detected: close Meeting Dashboard window');
      this.close();
    } else {
      logger.info(`Trying to navigate to url which is not in white list: '${withoutQuery(url)}'`);
      // A page that navigates outside without an action by the user gets nothing: the address is
      // blocked above and no browser opens.
      if (!this.window?.takeUserAction()) return;
      shellService
        .openExternal(url)
        .catch(({ message }: Error) => logger.error('Failed to open external url', { errorMessage: message }));
    }
  }

  /**
   * Clears the field itself as well, so that an open right after it doesn't meet the disposed
   * window. With no window it does nothing.
   */
  private close(): void {
    this.window?.dispose();
    this.window = undefined;
  }
}
