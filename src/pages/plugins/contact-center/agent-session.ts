/*
 * Runs one session of the agent application, from its store to its teardown. The constructor
 * creates the store with an interop object, `start` attaches the followers and asks for a token,
 * and the application answers through that object when it wants to be mounted, change its route,
 * share its session or leave. Both ways to end, `signOut` and `endBy`, meet in `end`, which does
 * the teardown once. From then on `isEnding` turns late callbacks away, and `ended` stops the
 * subscriptions.
 */
import { inject } from '@angular/core';
import { ReplaySubject, Subject, takeUntil } from 'rxjs';
import type { AgentRoute, KessaInteropService, MountedAgent } from '#agent';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { ofBusType } from '#shared/channels/of-bus-type';
import type { AgentLocation } from '#shared/contact-center/locator';
import { newGuid } from '#shared/values/new-guid';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { PluginBus } from '../bus/plugin-bus';
import { SwitchSessionService } from '../contact-center-shared/switch-session-service';
import { CORE_API } from '../registry/plugin-context';
import type { AgentModule } from './agent-module';
import { AgentWorkspace } from './agent-workspace';
import { injectHostInterop } from './host-interop';
import { injectInteractionNotices } from './interaction-notices';
import { injectQueuePhone } from './queue-phone';
import { injectTranscriptWindow } from './transcript-window';

export type SessionEnd = 'failed' | 'expired' | 'left';

/**
 * `onEnd` comes at most once, while the teardown is still under way. Whoever wants to begin
 * another session has to wait for `signOut` first.
 */
interface SessionListener {
  onRunning(): void;
  /** Not for a sign-out. */
  onEnd(end: SessionEnd): void;
}

/** One run of the agent application, with a store of its own. */
export class AgentSession {
  private readonly coreApi = inject(CORE_API);
  private readonly authorizator = inject(AuthenticationPluginApi).getCachedT1AuthorizedHttpClient().authorizator;
  private readonly bus = inject(PluginBus);
  private readonly workspace = inject(AgentWorkspace);
  private readonly sharedSession = inject(SwitchSessionService);

  /**
   * Replays its value, so a `takeUntil` that is subscribed after the end still stops at once.
   */
  private readonly ended = new ReplaySubject<void>(1);
  /**
   * The application gets these very subjects, as they are spread into the interop object. A
   * session fires just one of them: the one that the first call of `end` brings.
   */
  private readonly signals = {
    appQuit$: new Subject<void>(),
    logout$: new Subject<void>(),
    leave$: new Subject<void>(),
  };
  private readonly telLinkPhoneNumber$ = new Subject<string>();
  private readonly phone = injectQueuePhone(this.ended);
  private readonly transcript = injectTranscriptWindow(this.ended);
  private readonly app: ReturnType<AgentModule['createAppStore']>;
  /**
   * In the order in which they were sent. `onSignInFailed` reads from it whether a retry has
   * already been made.
   */
  private readonly sentTokens: string[] = [];
  private mounted?: MountedAgent;
  private removeBars?: () => void;
  /**
   * Set by the application, and read when it calls `leave`: the same call then ends the session as
   * 'expired' instead of 'left'.
   */
  private isExpired = false;
  private isShared = false;
  /**
   * Set before the teardown begins, whereas `ending` keeps its promise, so that a `signOut` during
   * an end that the application asked for waits for that same teardown.
   */
  private isEnding = false;
  private ending?: Promise<void>;

