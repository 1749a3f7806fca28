import { put } from 'typed-redux-saga';
import { isRefusal, refusalMentions, sendUntilTaken } from '../../backend';
import { showToastMessage } from '../../host';
import { appActions } from '../../state';

export function* withSpinner<Result>(work: () => Generator<unknown, Result>): Generator<unknown, Result> {
  yield* put(appActions.setIsShowSpinner(true));
  try {
    return yield* work();
  } finally {
    yield* put(appActions.setIsShowSpinner(false));
  }
}

/** That the caller is gone shows by itself. */
export function* reportRefusal(error: unknown) {
  if (!refusalMentions(error, 'CallerHungUpOrInvalidCallId')) yield* showToastMessage('genericError', { type: 'red' });
}

/** After a failure only the answer may be lost. Then the backend is told again what the agent sees. */
export function* tellAgain(error: unknown, send: () => unknown) {
  return !isRefusal(error) && (yield* sendUntilTaken(send));
}
