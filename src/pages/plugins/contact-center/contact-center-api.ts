import { Injectable, Injector, inject, runInInjectionContext, signal } from '@angular/core';
import { TranslocoService } from '@jsverse/transloco';
import { BehaviorSubject, distinctUntilChanged, filter, map, type Observable, of, switchMap, take } from 'rxjs';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { ofBusType } from '#shared/channels/of-bus-type';
import type { AgentLocation } from '#shared/contact-center/locator';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { PluginBus } from '../bus/plugin-bus';
import { DialogService } from '../dialogs/dialog-service';
import { pluginPaths } from '../registry/paths';
import { CORE_API } from '../registry/plugin-context';
import { AgentLocator } from './agent-locator';
import type { AgentModule } from './agent-module';
import type { AgentSession, SessionEnd } from './agent-session';
import { AgentWorkspace } from './agent-workspace';
import { phoneNumberOf } from './tel-link';

export type AgentPhase = 'no-agent' | 'starting' | 'running' | SessionEnd;

/** What the agent is told of a session that is over, and the button that begins another. */
export const endTexts: Record<SessionEnd, { textKey: string; actionKey: string }> = {
  failed: { textKey: 'PLUGINS.CONTACT_CENTER.FAILED', actionKey: 'PLUGINS.CONTACT_CENTER.TRY_AGAIN' },
  expired: { textKey: 'PLUGINS.CONTACT_CENTER.EXPIRED', actionKey: 'PLUGINS.CONTACT_CENTER.SIGN_IN' },
  left: { textKey: 'PLUGINS.CONTACT_CENTER.LEFT', actionKey: 'PLUGINS.CONTACT_CENTER.SIGN_IN' },
};

const unsentEmail = {
  heading: 'PLUGINS.CONTACT_CENTER.DISCARD_EMAIL',
  text: 'PLUGINS.CONTACT_CENTER.DISCARD_EMAIL_HINT',
  confirm: 'PLUGINS.CONTACT_CENTER.DISCARD',
};

const openChats = {
  heading: 'PLUGINS.CONTACT_CENTER.END_CHATS_HEADING',
  text: 'PLUGINS.CONTACT_CENTER.END_CHATS_HINT',
  confirm: 'PLUGINS.CONTACT_CENTER.END_CHATS',
};

const unsavedClassification = {
  heading: 'PLUGINS.CONTACT_CENTER.DISCARD_CLASSIFICATION',
  text: 'PLUGINS.CONTACT_CENTER.DISCARD_CLASSIFICATION_HINT',
  confirm: 'PLUGINS.CONTACT_CENTER.DISCARD',
};

const toastId = 'contact-center-session';
const patienceMs = 5000;

/** Runs the agent application for a user who is an agent, from sign-in to sign-out, whatever area is shown. */
@Injectable({ providedIn: 'root' })
export class ContactCenterApi {
  private readonly coreApi = inject(CORE_API);
  private readonly authentication = inject(AuthenticationPluginApi);
  private readonly bus = inject(PluginBus);
  private readonly dialogs = inject(DialogService);
  private readonly locator = inject(AgentLocator);
  private readonly workspace = inject(AgentWorkspace);
  private readonly translations = inject(TranslocoService);
  private readonly injector = inject(Injector);
  private readonly location = new BehaviorSubject<AgentLocation | undefined>(undefined);
  /** Once there has been a session. */
  private agent?: AgentModule;
  private session?: AgentSession;
  private question?: Promise<boolean>;
  /** Of a telephone link that came during the sign-in. An empty one is told of. */
  private linkedNumber?: string;
  private lateNotice?: ReturnType<typeof setTimeout>;
  /** The agent application holds one session at a time, so each begins when the one before it has ended. */
  private turns = Promise.resolve();

  readonly phase = signal<AgentPhase>('starting');

  start(): void {
    this.authentication.loggedIn$
      .pipe(
        switchMap((loggedIn) => {
          this.phase.set('starting');
          return loggedIn ? this.locator.locate(() => this.tellWhenLate()) : of(undefined);
        }),
      )
      .subscribe((location) => this.follow(location));
    this.leaveDraftsToTheirWriter();

    const { openCcaCall, openCcaChat, openCcaEmail } = NotificationConstants;
    this.bus.notification$
      .pipe(ofBusType(openCcaCall, openCcaChat, openCcaEmail))
      .subscribe(() => this.workspace.open());

    this.handleTelLinks();

    this.coreApi.mainNavigationService.addDefaultTab(
      {
        iconSource: 'headset',
        tooltipTextLocalizationKey: 'PLUGINS.CONTACT_CENTER.TITLE',
        navigationRoute: pluginPaths.contactCenter,
        isVisible$: this.location.pipe(map((location) => location !== undefined)),
      },
      50,
    );
  }

