/*
 * Wraps the bridge channels for custom links: one incoming stream of events, and outgoing messages
 * that register schemes and say when handling starts and stops.
 */
import { Injectable, inject } from '@angular/core';
import { map, type Observable, tap } from 'rxjs';
import { withoutQuery } from '#shared/addresses/without-query';
import { NotificationConstants } from '#shared/channels/notification-constants';
import type { ProtocolEvent } from '#shared/channels/types';
import { LoggerService } from '#shared/logging/logger-service';
import { BridgeChannelAdapter } from '../../common/bridge/bridge-channel-adapter';

/** The page's end of the channels for custom links. */
@Injectable({ providedIn: 'root' })
export class ProxyProtocolService {
  private readonly bridge = inject(BridgeChannelAdapter);
  private readonly logger = inject(LoggerService);

  /**
   * The channel delivers a list of arguments, of which the first is the event. Just the logged
   * copy of the payload is shortened; subscribers get it whole. The logging runs per subscription,
   * so a second subscriber would write each entry twice.
   */
  readonly event$: Observable<ProtocolEvent> = this.bridge.stream(NotificationConstants.appNewProtocolEvent).pipe(
    map(([event]) => event),
    tap(({ prefix, payload }) =>
      this.logger.info('New protocol event was received from main process', {
        prefix,
        payload: withoutQuery(payload),
      }),
    ),
  );

  registerProtocols(prefixes: string[]): void {
    // The prefixes travel as one array argument, not as separate arguments.
    this.bridge.send(NotificationConstants.appRegisterProtocol, prefixes);
  }

  protocolHandlingStarted(): void {
    this.bridge.send(NotificationConstants.appProtocolHandlingStarted);
  }

  protocolHandlingStopped(): void {
    this.bridge.send(NotificationConstants.appProtocolHandlingStopped);
  }
}
