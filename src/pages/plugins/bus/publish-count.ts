import { distinctUntilChanged, type Observable, skipWhile } from 'rxjs';
import type { MissedEventKey } from '#shared/channels/missed-events';
import type { PluginBus } from './plugin-bus';

/** Keeps one of the counts that add up to the badge of the application's icon. */
export function publishCount(bus: PluginBus, type: MissedEventKey, count$: Observable<number>): void {
  count$
    .pipe(
      skipWhile((count) => count === 0),
      distinctUntilChanged(),
    )
    .subscribe((count) => bus.notify(type, count));
}