  /**
   * Needs an injection context, because the fields and the `inject...` helpers look up their
   * services during construction.
   */
  constructor(
    private readonly agent: AgentModule,
    private readonly location: AgentLocation,
    private readonly listener: SessionListener,
  ) {
    // Later entries win. `idleInterop` therefore has to come first: it fills in only what none of
    // the following parts provides.
    const kessaInterop: KessaInteropService = {
      ...agent.idleInterop,
      ...injectHostInterop(agent, this.ended),
      ...injectInteractionNotices(),
      ...this.phone.interop,
      ...this.signals,
      telLinkPhoneNumber$: this.telLinkPhoneNumber$,
      setTokenHasExpired: () => this.onSignInFailed(),
      finishAuthorization: () => this.mount(),
      navigate: async (route) => this.navigate(route),
      showCca: () => this.workspace.open(),
      setSoapSessionStatus: (hasSession) => this.share(hasSession),
      setSoapSessionExpired: (isExpired) => (this.isExpired = isExpired),
      leave: () => this.endBy(this.isExpired ? 'expired' : 'left', this.signals.leave$),
    };
    this.app = agent.createAppStore({ kessaInterop });
  }

  start(): void {
    const { agent, app, location } = this;
    agent.setStore(app.store);
    agent.startMirrowModeApp(app.store, location);
    app.store.subscribe(() => this.passToastOn());
    this.phone.follow(agent, app.store);
    this.transcript.follow(agent, app.store);

    // Not `appBeforeQuit`: the page also says that when something tries to lead it away, and then lives on.
    this.bus.notification$
      .pipe(ofBusType(NotificationConstants.appQuitNotice), takeUntil(this.ended))
      .subscribe(() => this.endBy('left', this.signals.appQuit$));
    this.bus.notify(NotificationConstants.appQuitNoticeWanted, true);
    // Last, because an observable may answer within `subscribe`, and by then the followers and the
    // quit listener have to be attached.
    this.signIn();
  }

  get isWritingEmail(): boolean {
    return this.agent.selectIsWritingEmail(this.app.store.getState());
  }

  /** From its answer until its wrap-up is over. */
  get hasCall(): boolean {
    // Without a call the mode is undefined, and a call that nobody has answered yet has one of the
    // incoming modes. Neither counts.
    const mode = this.agent.selectFirstCallMode(this.app.store.getState());
    return !this.isEnding && mode !== undefined && !this.agent.INCOMING_MODES.includes(mode);
  }

  get hasChats(): boolean {
    return !this.isEnding && this.agent.selectHasChats(this.app.store.getState());
  }

  get isClassifying(): boolean {
    return !this.isEnding && this.agent.selectIsClassificationEdited(this.app.store.getState());
  }

  /** Resolves when the service has been told and nothing of the application runs any more. */
  signOut(): Promise<void> {
    return this.end(this.signals.logout$);
  }

  /** Offers the number in the dial-out view, or says that there is none. */
  openTelLink(phoneNumber: string): void {
    this.telLinkPhoneNumber$.next(phoneNumber);
  }

  private signIn(refusedToken?: string): void {
    const { phoneNumber, podId } = this.location;
    this.authorizator.tryGetToken(refusedToken).subscribe({
      next: ({ accessToken }) => {
        // The token can arrive after the end has begun. Sending it then would sign in an
        // application that is being taken down.
        if (this.isEnding) return;
        this.sentTokens.push(accessToken);
        const { setMirrowAuthenticationRequested } = this.agent.authentication.actions;
        this.app.store.dispatch(setMirrowAuthenticationRequested({ accessToken, phoneNumber, podId }));
      },
      error: () => this.endBy('failed', this.signals.logout$),
    });
  }

  /** The application blames the token for every failure. A second fresh one would not help. */
  private onSignInFailed(): void {
    // After one failure the list is [A], so `second` is undefined and A is handed back as refused.
    // If B fails as well, the list is [A, B] and the session ends as 'failed'.
    const [refused, second] = this.sentTokens;
    if (second) this.endBy('failed', this.signals.logout$);
    else this.signIn(refused);
  }

  private mount(): void {
    if (this.isEnding || this.mounted) return;
    // Gives the element its place in the page first, in the screen's container or else in the
    // hidden waiting room, so the application can be mounted while another area is shown.
    this.workspace.place();
    this.mounted = this.agent.mountAgent(this.app.store, this.workspace.element);
    const { agent, app, workspace, phone } = this;
    // A function, not a value: the screen may borrow and return the element many times after the
    // bars are mounted.
    const isInView = () => workspace.isShown;
    this.removeBars = agent.mountFrameBars(app.store, workspace.barsElement, { phone, isInView });
    this.listener.onRunning();
  }

