/*
 * Merges signals about connectivity into one stream of "online" and "offline" without repeats. One
 * feature flag chooses the status source: the window's own events, or a loop that asks the main
 * process over the bridge and times its next question by the last answer. A second flag adds short
 * interruptions when the network adapter changes. When a flag changes, switchMap drops the source
 * that belonged to its former value.
 */
import { Injectable, inject } from '@angular/core';
import {
  distinctUntilChanged,
  EMPTY,
  expand,
  filter,
  fromEvent,
  map,
  merge,
  mergeMap,
  type Observable,
  of,
  startWith,
  switchMap,
  tap,
  timer,
} from 'rxjs';
import { NetworkListenerCommands, NetworkListenerEvents, NetworkStateQueries } from '#shared/channels/names';
import type { ConnectionState } from '#shared/channels/types';
import { LoggerService } from '#shared/logging/logger-service';
import { createPrefixedLogger } from '#shared/logging/prefixed-logger';
import { takeOne } from '#shared/streams/take-one';
import { BridgeChannelAdapter } from '../../common/bridge/bridge-channel-adapter';
import { DesktopFeatureFlagsService } from '../feature-flags/desktop-feature-flags-service';
import { CoreGateway } from '../gateways/core-gateway';
import { NetworkBaseService, pageStatus } from './network-base-service';

const recheckAfterMs = { online: 60_000, offline: 15_000 };

const pageEvent$ = (status: ConnectionState) => fromEvent(window, status).pipe(map(() => status));

@Injectable({ providedIn: 'root' })
export class NetworkService extends NetworkBaseService {
  private readonly bridge = inject(BridgeChannelAdapter);
  private readonly core = inject(CoreGateway);
  private readonly desktopFlags = inject(DesktopFeatureFlagsService);
  private readonly logger = createPrefixedLogger('[NetworkService]', inject(LoggerService));

  protected networkChangesListener$(initial: ConnectionState): Observable<ConnectionState> {
    const status$ = this.desktopFlags.listenPreciseNetworkStatusFeature$.pipe(
      switchMap((precise) =>
        precise ? this.preciseStatus$() : merge(of(pageStatus()), pageEvent$('online'), pageEvent$('offline')),
      ),
    );
    // The page's first status may equal the initial one, and the loop repeats its answer at each
    // check, so repeats are dropped here. After "online", the adapter's pair passes whole.
    return merge(this.adapterChanges$(), status$).pipe(
      startWith(initial),
      distinctUntilChanged(),
      tap((status) => this.logger.info('Current network state', status)),
    );
  }

  /** A change of the adapter shows as a short interruption, so that listeners reconnect. */
  private adapterChanges$(): Observable<ConnectionState> {
    // While the page is offline a change yields nothing, since the pair would end in a false
    // "online".
    return this.desktopFlags.listenNetworkListenerFeature$.pipe(
      tap((isEnabled) => {
        this.logger.debug('network listener feature changed', { isEnabled });
        this.bridge.send(isEnabled ? NetworkListenerCommands.Start : NetworkListenerCommands.Stop);
      }),
      switchMap((isEnabled) => (isEnabled ? this.bridge.stream(NetworkListenerEvents.NetworkChanged) : EMPTY)),
      filter(() => navigator.onLine),
      mergeMap((): ConnectionState[] => ['offline', 'online']),
    );
  }

  /** The browser is believed when it says "offline"; only the main process's check says "online" again. */
  private preciseStatus$(): Observable<ConnectionState> {
    // Each "offline" event starts the loop anew, and switchMap drops the pending timer or query,
    // so that a late answer cannot override the event. Through expand, each answer starts the next
    // wait.
    return pageEvent$('offline').pipe(
      startWith(pageStatus()),
      switchMap((first) => of(first).pipe(expand((last) => this.recheckAfter(last)))),
    );
  }

  private recheckAfter(last: ConnectionState): Observable<ConnectionState> {
    const userPresent$ = this.core.desktopActivityState$.pipe(
      takeOne((state) => state !== 'idle' && state !== 'locked'),
    );
    // After "online" the query waits 60 seconds and then for a user who is neither idle nor locked
    // out; after "offline" it waits just 15 seconds. The catch belongs on the promise itself: a
    // rejection that reached expand would end the loop.
    return timer(recheckAfterMs[last]).pipe(
      switchMap(() => (last === 'online' ? userPresent$ : of(undefined))),
      switchMap(() =>
        this.bridge.invoke(NetworkStateQueries.InternetConnectionState).catch((error) => {
          this.logger.error('Error occurred on internet connection state query invoke', {
            errorMessage: error?.message,
          });
          return pageStatus();
        }),
      ),
    );
  }
}
