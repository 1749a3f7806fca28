import { inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { combineLatest, delay, map, of, shareReplay, switchMap, tap } from 'rxjs';
import { LoggerService } from '#shared/logging/logger-service';
import { CoreGateway } from '../gateways/core-gateway';
import { NetworkService } from '../network/network-service';

/** Right after a sign-in the connection is still being made, which is no outage. */
const connectingMs = 5000;

/** For as long as the component that asks for it lives. */
export function injectConnectionState() {
  const logger = inject(LoggerService);
  const isXmppDisconnected$ = inject(CoreGateway).xmppConnectionStatus$.pipe(
    map((status) => status === 'Disconnected'),
    switchMap((isDown, index) => (isDown && index === 0 ? of(isDown).pipe(delay(connectingMs)) : of(isDown))),
    shareReplay({ bufferSize: 1, refCount: true }),
  );
  const isOffline$ = combineLatest({
    isXmppDisconnected: isXmppDisconnected$,
    isOnline: inject(NetworkService).isOnline$,
  }).pipe(
    tap((inputs) => logger.debug('[FrameComponent] isOffline$ state changed', inputs)),
    map(({ isXmppDisconnected, isOnline }) => isXmppDisconnected || !isOnline),
  );
  return {
    isXmppDisconnected: toSignal(isXmppDisconnected$, { initialValue: false }),
    isOffline: toSignal(isOffline$, { initialValue: false }),
  };
}