  private navigate(route: AgentRoute): void {
    if (this.isEnding) return;
    // Before `mount` there is no view to change, but the workspace notes the route all the same.
    this.mounted?.showRoute(route);
    this.workspace.noteRoute(route);
  }

  /** With the supervisor modules and product analytics. Every keep-alive repeats that there is a session. */
  private share(hasSession: boolean): void {
    const session = hasSession && !this.isEnding ? this.agent.selectSession(this.app.store.getState()) : undefined;
    // Only a change goes on. For true, true, false the session is published, then nothing happens,
    // then undefined is published.
    if (this.isShared === (session !== undefined)) return;
    this.isShared = session !== undefined;
    const info = session && {
      sessionId: session.sessionId ?? '',
      dashboardConfigUrl: session.dashboardConfigUrl ?? '',
      monitoringApiUrl: session.monitoringApiUrl ?? '',
      monitoringHubUrl: session.monitoringHubUrl ?? '',
      agentTimeZone: session.agentTimeZone ?? '',
      companyTimeZone: session.companyTimeZone ?? '',
    };
    this.sharedSession.publish(info);
    this.coreApi.analyticsChanges.updateRole('agent', this.isShared);
    // A session without a monitoring hub address belongs to an agent who is no supervisor. When
    // the session is withdrawn, `info` is undefined and both roles are switched off.
    this.coreApi.analyticsChanges.updateRole('supervisor', Boolean(info?.monitoringHubUrl));
  }

  private passToastOn(): void {
    const toast = this.agent.selectToast(this.app.store.getState());
    // This runs on every change of the store, also on the one that `clear` below causes. That
    // nested run has to find no toast and stop here, or it would go round for ever.
    if (!toast || this.isEnding) return;
    const { key, text, type, ttl } = toast;
    const { languageService, toastNotificationService: toasts } = this.coreApi;
    const content = key ? () => this.agent.translateToast(key, languageService.getCurrentLanguage()) : text;
    // The key doubles as the id, so a later toast with the same key but no text takes the shown
    // one away.
    if (text) toasts.add({ id: key ?? newGuid(), content, type, ttl });
    else toasts.remove(key ?? '');
    this.app.store.dispatch(this.agent.toast.actions.clear());
  }

  private endBy(end: SessionEnd, signal: Subject<void>): void {
    // `signOut` goes straight to `end`, so the listener hears only of ends that it did not ask for
    // itself.
    if (this.isEnding) return;
    void this.end(signal);
    this.listener.onEnd(end);
  }

  private end(signal: Subject<void>): Promise<void> {
    this.isEnding = true;
    // A second call gets the first promise, and its signal is ignored. Errors are logged, not
    // passed on, so a failed teardown does not keep the next session from starting.
    this.ending ??= this.clear(signal)
      .catch((error) => this.coreApi.logger.error('[ContactCenter] Failed to end the session', { error }))
      .finally(() => {
        // Only once `clear` has settled, so that whatever the signal sets off in the application
        // is not cut short before that.
        this.app.saga.cancel();
        this.bus.notify(NotificationConstants.appQuitNoticeWanted, false);
      });
    return this.ending;
  }

  private async clear(signal: Subject<void>): Promise<void> {
    // Runs before the first `await`, so the other modules lose the session at once, within the
    // call that ends it.
    this.share(false);
    this.workspace.noteRoute(undefined);
    // The worker that asks for the end, if one does, finishes its step first.
    await Promise.resolve();
    // The order matters: the application hears the signal while its view and the followers are
    // still there, then the followers stop, and then the view and the bars go.
    signal.next();
    this.ended.next();
    this.mounted?.unmount();
    this.removeBars?.();
    await this.agent.clearSession();
  }
}
