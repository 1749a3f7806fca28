/*
 * Sends named requests over the plugin bus and finds their answers by a fresh id. Signing in runs
 * the link if it is enabled, signing out stops it, and `switchLink` changes whether it is enabled.
 * Both ways of switching on go through `change`, which sets `wanted` and clears it unless a newer
 * change or a sign-out has come. `start` makes the subscriptions that fill `state` and follow the
 * sign-in, so nothing happens by itself before it.
 */
import { Injectable, inject, signal } from '@angular/core';
import { filter, firstValueFrom, TimeoutError, timeout } from 'rxjs';
import { ofBusType } from '#shared/channels/of-bus-type';
import * as office from '#shared/channels/office-integration';
import { newGuid } from '#shared/values/new-guid';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { PluginBus } from '../bus/plugin-bus';
import { CORE_API } from '../registry/plugin-context';
import { FailureReporter } from '../service/failure-reporter';

/** The server's program may hang, and the switch must come back all the same. */
const requestTimeoutMs = 30_000;

/** Keeps the link to Outlook running while it is switched on and somebody is signed in. */
@Injectable({ providedIn: 'root' })
export class OutlookApi {
  private readonly coreApi = inject(CORE_API);
  private readonly bus = inject(PluginBus);
  private readonly authentication = inject(AuthenticationPluginApi);
  private readonly failures = inject(FailureReporter);
  /**
   * Settles once the last enable or disable was answered or has failed. It does not reject, so the
   * next one can be chained to it.
   */
  private registration: Promise<unknown> = Promise.resolve();
  /**
   * A bare object marks the current change; comparing identity tells an older one that it has been
   * overtaken.
   */
  private latestChange?: object;

  /** None on a system that has no such link. */
  readonly state = signal<office.OfficeIntegrationServiceState | undefined>(undefined);
  /** What is being switched to. */
  readonly wanted = signal<boolean | undefined>(undefined);
  readonly isBroken = signal(false);

  start(): void {
    this.bus.notification$
      .pipe(ofBusType(office.officeIntegrationState))
      .subscribe(({ payload }) => this.state.set(payload));
    this.authentication.loggedIn$.subscribe((loggedIn) => {
      (loggedIn ? this.resume() : this.pause()).catch((error) => this.log(error));
    });
  }

  switchLink(isOn: boolean): Promise<void> {
    return this.change(isOn, async () => {
      if (!isOn) await this.request('stopOfficeIntegration');
      // One after the other, or a late "off" would undo a newer "on".
      const registered = this.registration.then(() =>
        this.request(isOn ? 'enableOfficeIntegration' : 'disableOfficeIntegration'),
      );
      // The queue keeps a caught copy, so that a failure does not block the next request, while
      // `registered` still rejects into `change`.
      this.registration = registered.catch(() => {});
      await registered;
    });
  }

  private async resume(): Promise<void> {
    if (!(await this.request('isOfficeIntegrationSupportsPlatform'))) return;
    if (!this.state()) this.bus.notify(office.officeIntegrationStateRequest);
    // The link is enabled already, so `change` gets no `register` step and goes straight to the
    // check and the run.
    if (await this.request('isOfficeIntegrationEnabled')) await this.change(true);
  }

  private async pause(): Promise<void> {
    // Read before `wanted` is cleared below, so that a link still being switched on is stopped
    // too.
    const isActive = this.wanted() || this.state()?.isRunned;
    // Takes the mark from a change that is still waiting, or its next answer would run the link
    // after the sign-out.
    this.latestChange = undefined;
    this.wanted.set(undefined);
    if (isActive) await this.request('stopOfficeIntegration');
  }

  /**
   * A failed request does not reject the promise; callers see the outcome in the signals. When
   * "off" quickly follows "on", the first change no longer runs the link and leaves `wanted` at
   * false for the second to clear.
   */
  private async change(isOn: boolean, register?: () => Promise<void>): Promise<void> {
    const change = {};
    const isLatest = () => this.latestChange === change;
    this.latestChange = change;
    this.wanted.set(isOn);
    try {
      await register?.();
      if (isOn) this.isBroken.set((await this.request('isOfficeIntegrationBroken')) === true);
      if (isOn && isLatest() && !this.isBroken()) await this.request('runOfficeIntegration');
    } catch (error) {
      this.log(error);
      // A text is meant for the user. Of any other failure the link's state tells.
      if (typeof error === 'string')
        this.coreApi.toastNotificationService.add({ id: 'outlook', type: 'red', content: error, ttl: 8000 });
      else if (error instanceof TimeoutError) this.failures.report('PLUGINS.OUTLOOK.NO_ANSWER', error);
    }
    if (isLatest()) this.wanted.set(undefined);
  }

  /**
   * The timeout stands behind the filter, so answers to other requests do not prolong the wait.
   * Switching on makes up to three requests in turn, each with 30 seconds of its own.
   */
  private async request(requestName: office.OfficeRequestName): Promise<unknown> {
    const correlationId = newGuid();
    const answer = firstValueFrom(
      this.bus.notification$.pipe(
        ofBusType(office.ipcInvocationResult),
        filter(({ payload }) => payload.correlationId === correlationId),
        timeout(requestTimeoutMs),
      ),
    );
    // Sent after `firstValueFrom` has subscribed, or a quick answer would be missed.
    this.bus.notify(office.ipcInvocationRequest, { requestName, correlationId });
    const { error, result } = (await answer).payload;
    if (error !== undefined) throw error;
    return result;
  }

  private log(error: unknown): void {
    this.coreApi.logger.warn('[OutlookApi] A request failed', error);
  }
}
