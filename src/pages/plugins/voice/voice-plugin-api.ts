import { Injectable, inject } from '@angular/core';
import {
  BehaviorSubject,
  combineLatest,
  distinctUntilChanged,
  map,
  type Observable,
  pairwise,
  Subject,
  startWith,
} from 'rxjs';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { ofBusType } from '#shared/channels/of-bus-type';
import type { Call } from '#shared/service-api/records';
import { scopes } from '#shared/service-api/scopes';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import type { SignInFailure } from '../authentication/sign-in-failure';
import { PluginBus } from '../bus/plugin-bus';
import { ContactsApi } from '../contacts/contacts-api';
import { NotificationsHubApi } from '../notifications-hub/notifications-hub-api';
import { pluginPaths } from '../registry/paths';
import { CORE_API } from '../registry/plugin-context';
import { FailureReporter } from '../service/failure-reporter';
import { itemsOf } from '../service/lists';
import { LiveData } from '../service/live-data';
import { withSender } from '../service/names';
import { ServiceClient } from '../service/service-client';
import { advance, callRecords, isOngoing } from './call-states';

const callModes = ['clickToCall', 'webRtc'] as const;

export type CallMode = (typeof callModes)[number];
export type CallAction = 'answerCall' | 'declineCall' | 'hangUpCall';

const callModeKey = 'callMode';
const ringSound = 'Ring.wav';
const conflict = 409;

@Injectable({ providedIn: 'root' })
export class VoicePluginApi {
  private readonly coreApi = inject(CORE_API);
  private readonly authentication = inject(AuthenticationPluginApi);
  private readonly bus = inject(PluginBus);
  private readonly contacts = inject(ContactsApi);
  private readonly service = inject(ServiceClient);
  private readonly failures = inject(FailureReporter);

  /** Newest first, the finished ones too. */
  readonly calls = new LiveData<Call[]>({
    name: 'the calls',
    empty: [],
    load: itemsOf(this.service.request('calls'), withSender),
    changes$: inject(NotificationsHubApi)
      .getNotifier(['call'])
      .notifications$.pipe(map(({ call }) => advance(call))),
  });

  readonly ongoingCalls$ = this.calls.value$.pipe(map((calls) => calls.filter(isOngoing)));

  private readonly yieldedCallId = new BehaviorSubject<string | undefined>(undefined);
  /** The ongoing calls that get a card and a place in the calls panel. The oldest first: its buttons stay in their place. */
  readonly shownCalls$ = combineLatest([this.ongoingCalls$, this.yieldedCallId]).pipe(
    map(([calls, yieldedId]) =>
      calls.filter(({ queueCall }) => !queueCall || queueCall.callId !== yieldedId).toReversed(),
    ),
  );

  private readonly refusedHangUps = new Subject<SignInFailure>();
  /** A refused session lasts through the work, and only the next one can end such a call. */
  readonly refusedHangUp$ = this.refusedHangUps.asObservable();

  private readonly callModeChosen = new Subject<void>();
  readonly callMode$: Observable<CallMode | undefined> = this.callModeChosen.pipe(
    startWith(undefined),
    map(() => callModes.find((mode) => mode === this.coreApi.storageService.get(callModeKey))),
    distinctUntilChanged(),
  );
  readonly isUnknownCallMode$ = this.callMode$.pipe(map((mode) => mode === undefined));

  start(): void {
    this.authentication.registerT1Scopes([scopes.voice]);
    this.calls.follow();
    // From the list and not from the events: a call may begin or end while the connection is down.
    this.shownCalls$.pipe(pairwise()).subscribe(([before, now]) => {
      for (const record of callRecords(before, now)) this.bus.publish(record);
    });
    this.bus.notification$
      .pipe(ofBusType(NotificationConstants.answerCall, NotificationConstants.declineCall))
      .subscribe(({ type, payload }) => {
        if (payload === this.yieldedCallId.value) return;
        this.act(type === NotificationConstants.answerCall ? 'answerCall' : 'declineCall', String(payload));
      });
    this.ring();
    this.coreApi.startupNavigationService.registerStartupNavigationPage({
      order: 1,
      url: pluginPaths.callModeSelection,
      shouldNavigate$: this.isUnknownCallMode$,
      interactionCompleted$: this.callModeChosen,
    });
  }

  /** It belongs to this computer, and outlasts a sign-out. */
  chooseCallMode(mode: CallMode): void {
    this.coreApi.storageService.set(callModeKey, mode);
    this.callModeChosen.next();
  }

  /** Leaves the call that a queue puts through under this id to the contact center, which has a card and a bar for it. */
  yieldQueueCall(callId: string | undefined): void {
    this.yieldedCallId.next(callId);
  }

  act(action: CallAction, callID: string): void {
    this.service.request(action, { callId: callID }).subscribe({
      next: (call) => this.calls.change(advance(call)),
      error: (error) => {
        // The call has moved on by itself, or this was a second click.
        if (error?.status === conflict) return this.calls.reload();
        if (action === 'hangUpCall' && error?.reason === 'expired') return this.refusedHangUps.next(error);
        this.failures.report('PLUGINS.VOICE.ACTION_FAILED', error);
        // After a click in the popup, the report and the call that still rings would be out of sight.
        this.bus.notify(NotificationConstants.selectCall, callID);
      },
    });
  }

  private ring(): void {
    const { soundService, desktopState } = this.coreApi;
    combineLatest([
      this.ongoingCalls$,
      this.contacts.currentContact$,
      desktopState.systemDoNotDisturb$.pipe(startWith(false)),
    ])
      .pipe(
        map(
          ([calls, { presence }, doNotDisturb]) =>
            calls.length > 0 &&
            calls.every(({ state }) => state === 'ringing') &&
            !doNotDisturb &&
            this.contacts.getNotificationHandlerFor(presence.status).sound.call,
        ),
        distinctUntilChanged(),
      )
      .subscribe((rings) => (rings ? soundService.playThrottled(ringSound) : soundService.stop(ringSound)));
  }
}
