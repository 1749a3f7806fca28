/*
 * Shows the spinner while a piece of saga work runs, and turns a failed request into a red toast
 * unless the caller has hung up.
 */
import { put } from 'typed-redux-saga';
import { refusalMentions } from '../../backend';
import { showToastMessage } from '../../host';
import { appActions } from '../../state';

export function* withSpinner<Result>(work: () => Generator<unknown, Result>): Generator<unknown, Result> {
  yield* put(appActions.setIsShowSpinner(true));
  try {
    return yield* work();
  } finally {
    // Runs also when the work throws or the saga is cancelled, so the spinner can't stay on.
    yield* put(appActions.setIsShowSpinner(false));
  }
}

/** That the caller is gone shows by itself. */
export function* reportRefusal(error: unknown) {
  if (!refusalMentions(error, 'CallerHungUpOrInvalidCallId')) yield* showToastMessage('genericError', { type: 'red' });
}