  /** What would be lost or left with the session. */
  get hasWork(): boolean {
    const { hasCall, isWritingEmail, hasChats, isClassifying } = this.session ?? {};
    return [hasCall, isWritingEmail, hasChats, isClassifying].includes(true);
  }

  /** Asks the agent first when an unsent e-mail or the notes on an interaction would be lost, or customers be left. */
  mayLeave(): Promise<boolean> {
    const { isWritingEmail, hasChats, isClassifying } = this.session ?? {};
    const question =
      (isWritingEmail && unsentEmail) || (hasChats && openChats) || (isClassifying && unsavedClassification);
    if (!question) return Promise.resolve(true);
    this.bus.notify(NotificationConstants.showApp);
    this.question ??= this.dialogs.confirm(question).finally(() => {
      this.question = undefined;
    });
    return this.question;
  }

  /** After a session has ended or failed. */
  signInAgain(): void {
    if (this.phase() in endTexts) this.follow(this.location.value);
  }

  /** A sign-in that ends by itself leaves half-written e-mails to the same agent, and to nobody else. */
  private leaveDraftsToTheirWriter(): void {
    const account$ = this.authentication.state$.pipe(
      filter(({ status }) => status !== 'Authentication Failed'),
      map(({ claims }) => claims?.sub),
    );
    const phone$ = this.location.pipe(
      filter(Boolean),
      map(({ phoneNumber }) => phoneNumber),
    );
    for (const owner$ of [account$, phone$])
      owner$.pipe(distinctUntilChanged()).subscribe(() => this.agent?.forgetInterruptedDrafts());
  }

  /** Only for agents: registering the scheme takes it from the computer's other telephone programs. */
  private handleTelLinks(): void {
    const { featureFlagsService, protocolService } = this.coreApi;
    this.location
      .pipe(
        filter(Boolean),
        switchMap(() => featureFlagsService.featuresChange$),
        filter((features) => features.includes('cca.handleCcTelLink')),
        take(1),
      )
      .subscribe(() =>
        protocolService.registerProtocols([{ prefix: 'tel', handlePayload: (payload) => this.openTelLink(payload) }]),
      );
  }

  private openTelLink(payload: string): Observable<boolean> {
    if (!this.location.value) return of(false);
    const phoneNumber = phoneNumberOf(payload) ?? '';
    if (this.phase() === 'running') this.session?.openTelLink(phoneNumber);
    else if (this.phase() === 'starting') this.linkedNumber = phoneNumber;
    this.workspace.open();
    return of(true);
  }

  private follow(location: AgentLocation | undefined): void {
    this.workspace.supervisorView = undefined;
    this.location.next(location);
    this.enter(location ? 'starting' : 'no-agent');
    if (location) this.tellWhenLate();
    this.linkedNumber = undefined;
    const ending = this.session?.signOut();
    this.session = undefined;
    this.turns = Promise.all([this.turns, ending])
      .then(() => location && this.begin(location))
      .catch((error) => {
        this.coreApi.logger.error('[ContactCenter] Failed to start the agent application', { error });
        if (location && this.location.value === location) this.onEnd('failed');
      });
  }

  private async begin(location: AgentLocation): Promise<void> {
    const [agent, { AgentSession }] = await Promise.all([import('#agent'), import('./agent-session')]);
    this.agent = agent;
    if (this.location.value !== location) return;
    const listener = { onRunning: () => this.onRunning(), onEnd: (end: SessionEnd) => this.onEnd(end) };
    this.session = runInInjectionContext(this.injector, () => new AgentSession(agent, location, listener));
    this.session.start();
  }

  private onRunning(): void {
    this.enter('running');
    const { session, linkedNumber } = this;
    this.linkedNumber = undefined;
    // The application shows its dashboard first.
    if (linkedNumber !== undefined) queueMicrotask(() => session?.openTelLink(linkedNumber));
  }

  private enter(phase: AgentPhase): void {
    clearTimeout(this.lateNotice);
    this.phase.set(phase);
    this.coreApi.toastNotificationService.remove(toastId);
  }

  /** Without an answer an agent has no tab or only a spinner, and gets no work. */
  private tellWhenLate(): void {
    const tell = () => {
      const content = () => this.translations.translate('PLUGINS.CONTACT_CENTER.NO_ANSWER');
      this.coreApi.toastNotificationService.add({ id: toastId, type: 'orange', content });
    };
    clearTimeout(this.lateNotice);
    this.lateNotice = setTimeout(tell, patienceMs);
  }

  private onEnd(end: SessionEnd): void {
    this.enter(end);
    // An agent who left knows it, and the screen says why a sign-in failed to one who looks at it.
    if (end === 'left' || (end === 'failed' && this.workspace.isShown)) return;
    const { textKey, actionKey } = endTexts[end];
    this.coreApi.toastNotificationService.add({
      id: toastId,
      type: 'red',
      content: () => this.translations.translate(textKey),
      action: { label: this.translations.translate(actionKey), run: () => this.signInAgain() },
    });
  }
}
