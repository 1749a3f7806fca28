import { effect, inject, type Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { map, type Observable, retry, switchMap, timer } from 'rxjs';
import { CORE_API } from '../registry/plugin-context';

const settleTime = 100;
const retryDelay = 5000;

export function injectWindowFocused(): Signal<boolean> {
  const focused$ = inject(CORE_API).desktopState.windowFocusState$.pipe(map((state) => state === 'focused'));
  return toSignal(focused$, { initialValue: document.hasFocus() });
}

/** Runs the request that `unread` gives while the user is looking, until it succeeds. A window behind others is not read. */
export function markWhenSeen(unread: () => Observable<unknown> | undefined): void {
  const focused = injectWindowFocused();
  effect((onCleanup) => {
    const request = focused() ? unread() : undefined;
    // A burst of messages is one request.
    const marking =
      request &&
      timer(settleTime)
        .pipe(
          switchMap(() => request),
          retry({ delay: retryDelay }),
        )
        .subscribe();
    onCleanup(() => marking?.unsubscribe());
  });
}
