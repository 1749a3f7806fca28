/*
 * Turns links and codes into meetings, asks over the bus for their windows, and keeps the windows
 * map in step with the messages that come back. A meeting enters the map as 'opening' when it is
 * joined, becomes 'open' once loaded, and is removed when it is left, has ended or can't load.
 * Whether the map is empty decides if the user counts as being in a meeting and if renewed tokens
 * are passed on. start() makes all the subscriptions, so none of this is followed before it has
 * run.
 */
import { Injectable, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { TranslocoService } from '@jsverse/transloco';
import { distinctUntilChanged, filter, NEVER, of, skip } from 'rxjs';
import * as bus from '#shared/channels/meetings';
import { ofBusType } from '#shared/channels/of-bus-type';
import { isMeetingServiceAddress, meetingOfLink } from '#shared/meetings/meeting-address';
import type { Meeting } from '#shared/service-api/records';
import { scopes } from '#shared/service-api/scopes';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { PluginBus } from '../bus/plugin-bus';
import { pluginPaths } from '../registry/paths';
import { CORE_API, injectConfiguration } from '../registry/plugin-context';
import { Today } from '../screens/today';
import { FailureReporter } from '../service/failure-reporter';
import { itemsOf } from '../service/lists';
import { LiveData } from '../service/live-data';
import { ServiceClient } from '../service/service-client';

/** Asks the main process for the meetings' windows, and follows what becomes of them. */
@Injectable({ providedIn: 'root' })
export class MeetingApi {
  private readonly coreApi = inject(CORE_API);
  private readonly configuration = injectConfiguration('plenova').plugin;
  private readonly authentication = inject(AuthenticationPluginApi);
  private readonly bus = inject(PluginBus);
  private readonly service = inject(ServiceClient);
  private readonly failures = inject(FailureReporter);
  private readonly translations = inject(TranslocoService);
  private readonly router = inject(Router);
  private readonly today = inject(Today);
  /**
   * Stays false until start() has subscribed to loggedIn$; while it is false, joining works as for
   * a guest, without a token.
   */
  private isSignedIn = false;

  /**
   * NEVER means that no pushed change feeds this list; start() asks for the reload on a new day.
   * The title falls back with ||, so an empty one is replaced as well, while the organizer's ??
   * only fills in null or undefined.
   */
  readonly meetings = new LiveData<Meeting[]>({
    name: 'the meetings',
    empty: [],
    load: itemsOf(this.service.request('meetings'), ({ title, organizer, ...meeting }) => ({
      ...meeting,
      title: title || this.configuration.meetingModuleName,
      organizer: organizer ?? '',
    })),
    changes$: NEVER,
  });

  /** By the meeting's id: its address without a query. */
  readonly windows = signal<ReadonlyMap<string, 'opening' | 'open'>>(new Map());

  /**
   * Meant to run once: a second call would subscribe again, and each message would be handled
   * twice.
   */
  start(): void {
    this.authentication.registerT1Scopes([scopes.meetings]);
    this.authentication.loggedIn$.subscribe((isSignedIn) => (this.isSignedIn = isSignedIn));
    this.authentication.logout$.subscribe(() => this.bus.notify(bus.meetingLogoutEvent));
    this.meetings.follow();
    // The list is that of one day.
    this.today.start$.pipe(skip(1)).subscribe(() => this.meetings.reload());
    this.followWindows();
    this.takeLinks();
    this.passTokensOn();
    this.coreApi.mainNavigationService.addDefaultTab(
      {
        iconSource: 'video',
        tooltipTextLocalizationKey: 'PLUGINS.MEETINGS.TITLE',
        navigationRoute: pluginPaths.plenova,
      },
      35,
    );
  }

  /** @param link An address or a meeting's code. @returns Nothing when it leads to no meeting of this service. */
  meetingOf(link: string) {
    // Only letters, digits, underscores and hyphens make a code: with the host vossa.com,
    // 'standup' becomes 'vossa.com/standup'. Anything with a dot or a slash is taken as an
    // address, and empty input stays as it is.
    const address = /^[\w-]+$/.test(link) ? `${this.configuration.meetingHost}/${link}` : link;
    // Removes the application's own protocol where there is one; a link with https is left alone.
    const withoutScheme = address.replace(`${this.configuration.meetingProtocol}://`, '');
    const meeting = meetingOfLink(withoutScheme, this.translations.getActiveLang());
    // A link that can be read must also belong to the allowed domains, so foreign and unreadable
    // links give the same undefined.
    return meeting && this.isOurs(meeting.loginUrl) ? meeting : undefined;
  }

  /** Opens the meeting's window, or brings it to the front. */
  async join(link: string, title = this.configuration.meetingModuleName): Promise<void> {
    const meeting = this.meetingOf(link);
    if (!meeting) return this.failures.report('PLUGINS.MEETINGS.FOREIGN_LINK');
    // Set before the token is awaited, so the screens show the opening at once. A meeting already
    // in the map keeps its state, as going back from 'open' to 'opening' would take another loaded
    // message to undo.
    if (!this.windows().has(meeting.meetingId)) this.setWindow(meeting.meetingId, 'opening');
    try {
      const authToken = this.isSignedIn ? await this.authentication.getAccessToken() : undefined;
      this.bus.notify(bus.startMeetingEvent, { ...meeting, title, authToken });
    } catch (error) {
      // Without a start message no reply would come to remove the entry, and the meeting would
      // count as running.
      this.setWindow(meeting.meetingId, undefined);
      this.failures.report('PLUGINS.MEETINGS.CANNOT_LOAD', error);
    }
  }

  /** Asks too, for the next time: a meeting whose page needs a sign-in has closed without a word. */
  isInMeeting(): boolean {
    // The replies arrive later through followWindows, so they can't affect the result of this
    // call. After a silent close the first call still says true, and a later one false once the
    // reply is in.
    for (const meetingId of this.windows().keys()) this.bus.notify(bus.checkMeetingEvent, { meetingId });
    return this.windows().size > 0;
  }

  leave(meetingId: string): void {
    // The map isn't touched here; the entry goes when the message that the meeting was left or has
    // ended arrives.
    this.bus.notify(bus.endMeetingEvent, { meetingId });
  }

  openHistory(): void {
    this.service.request('meetingHistoryLogin').subscribe({
      next: ({ loginUrl }) => this.bus.notify(bus.openWindowEvent, loginUrl),
      error: (error) => this.failures.report('PLUGINS.MEETINGS.HISTORY_FAILED', error),
    });
  }

  private isOurs(address: string): boolean {
    return isMeetingServiceAddress(address, this.configuration.meetingProtocolAllowedDomains);
  }

  private setWindow(meetingId: string, state: 'opening' | 'open' | undefined): void {
    // Signals compare by reference, so changing the map in place would notify nobody. Hence the
    // copy for each change.
    const windows = new Map(this.windows());
    if (state) windows.set(meetingId, state);
    else windows.delete(meetingId);
    this.windows.set(windows);
  }

  private followWindows(): void {
    const { notification$ } = this.bus;
    notification$
      .pipe(ofBusType(bus.meetingLoadedSuccessfullyEvent))
      .subscribe(({ payload }) => this.setWindow(payload.meetingId, 'open'));
    // Handles meetingCantLoadEvent as well. Being subscribed before the handler below, it has
    // removed the entry by the time the user is told.
    notification$
      .pipe(ofBusType(bus.meetingLeftEvent, bus.meetingEndedEvent, bus.meetingCantLoadEvent))
      .subscribe(({ payload }) => this.setWindow(payload.meetingId, undefined));
    notification$.pipe(ofBusType(bus.meetingCantLoadEvent)).subscribe(async ({ payload }) => {
      // A guest is taken to the join screen before the failure is reported; for a signed-in user
      // nothing is navigated.
      await this.showJoinScreenToGuest();
      this.failures.report(`PLUGINS.MEETINGS.${this.isOurs(payload.loginUrl) ? 'CANNOT_LOAD' : 'FOREIGN_LINK'}`);
    });
  }

  private takeLinks(): void {
    const { notification$ } = this.bus;
    notification$.pipe(ofBusType(bus.startMeetingByUrlEvent)).subscribe(({ payload }) => this.join(payload));
    notification$.pipe(ofBusType(bus.openMeetingWithoutAuthorization)).subscribe(({ payload }) => {
      // Neither promise is awaited: the join doesn't wait for the screen, and its own failures are
      // reported inside join().
      void this.showJoinScreenToGuest();
      void this.join(payload.loginUrl);
    });
    const handlePayload = (link: string) => {
      void this.join(link);
      // The meeting has its own window, so the main window still goes to the user's page.
      return of(false);
    };
    this.coreApi.protocolService.registerProtocols([{ prefix: this.configuration.meetingProtocol, handlePayload }]);
  }

  private async showJoinScreenToGuest(): Promise<void> {
    if (!this.isSignedIn) await this.router.navigate(['/authentication', pluginPaths.joinMeeting]);
  }

  private passTokensOn(): void {
    // The order of the two operators matters. Tokens that come while no window is open are dropped
    // before distinctUntilChanged can remember them, so the same token still gets through once a
    // meeting has opened. The other way round it would be swallowed as a repeat.
    this.authentication.accessToken$
      .pipe(
        filter(() => this.windows().size > 0),
        distinctUntilChanged(),
      )
      .subscribe((token) => this.bus.notify(bus.AuthEvents.AuthTokenUpdated, token));
  }
}
