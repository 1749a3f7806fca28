/*
 * Derives a signal from the session info that is true while this has a monitoringHubUrl, and false
 * without one.
 */
import { inject, type Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';
import { SwitchSessionService } from '../contact-center-shared/switch-session-service';

/** Only a supervisor's session names the monitoring services. */
export function injectIsSupervisor(): Signal<boolean> {
  const isSupervisor$ = inject(SwitchSessionService).sessionInfo$.pipe(map((info) => Boolean(info?.monitoringHubUrl)));
  // requireSync throws unless sessionInfo$ emits on subscription, and so keeps undefined out of
  // the signal's type.
  return toSignal(isSupervisor$, { requireSync: true });
}
