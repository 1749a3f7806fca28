import { call, delay } from 'typed-redux-saga';
import { growingPause } from '#shared/values/growing-pause';
import { isFinalRefusal } from './error-response';

const longestPauseMs = 15_000;

interface Persistence {
  /** Asked before each attempt. */
  isWanted?: () => Generator<unknown, boolean>;
  onFailure?: (error: unknown) => unknown;
  /** Those that came before. */
  failures?: number;
}

/** Tells whether the backend has taken it. It has not when it refused, or when that is no longer wanted. */
export function* sendUntilTaken(send: () => unknown, { isWanted, onFailure, failures = 0 }: Persistence = {}) {
  for (; ; failures++) {
    if (failures > 0) yield* delay(growingPause(failures, longestPauseMs));
    if (isWanted && !(yield* call(isWanted))) return false;
    try {
      yield* call(send);
      return true;
    } catch (error) {
      if (onFailure) yield* call(onFailure, error);
      if (isFinalRefusal(error)) return false;
    }
  }
}
