/*
 * Turns key presses into signals for callers that ask for an accelerator. While shortcuts are
 * enabled, the document's key events flow into one shared subject, and each listener filters them
 * for its own accelerator. Until initialize has run, only the presses reported by
 * HostShortcutsService get through.
 */
import { DOCUMENT, Injectable, inject } from '@angular/core';
import {
  distinctUntilChanged,
  EMPTY,
  filter,
  fromEvent,
  map,
  merge,
  type Observable,
  Subject,
  switchMap,
  takeUntil,
  tap,
} from 'rxjs';
import { CoreGateway } from '../gateways/core-gateway';
import { HostShortcutsService } from './host-shortcuts-service';

@Injectable({ providedIn: 'root' })
export class HotkeysService {
  private readonly core = inject(CoreGateway);
  private readonly shortcuts = inject(HostShortcutsService);
  private readonly document = inject(DOCUMENT);
  private readonly keyEvents = new Subject<KeyboardEvent>();

  initialize(): void {
    // Holding F sends keydown over and over, and only the first passes. Keyup is in the stream
    // because it lets a second press of F count as new.
    const keysWithoutRepeats$ = merge(
      fromEvent<KeyboardEvent>(this.document, 'keydown'),
      fromEvent<KeyboardEvent>(this.document, 'keyup'),
    ).pipe(
      distinctUntilChanged((a, b) => a.code === b.code && a.type === b.type),
      takeUntil(this.core.notAuthenticated$),
    );
    this.shortcuts.enabled$
      .pipe(switchMap((enabled) => (enabled ? keysWithoutRepeats$ : EMPTY)))
      .subscribe(this.keyEvents);
  }

  /** Signals an accelerator such as "CommandOrControl+F", whether the page or the main process caught it. */
  listenHotkeys(accelerator: string): Observable<void> {
    return merge(
      this.keyEvents.pipe(
        filter((event) => matches(event, accelerator)),
        tap((event) => event.preventDefault()),
      ),
      this.shortcuts.shortcutPressed$.pipe(filter((pressed) => pressed === accelerator)),
    ).pipe(map(() => undefined));
  }
}

/**
 * CommandOrControl+Shift+F needs code KeyF, Shift, and Ctrl or Meta. The last character must be a
 * letter, and Shift must be up if the accelerator does not name it.
 */
function matches(event: KeyboardEvent, accelerator: string): boolean {
  return (
    event.type === 'keydown' &&
    event.code === `Key${accelerator.slice(-1).toUpperCase()}` &&
    event.shiftKey === accelerator.includes('Shift') &&
    (event.ctrlKey || event.metaKey || !accelerator.includes('CommandOrControl'))
  );
}
