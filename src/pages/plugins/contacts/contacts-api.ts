import { Injectable, inject } from '@angular/core';
import {
  combineLatest,
  distinctUntilChanged,
  EMPTY,
  filter,
  map,
  type Observable,
  of,
  retry,
  Subject,
  startWith,
  switchMap,
  tap,
} from 'rxjs';
import type { Contact, PresenceStatus, Sent } from '#shared/service-api/records';
import { scopes } from '#shared/service-api/scopes';
import { filterDefined } from '#shared/streams/filter-defined';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { NotificationsHubApi } from '../notifications-hub/notifications-hub-api';
import { pluginPaths } from '../registry/paths';
import { CORE_API } from '../registry/plugin-context';
import { FailureReporter } from '../service/failure-reporter';
import { itemsOf } from '../service/lists';
import { LiveData } from '../service/live-data';
import { named } from '../service/names';
import { ServiceClient } from '../service/service-client';
import { SettingsPluginApi } from '../settings/settings-plugin-api';
import { type NotificationHandler, presences, statusOf } from './presence';

export interface CurrentContact extends Contact {
  email: string;
  jid: string;
  pbxEnabled: boolean;
  messagingEnabled: boolean;
  presence: { status: PresenceStatus; statusTranslationKey: string; statusMessage?: string };
}

/** A settings item, since the service still says "away" at the next start of an application that was quit while idle. */
const awayWhileIdleKey = 'awayWhileIdle';
const awayRetryDelay = 5000;

function toCurrentContact(contact: Sent<Contact>): CurrentContact {
  const status = statusOf(contact);
  const email = contact.email ?? '';
  return {
    ...named(contact),
    email,
    jid: email,
    pbxEnabled: Boolean(contact.phoneNumber),
    messagingEnabled: true,
    presence: { status, statusTranslationKey: presences[status].textKey },
  };
}

@Injectable({ providedIn: 'root' })
export class ContactsApi {
  private readonly coreApi = inject(CORE_API);
  private readonly authentication = inject(AuthenticationPluginApi);
  private readonly settings = inject(SettingsPluginApi);
  private readonly service = inject(ServiceClient);
  private readonly failures = inject(FailureReporter);
  private readonly presenceEvents$ = inject(NotificationsHubApi).getNotifier(['presence']).notifications$;
  private readonly refusals = new Subject<void>();

  private readonly own: LiveData<CurrentContact | undefined> = new LiveData<CurrentContact | undefined>({
    name: 'the own contact',
    empty: undefined,
    load: this.service.request('ownContact').pipe(
      map((contact) => {
        if (!contact?.id) throw new Error('The answer holds no contact');
        // Who isn't to be disturbed stays so when a new connection or an event brings no presence.
        return toCurrentContact({ ...contact, presence: contact.presence || this.own.value?.presence });
      }),
    ),
    changes$: this.presenceEvents$.pipe(
      map(
        ({ contactId, presence }) =>
          (own) =>
            own?.id === contactId ? toCurrentContact({ ...own, presence: presence || own.presence }) : own,
      ),
    ),
  });

  readonly roster = new LiveData<Contact[]>({
    name: 'the contacts',
    empty: [],
    load: itemsOf(this.service.request('roster'), named),
    changes$: this.presenceEvents$.pipe(
      map(
        ({ contactId, presence }) =>
          (contacts) =>
            contacts.map((contact) => (contact.id === contactId ? { ...contact, presence } : contact)),
      ),
    ),
  });

  /** Says nothing while nobody is signed in. */
  readonly currentContact$: Observable<CurrentContact> = this.own.value$.pipe(distinctUntilChanged(), filterDefined());

  /** Repeats itself after a change that failed, which frees the button that asked for it. */
  readonly isSilentModeEnabled$: Observable<boolean> = this.refusals.pipe(
    startWith(undefined),
    switchMap(() =>
      this.own.value$.pipe(
        map((own) => own?.presence.status === 'dnd'),
        distinctUntilChanged(),
      ),
    ),
  );

  start(): void {
    this.authentication.registerT1Scopes([scopes.contacts]);
    // Who hears of a sign-in already finds the own contact, unless the service fails or is slow.
    this.own.follow(this.authentication.authorized$);
    this.authentication.registerPreparation(this.own.state$.pipe(map(({ status }) => status !== 'loading')));
    this.roster.follow();
    combineLatest([
      this.authentication.loggedIn$,
      this.settings.pluginsIdle$,
      this.own.value$.pipe(
        map((own) => own?.presence.status),
        distinctUntilChanged(),
      ),
    ])
      .pipe(switchMap(([loggedIn, idle, status]) => (loggedIn && status ? this.followIdleness(idle, status) : EMPTY)))
      .subscribe();
    this.coreApi.mainNavigationService.addDefaultTab(
      {
        iconSource: 'contacts',
        tooltipTextLocalizationKey: 'PLUGINS.CONTACTS.TITLE',
        navigationRoute: pluginPaths.contacts,
      },
      40,
    );
  }

  getCurrentContactOnce(): Observable<CurrentContact | undefined> {
    return of(this.own.value);
  }

  /** The user's own choice outlasts the end of an idle time. */
  setPresenceStatus(status: PresenceStatus, isUserChoice: boolean): void {
    if (isUserChoice) this.settings.removeSettingsItem(awayWhileIdleKey);
    this.sendPresence(status).subscribe({
      error: (error) => {
        this.failures.report('PLUGINS.CONTACTS.STATUS_FAILED', error);
        this.refusals.next();
      },
    });
  }

  getNotificationHandlerFor(status: PresenceStatus): NotificationHandler {
    return presences[status].handler;
  }

  /** The service pushes the presence of the whole roster; a contact on screen that is not in it was added since. */
  registerRosterContactsStream(visibleIds$: Observable<readonly string[]>): void {
    visibleIds$.subscribe((ids) => {
      const known = new Set(this.roster.value.map(({ id }) => id));
      if (ids.some((id) => !known.has(id))) this.roster.reload();
    });
  }

  /** The service ends a status with a time limit by itself: at each value, the own contact is asked for anew. */
  registerStatusDurationUpdates(updates$: Observable<unknown>): void {
    updates$.subscribe(() => this.own.reload());
  }

  private followIdleness(idle: boolean, status: PresenceStatus): Observable<unknown> {
    const keepTrying = retry({ delay: awayRetryDelay });
    if (idle && status === 'online') {
      this.settings.setSettingsItem(awayWhileIdleKey, true);
      return this.sendPresence('away').pipe(keepTrying);
    }
    if (idle || status !== 'away') return EMPTY;
    return this.settings.getSettingsItemOrDefaultWhenReady(awayWhileIdleKey, false).pipe(
      filter(Boolean),
      switchMap(() => this.sendPresence('online')),
      keepTrying,
    );
  }

  private sendPresence(status: PresenceStatus): Observable<unknown> {
    return this.service.send('setPresence', { status }).pipe(
      tap((answer) => {
        const granted = statusOf(answer ?? {});
        // What was accepted holds, also when the answer doesn't repeat it.
        const presence = { status: granted === 'unknown' ? status : granted };
        this.own.change((own) => own && toCurrentContact({ ...own, presence }));
      }),
    );
  }
}
