import type { PayloadAction } from '@reduxjs/toolkit';
import { call, delay, put, race, select, take } from 'typed-redux-saga';
import { DispositionApi, isRefusal } from '../../backend';
import { appLogger } from '../../model';
import {
  classificationActions as actions,
  CLASSIFICATION_NOT_SAVED,
  type ClosedClassification,
  errorActions,
  registrationActions,
  retryPauseMs,
  selectError,
  selectIsConnectionError,
} from '../../state';

function send({ channel, id, ...saving }: ClosedClassification, keepalive?: boolean) {
  switch (channel) {
    case 'chat':
      return DispositionApi.saveChatDispositionData({ chatId: id, ...saving }, keepalive);
    case 'email':
      return DispositionApi.saveEmailDispositionData({ mailId: id, ...saving }, keepalive);
    default:
      return DispositionApi.saveCallDispositionData({ callId: id, direction: channel, ...saving }, keepalive);
  }
}

const logFailure = (error: unknown) =>
  appLogger.error({ logContext: 'Classification', message: 'Error in saveDispositionData', contents: error });

/** Tries once, and tells whether the backend has taken it. If not, it is sent again while the agent goes on. */
export function* saveClassification(closed: ClosedClassification) {
  yield* put(actions.savingBegun(closed.id));
  try {
    yield* call(send, closed);
    return true;
  } catch (error) {
    logFailure(error);
    yield* put(actions.savingPostponed(closed));
    return false;
  }
}

function* withdrawReport() {
  if ((yield* select(selectError)).message === CLASSIFICATION_NOT_SAVED) yield* put(errorActions.hideError());
}

function* sendUntilTaken(closed: ClosedClassification) {
  let isReported = false;
  for (let attempt = 1; ; attempt++) {
    const { isLast } = yield* race({
      isDue: delay(retryPauseMs(attempt)),
      isLast: take(registrationActions.unregisterAnnounced),
    });
    if (isLast) return void (yield* call(send, closed, true));
    try {
      yield* call(send, closed);
      break;
    } catch (error) {
      logFailure(error);
      if (!isReported && !(yield* select(selectIsConnectionError))) {
        isReported = true;
        yield* put(actions.saveDispositionFailed());
        yield* put(errorActions.showError({ message: CLASSIFICATION_NOT_SAVED }));
      }
      if (isReported && isRefusal(error)) return;
    }
  }
  yield* put(actions.saveDispositionSucceeded());
  yield* withdrawReport();
}

/** The same interaction can come back to the agent; its later classification is the one that counts. */
export function* saveAgain({ payload: closed }: PayloadAction<ClosedClassification>) {
  const { isReplaced } = yield* race({
    sending: call(sendUntilTaken, closed),
    isReplaced: take((action: unknown) => actions.savingBegun.match(action) && action.payload === closed.id),
  });
  if (isReplaced) yield* withdrawReport();
}
