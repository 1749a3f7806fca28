import { inject } from '@angular/core';
import { combineLatest, distinctUntilChanged, map, of, startWith, switchMap, timer } from 'rxjs';
import { HostDesktopStateService } from '../desktop-state/host-desktop-state-service';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { CoreGateway } from '../gateways/core-gateway';

/** The application is idle while the user has left the machine, or has long been working in another window. */
export function registerApplicationIdle(): void {
  const { desktopActivityState$, windowFocusState$ } = inject(HostDesktopStateService);
  const { idleTimeoutInMs } = inject(ConfigurationGateway);

  const isAway$ = desktopActivityState$.pipe(map((state) => state === 'idle' || state === 'locked'));
  const isElsewhere$ = windowFocusState$.pipe(
    switchMap((state) => (state === 'blurred' ? timer(idleTimeoutInMs).pipe(map(() => true)) : of(false))),
    // A window that starts without the focus must not keep a locked screen from counting.
    startWith(false),
  );

  inject(CoreGateway).registerPluginIdle(
    combineLatest([isAway$, isElsewhere$], (isAway, isElsewhere) => isAway || isElsewhere).pipe(
      startWith(false),
      distinctUntilChanged(),
    ),
  );
}
