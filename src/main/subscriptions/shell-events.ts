import { map, Observable, type Subscription, take } from 'rxjs';
import type { EventMap, EventSource, Listener, ShellEvent } from '#shell';

/** Each emission as the list of the event object and its values, synchronously: its default can still be prevented. */
export function shellEvents<Events extends EventMap<Events>, Name extends keyof Events & string>(
  emitter: EventSource<Events>,
  name: Name,
): Observable<[ShellEvent, ...Events[Name]]> {
  return new Observable((subscriber) => {
    const listener: Listener<Events[Name]> = (...emission) => subscriber.next(emission);
    emitter.on(name, listener);
    return () => emitter.off(name, listener);
  });
}

/** The first value after the event object, of each emission. */
export function fromShellEvent<Events extends EventMap<Events>, Name extends keyof Events & string>(
  emitter: EventSource<Events>,
  name: Name,
): Observable<Events[Name][0]> {
  return shellEvents(emitter, name).pipe(map(([, value]) => value));
}

export function listenEvent<Events extends EventMap<Events>, Name extends keyof Events & string>(
  emitter: EventSource<Events>,
  name: Name,
  listener: Listener<Events[Name]>,
): Subscription {
  return shellEvents(emitter, name).subscribe((emission) => listener(...emission));
}

export function listenEventOnce<Events extends EventMap<Events>, Name extends keyof Events & string>(
  emitter: EventSource<Events>,
  name: Name,
  listener: Listener<Events[Name]>,
): Subscription {
  return shellEvents(emitter, name)
    .pipe(take(1))
    .subscribe((emission) => listener(...emission));
}
