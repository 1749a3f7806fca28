/*
 * Asks for the provider's discovery document and shows in a signal how that goes. A failure plans
 * the next check by itself, with pauses that grow up to ten seconds, until one succeeds and resets
 * the count. Callers of reach get the provider or a SignInFailure.
 */
import { DestroyRef, Injectable, inject, signal } from '@angular/core';
import { growingPause } from '#shared/values/growing-pause';
import { injectConfiguration } from '../registry/plugin-context';
import { discover, type Provider } from './discovery';
import { SignInFailure } from './sign-in-failure';

/** "back" is "available" after an outage that the user was told of. */
export type Availability = 'available' | 'slow' | 'down' | 'back';

const slowAfterMs = 3000;
const longestPauseMs = 10_000;

/** Whether the identity provider answers. After a failure it keeps asking until it does. */
@Injectable({ providedIn: 'root' })
export class ProviderWatch {
  private readonly issuer = injectConfiguration('authentication').plugin.authenticationIssuer;
  private failures = 0;
  private nextCheck?: number;
  private running?: Promise<Provider>;

  readonly availability = signal<Availability>('available');

  constructor() {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.nextCheck));
  }

  /** The outcome shows in `availability`. */
  check(): void {
    this.reach().catch(() => {});
  }

  reach(): Promise<Provider> {
    // Callers that come while a request is under way share it. Clearing the field afterwards lets
    // the next call ask anew.
    this.running ??= this.ask().finally(() => (this.running = undefined));
    return this.running;
  }

  private async ask(): Promise<Provider> {
    // A call from outside replaces the planned check, so two chains of checks never run side by
    // side.
    clearTimeout(this.nextCheck);
    // During an outage "down" stays, rather than changing to "slow" at each new try.
    const slow = setTimeout(() => this.failures === 0 && this.availability.set('slow'), slowAfterMs);
    try {
      const provider = await discover(this.issuer);
      this.availability.set(this.failures > 0 ? 'back' : 'available');
      this.failures = 0;
      return provider;
    } catch (error) {
      this.availability.set('down');
      this.nextCheck = window.setTimeout(() => this.check(), growingPause(++this.failures, longestPauseMs));
      throw new SignInFailure('unavailable', String(error));
    } finally {
      clearTimeout(slow);
    }
  }
}
