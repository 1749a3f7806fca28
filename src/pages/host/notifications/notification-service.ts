/*
 * Takes records from the plugins' bus and passes each notice through a chain of checks before a
 * subclass shows it. A notice waits for the do-not-disturb state, then for the contact's presence
 * and an optional look-up of its payload, and is dropped if its call ends or the user signs out
 * meanwhile. Each notice runs in a stream of its own, so that many can wait side by side and a
 * failure stays with its notice. System records skip all this and are left to the subclass.
 */
import { inject } from '@angular/core';
import {
  BehaviorSubject,
  catchError,
  defaultIfEmpty,
  defer,
  EMPTY,
  filter,
  forkJoin,
  map,
  merge,
  mergeMap,
  type Observable,
  of,
  ReplaySubject,
  race,
  share,
  switchMap,
  take,
  takeLast,
  takeUntil,
  tap,
} from 'rxjs';
import { callIdOf, endsRinging } from '#shared/channels/ringing-calls';
import type { AppNotification } from '#shared/channels/types';
import { LoggerService } from '#shared/logging/logger-service';
import type { PresenceStatus } from '#shared/service-api/records';
import { filterDefined } from '#shared/streams/filter-defined';
import type { ApplicationSettings } from '../../plugins/settings/application-settings';
import { ContactsGateway } from '../gateways/contacts-gateway';
import { CoreGateway } from '../gateways/core-gateway';
import { SoundService } from '../sound/sound-service';
import { decideNotice, isNoticeable } from './notification-rules';

/** Enriches the payload of the notices it accepts before they are shown, as with a sender's name. */
export interface NotificationResolver {
  accept(notification: AppNotification): boolean;
  resolve(payload: unknown): Observable<unknown>;
}

const newMessageSound = 'New message.wav';

/** Splits the plugins' bus into system records and notices, and decides which notices reach the user. */
export abstract class NotificationService {
  protected readonly core = inject(CoreGateway);
  private readonly contacts = inject(ContactsGateway);
  private readonly sound = inject(SoundService);
  private readonly logger = inject(LoggerService);

  private readonly resolvers: NotificationResolver[] = [];
  private readonly initialized = new ReplaySubject<void>(1);
  /**
   * Counts the notices. Each takes the next number as its place, and a higher value tells it that
   * a newer one has come.
   */
  private readonly newestNotice = new BehaviorSubject(0);
  private settings?: ApplicationSettings;

  /**
   * Shared, so that the two public streams and the waiting notices' watch for the end of a call
   * use one subscription to the core.
   */
  private readonly bus$ = defer(() => this.core.notification$).pipe(share());

  readonly initialized$ = this.initialized.asObservable();
  readonly noticeableNotification$ = this.bus$.pipe(filter(({ type }) => isNoticeable(type)));
  readonly systemNotification$ = this.bus$.pipe(filter(({ type }) => !isNoticeable(type)));

  /**
   * The settings and the notices are subscribed to before customInitialization, in which a
   * subclass may announce that it is ready; what that sets off then finds the service listening.
   * The signal at the end is replayed to late subscribers.
   */
  initialize(): void {
    this.core.applicationSettings$.pipe(filterDefined()).subscribe((settings) => {
      this.settings = settings;
    });
    // The state is polled from its first subscriber on: the first call must not wait seconds for it.
    this.core.systemDoNotDisturb$.subscribe();
    this.noticeableNotification$.pipe(mergeMap((notice) => this.handle(notice))).subscribe();
    this.customInitialization();
    this.initialized.next();
    this.initialized.complete();
  }

  /** The resolver registered last is asked first. */
  registerNotificationResolver(resolver: NotificationResolver): void {
    this.resolvers.unshift(resolver);
  }

  abstract showNotification(notification: AppNotification): void;

  protected abstract customInitialization(): void;

  private handle(notice: AppNotification): Observable<unknown> {
    const place = this.newestNotice.value + 1;
    this.newestNotice.next(place);
    const superseded$ = this.newestNotice.pipe(
      filter((newest) => newest > place),
      map(() => undefined),
    );
    // A notice that arrives after the end of its call would ring for ever.
    const callId = callIdOf(notice);
    const callClosed$ = this.bus$.pipe(filter((record) => callId !== undefined && endsRinging(record, callId)));
    const signedOut$ = this.core.loggedIn$.pipe(filter((loggedIn) => !loggedIn));

    return this.core.systemDoNotDisturb$.pipe(
      take(1),
      filter((doNotDisturb) => !doNotDisturb),
      switchMap(() =>
        forkJoin({
          contact: this.contacts.currentContact$.pipe(take(1)),
          // Only a look-up that takes time gives way to a newer notice.
          resolved: race(this.resolve(notice), superseded$).pipe(take(1), filterDefined()),
        }),
      ),
      takeUntil(merge(callClosed$, signedOut$)),
      tap(({ contact, resolved }) => this.present(resolved, contact?.presence?.status)),
      catchError((error) => {
        this.logger.error('[NotificationService] Failed to handle notification', error, {
          notificationType: notice.type,
        });
        return EMPTY;
      }),
    );
  }

  private resolve(notice: AppNotification): Observable<AppNotification> {
    const { type, payload } = notice;
    // Within defer, an exception thrown by accept or resolve becomes an error of the stream, and
    // the notice falls back to its own payload. A look-up that never completes yields nothing,
    // since takeLast waits for the end.
    return defer(() => this.resolvers.find((resolver) => resolver.accept(notice))?.resolve(payload) ?? EMPTY).pipe(
      takeLast(1),
      defaultIfEmpty(payload),
      catchError((error) => {
        this.logger.error('[NotificationService] Failed to resolve notification', { error, notificationType: type });
        return of(payload);
      }),
      map((resolved) => ({ type, payload: resolved })),
    );
  }

  private present(notice: AppNotification, presence: PresenceStatus | undefined): void {
    this.logger.debug('NotificationService: onCanShowNotifications', { presence, notificationType: notice.type });
    const handler = presence && this.contacts.getNotificationHandlerFor(presence);
    // The settings are read now, not when the notice arrived, so a change made during the wait
    // counts.
    const { shouldShow, shouldPlay } = decideNotice(notice.type, handler, this.settings);
    this.logger.debug('NotificationService: onShowNotifications', { shouldShow, shouldPlay });
    if (shouldShow) this.showNotification(notice);
    if (shouldPlay) {
      this.sound.stop(newMessageSound);
      this.sound.playThrottled(newMessageSound, false);
    }
  }
}
