/*
 * Sends the classification of a closed interaction to the backend and keeps trying after a
 * failure. saveClassification makes the first attempt and, if it fails, puts the whole record into
 * savingPostponed; saveAgain expects an action with such a record and resends it. Both use send,
 * which picks the API call by channel.
 */
import type { PayloadAction } from '@reduxjs/toolkit';
import { call, put, race, select, take } from 'typed-redux-saga';
import { DispositionApi, isRefusal, sendUntilTaken } from '../../backend';
import { appLogger } from '../../model';
import {
  classificationActions as actions,
  CLASSIFICATION_NOT_SAVED,
  type ClosedClassification,
  errorActions,
  registrationActions,
  selectError,
  selectIsConnectionError,
} from '../../state';

/**
 * For calls the channel itself is the direction, so any value other than chat or email is sent as
 * a call.
 */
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
  // Comes before the call because a saveAgain still busy with the same id stops on this action.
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

/**
 * Leaves the error alone if another message has taken its place.
 */
function* withdrawReport() {
  if ((yield* select(selectError)).message === CLASSIFICATION_NOT_SAVED) yield* put(errorActions.hideError());
}

function* keepSending(closed: ClosedClassification) {
  let isReported = false;
  const isTaken = yield* sendUntilTaken(() => send(closed), {
    failures: 1,
    *onFailure(error) {
      logFailure(error);
      // The agent is not told about a record that was cut short; its failures are only logged.
      if (closed.isCutShort) return;
      // A lost connection is the greater news, unless the backend has answered.
      if (isReported || (!isRefusal(error) && (yield* select(selectIsConnectionError)))) return;
      // Limits the report to one for each record, however many attempts follow.
      isReported = true;
      yield* put(actions.saveDispositionFailed());
      yield* put(errorActions.showError({ message: CLASSIFICATION_NOT_SAVED }));
    },
  });
  yield* put(actions.postponedSavingEnded(closed.id));
  if (!isTaken) return;
  yield* put(actions.saveDispositionSucceeded());
  yield* withdrawReport();
}

/** The same interaction can come back to the agent; its later classification is the one that counts. */
export function* saveAgain({ payload: closed }: PayloadAction<ClosedClassification>) {
  // The first to finish cancels the others. A newer saving of the same id makes this record
  // outdated; an announced unregistering leaves time for one last attempt, sent with keepalive.
  const { isReplaced, isLast } = yield* race({
    sending: call(keepSending, closed),
    isReplaced: take((action: unknown) => actions.savingBegun.match(action) && action.payload === closed.id),
    isLast: take(registrationActions.unregisterAnnounced),
  });
  if (isReplaced) yield* withdrawReport();
  if (isLast) yield* call(send, closed, true);
}
