import { call, race, select, take } from 'typed-redux-saga';
import { selectCallIdUntilEnd } from './call-state-selectors';
import { type ActionCreator, every, type Watcher } from './watching';

function* endOf(callId: string) {
  while ((yield* select(selectCallIdUntilEnd)) === callId) yield* take('*');
}

/** What comes after the call's end must neither revive it nor touch the next one: the work ends with the call. */
export function* whileOnCall(callId: string | undefined, work: () => unknown): Generator {
  if (callId && (yield* select(selectCallIdUntilEnd)) === callId) yield* race([call(work), call(endOf, callId)]);
}

/** For a worker that belongs to the call in hand. Cut off, it reports nothing: the call's end resets its flags. */
export const duringCall = <On extends ActionCreator>(
  on: On | On[],
  worker: (action: ReturnType<On>) => unknown,
  taking = every,
): Watcher =>
  taking(on, function* (action: ReturnType<On>) {
    yield* whileOnCall(yield* select(selectCallIdUntilEnd), () => worker(action));
  });
