import { Injectable, inject, signal } from '@angular/core';
import { firstValueFrom, fromEvent, takeUntil } from 'rxjs';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { ofBusType } from '#shared/channels/of-bus-type';
import { signInCancelled } from '#shared/channels/sign-in';
import { PluginBus } from '../bus/plugin-bus';
import { CORE_API, injectConfiguration } from '../registry/plugin-context';
import { AuthenticationPluginApi } from './authentication-plugin-api';
import { ProviderWatch } from './provider-watch';
import { SignInFailure } from './sign-in-failure';

const {
  authenticationOnAuthenticating,
  authenticationOnAuthenticated,
  authenticationAuthCode,
  authenticationAuthError,
} = NotificationConstants;

/** "opening" lasts while the login window is open; "finishing" from its answer until the user signs out again. */
export type SignInStep = 'idle' | 'opening' | 'finishing';

/** One sign-in at a time, from the user's click to the tokens. */
@Injectable({ providedIn: 'root' })
export class SignInFlow {
  private readonly coreApi = inject(CORE_API);
  private readonly settings = injectConfiguration('authentication').plugin;
  private readonly bus = inject(PluginBus);
  private readonly authentication = inject(AuthenticationPluginApi);
  private readonly providerWatch = inject(ProviderWatch);
  private attempt?: AbortController;

  readonly step = signal<SignInStep>('idle');

  constructor() {
    this.authentication.logout$.subscribe(() => this.step.set('idle'));
    // The end of a sign-in that this page knows nothing of, because it has been reloaded since.
    this.bus.notification$.pipe(ofBusType(authenticationAuthCode, authenticationAuthError)).subscribe(() => {
      if (this.step() === 'idle') this.end();
    });
  }

  async begin(): Promise<void> {
    if (this.step() !== 'idle') return;
    const attempt = new AbortController();
    this.attempt = attempt;
    this.authentication.failure.set(undefined);
    this.step.set('opening');
    try {
      await this.run(attempt.signal);
    } catch (error) {
      if (attempt.signal.aborted) return;
      this.authentication.fail(
        error instanceof SignInFailure ? error : new SignInFailure('unavailable', String(error)),
      );
      this.cancel();
    }
  }

  cancel(): void {
    this.end();
    // The screen outlasts the sign-in by the time that the next one takes to load.
    this.authentication.logout();
    this.step.set('idle');
  }

  private async run(cancelled: AbortSignal): Promise<void> {
    const [{ OpenIdClient }, provider] = await Promise.all([import('./openid-client'), this.providerWatch.reach()]);
    const client = new OpenIdClient(provider, this.settings);
    const request = await client.authorize(
      this.authentication.scopes,
      this.coreApi.languageService.getCurrentLanguage(),
    );
    cancelled.throwIfAborted();

    const { searchParams, codeVerifier } = await this.showLoginWindow(request.url, cancelled);
    const answer = new URLSearchParams(searchParams);
    if (answer.get('error') === signInCancelled) return this.cancel();

    this.step.set('finishing');
    const { tokens, claims } = await request.redeem(answer, codeVerifier);
    if (cancelled.aborted) return client.revoke(tokens);
    await this.authentication.login(client, tokens, claims);
    if (!cancelled.aborted) this.end();
  }

  /** Only the first answer counts, so a redirect that arrives twice is redeemed once. */
  private async showLoginWindow(redirectUrl: string, cancelled: AbortSignal) {
    const answer = firstValueFrom(
      this.bus.notification$.pipe(
        ofBusType(authenticationAuthCode, authenticationAuthError),
        takeUntil(fromEvent(cancelled, 'abort')),
      ),
    );
    this.bus.notify(authenticationOnAuthenticating, { isLogin: true, redirectUrl });
    const record = await answer;
    if (record.type === authenticationAuthError) throw new SignInFailure('unavailable', record.payload.message);
    return record.payload;
  }

  /** Whatever the outcome: until it hears this, the main process takes the login window for the active one. */
  private end(): void {
    this.attempt?.abort();
    this.bus.notify(authenticationOnAuthenticated);
  }
}
