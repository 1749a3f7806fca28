/*
 * Routes protocol events from the proxy to registered plugins, with the post-sign-in redirect as
 * fallback. Plugins register their schemes first; startHandlingProtocolEvents then subscribes and
 * tells the main process, and stopHandlingProtocolEvents undoes both. The mayRedirect flag lets
 * the fallback run once between two stops.
 */
import { Injectable, inject } from '@angular/core';
import { catchError, concat, defer, EMPTY, type Observable, type Subscription, switchMap } from 'rxjs';
import type { ProtocolEvent } from '#shared/channels/types';
import { LoggerService } from '#shared/logging/logger-service';
import { takeOne } from '#shared/streams/take-one';
import { LastRouteService } from '../navigation/last-route-service';
import { ProxyProtocolService } from './proxy-protocol-service';

export interface ProtocolRegistration {
  /** The scheme, without colon. */
  prefix: string;
  /** Gives true when the plugin has handled the link. */
  handlePayload(payload: string): Observable<boolean>;
}

/** Hands each link to the plugin of its scheme. The first event that no plugin takes leads into the application. */
@Injectable({ providedIn: 'root' })
export class HostProtocolService {
  private readonly proxy = inject(ProxyProtocolService);
  private readonly lastRoute = inject(LastRouteService);
  private readonly logger = inject(LoggerService);
  private readonly registrations = new Map<string, ProtocolRegistration>();
  private mayRedirect = true;
  private handling?: Subscription;

  registerProtocols(registrations: readonly ProtocolRegistration[]): void {
    for (const registration of registrations) {
      const { prefix } = registration;
      // A duplicate throws before the main process is told of the batch.
      if (this.registrations.has(prefix)) throw new Error(`Protocol ${prefix} has already registered.`);
      this.registrations.set(prefix, registration);
    }
    this.proxy.registerProtocols(registrations.map(({ prefix }) => prefix));
  }

  isCustomLink(link: string): boolean {
    const [prefix = '', rest = '', ...more] = link.split(':');
    return more.length === 0 && this.registrations.has(prefix) && !['', '/', '//'].includes(rest);
  }

  startHandlingProtocolEvents(): void {
    // Prevents a second subscription after a repeated start, and also makes the redirect available
    // again.
    this.stopHandlingProtocolEvents();
    // A new event cancels the handling of the one before. The subscription comes before the notice
    // below, so that events sent in answer find a listener.
    this.handling = this.proxy.event$.pipe(switchMap((event) => this.handle(event))).subscribe();
    this.proxy.protocolHandlingStarted();
  }

  stopHandlingProtocolEvents(): void {
    this.handling?.unsubscribe();
    this.mayRedirect = true;
    this.proxy.protocolHandlingStopped();
  }

  private handle({ prefix, payload }: ProtocolEvent): Observable<boolean> {
    const attempt = (processor: () => Observable<boolean>) =>
      defer(processor).pipe(
        catchError((error) => {
          // Only the error's kind: its message may quote the link.
          this.logger.error('[HostProtocolService] Failed to handle link', { prefix, errorName: error?.name });
          return EMPTY;
        }),
      );
    // The redirect is tried only once the plugin's stream has completed without a true; an error
    // counts as such an end, because it is turned into EMPTY.
    return concat(
      attempt(() => this.offerToPlugin(prefix, payload)),
      attempt(() => this.redirectOnce()),
    ).pipe(takeOne((handled) => handled));
  }

  private offerToPlugin(prefix: string, payload: string): Observable<boolean> {
    const registration = this.registrations.get(prefix);
    if (!registration) return EMPTY;
    this.lastRoute.stopHoldingBack();
    return registration.handlePayload(payload);
  }

  private redirectOnce(): Observable<boolean> {
    if (!this.mayRedirect) return EMPTY;
    // Cleared before the navigation starts, so a redirect that fails or is cancelled is not
    // repeated by the next event.
    this.mayRedirect = false;
    return this.lastRoute.handlePostAuthNavigation();
  }
}
