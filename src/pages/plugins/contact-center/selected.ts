import { distinctUntilChanged, Observable } from 'rxjs';
import type { AppStore, RootState } from '#agent';

/** A value of the agent's store, at each change of it. */
export function selected<Value>(store: AppStore, selector: (state: RootState) => Value): Observable<Value> {
  return new Observable<Value>((subscriber) => store.subscribe(() => subscriber.next(selector(store.getState())))).pipe(
    distinctUntilChanged(),
  );
}
