/*
 * Passes the host's token, configuration and language on to the dashboard, and the dashboard's
 * toasts to the host. Token and configuration are stored as a side effect of their streams, so
 * nothing is stored without a subscriber. initialize() subscribes to the configuration itself; the
 * token waits until the caller subscribes to what it returns.
 */
import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { combineLatest, map, type Observable, tap } from 'rxjs';
import { presenceOf, RtdLogger } from '../rtd-logger';
import { RtdApiConfigService } from './rtd-api-config-service';
import { RtdAuthenticationService } from './rtd-authentication-service';
import { RTD_INTEGRATION_GATEWAY, type ToastKind } from './rtd-integration-gateway';

const source = 'KessaCcIntegrationService';

/** The dashboard's side of the gateway: it stores what passes. */
@Injectable()
export class KessaCcIntegrationService {
  private readonly gateway = inject(RTD_INTEGRATION_GATEWAY);
  private readonly logger = inject(RtdLogger);
  private readonly authentication = inject(RtdAuthenticationService);
  private readonly apiConfig = inject(RtdApiConfigService);
  private readonly destroyRef = inject(DestroyRef);

  readonly accessToken$ = this.gateway.accessToken$.pipe(tap((token) => this.authentication.setAccessToken(token)));
  readonly configuration$ = this.gateway.configuration$.pipe(
    tap((configuration) => {
      // Comes first, so that whoever reacts to a new session id already finds the configuration it
      // belongs to.
      this.apiConfig.setConfig(configuration);
      this.authentication.setSessionId(configuration.sessionId);
    }),
  );
  readonly language$ = this.gateway.language$;

  /** Gives a value once the host has given token, configuration and language, and for each later one. */
  initialize(): Observable<true> {
    // The configuration has a subscription of its own, which stores it until the service is
    // destroyed, whether or not the caller is still listening. The empty handler keeps a failure
    // from being reported a second time as unhandled.
    this.logger.log('Initializing KessaCcIntegrationService', source);
    // The stream that is returned tells of a failure.
    this.configuration$.pipe(takeUntilDestroyed(this.destroyRef)).subscribe({ error: () => {} });
    return combineLatest([this.accessToken$, this.configuration$, this.language$]).pipe(
      map(([token, configuration, language]) => {
        // The session id is a credential, so the log gets only what presenceOf makes of it, and
        // the same goes for the token.
        const shown = JSON.stringify({ ...configuration, sessionId: presenceOf(configuration.sessionId) });
        this.logger.log(
          `Integration initialized with: Lang: ${language}, Token: ${JSON.stringify(presenceOf(token))}, Config: ${shown}`,
          source,
        );
        return true;
      }),
    );
  }

  addToast(text: string, kind: ToastKind): void {
    this.gateway.addToast(text, kind);
  }
}
