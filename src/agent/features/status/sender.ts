/*
 * Brings each chosen status to the backend, strictly one request after another. Changes wait in a
 * channel while a request is under way; its outcome decides whether the loop waits for the next
 * change or also for a retry. A late or failed request puts up the "not saved" error, and the next
 * success takes it down again. The failure count is the loop's own state, while the error lives in
 * the store.
 */
import { buffers } from 'redux-saga';
import { actionChannel, call, cancel, delay, fork, put, race, select, take } from 'typed-redux-saga';
import { growingPause } from '#shared/values/growing-pause';
import { AgentActivityApi } from '../../backend';
import { appLogger, endsSession, getSessionId, requireSessionId, type StatusOption } from '../../model';
import {
  agentStatusActions,
  errorActions,
  type RootState,
  STATUS_NOT_SAVED,
  selectCurrentStatus,
  selectError,
  selectIsConnectionError,
  soapSessionActions,
} from '../../state';

type StatusChange = ReturnType<typeof agentStatusActions.setAgentStatus>;

const logContext = 'Agent Status';
const patienceMs = 5000;
const longestRetryMs = 10_000;

function* updateAgentStatus({ status, availability, label, isCustom }: StatusOption) {
  try {
    yield* put(agentStatusActions.updateAgentStatusRequested());
    // The label goes along as the activity for a custom status alone; a built-in one is known by
    // its status.
    yield* call(AgentActivityApi.set, {
      sessionId: requireSessionId(),
      agentStatus: status,
      agentAvailability: availability,
      activity: isCustom ? label : undefined,
    });
    yield* put(agentStatusActions.updateAgentStatusSuccessful());
    appLogger.info({ logContext, message: 'Successfully updated agent status', contents: { status, availability } });
    return 'sent';
  } catch (error) {
    const contents = { error: (error as Error).message, status, availability };
    appLogger.error({ logContext, message: 'Error in updateAgentStatus', contents });
    yield* put(agentStatusActions.updateAgentStatusFailed());
    yield* put(soapSessionActions.setSoapSessionError({ sessionError: error, hasSession: false }));
    // Without a session a retry is pointless, so this outcome is kept apart from a failure that
    // may pass.
    return endsSession(error) || !getSessionId() ? 'no session' : 'failed';
  }
}

const selectIsReported = (state: RootState) => selectError(state).message === STATUS_NOT_SAVED;

function* reportUnsaved() {
  // A lost connection is the greater news, and explains this one.
  if ((yield* select(selectIsConnectionError)) || (yield* select(selectIsReported))) return;
  yield* put(errorActions.showError({ message: STATUS_NOT_SAVED }));
}

/** The request is still awaited: given up, it could reach the backend after a later one. */
function* reportWhenLate() {
  // The sender cancels this wait as soon as the request is settled, so an answer within 5 seconds
  // reports nothing.
  yield* delay(patienceMs);
  yield* call(reportUnsaved);
}

/** Sends the changes one at a time, in their order. After a failure it sends the current status until that is taken. */
export function* agentStatusSender() {
  // The channel keeps what is dispatched while the loop awaits a request; a plain take would miss
  // it. The expanding buffer drops nothing.
  const changes = yield* actionChannel<StatusChange>(agentStatusActions.setAgentStatus.type, buffers.expanding());
  let failures = 0;
  while (true) {
    // After a failure, a queued change wins at once and replaces the failed one: if A fails while
    // B waits, B is sent next and A is not repeated. When the pause ends or the connection returns
    // first, change is undefined and the current status is sent.
    const change =
      failures === 0
        ? yield* take(changes)
        : (yield* race({
            change: take(changes),
            isDue: delay(growingPause(failures, longestRetryMs)),
            isConnected: take(errorActions.hideNoConnectionError),
          })).change;
    const reporting = yield* fork(reportWhenLate);
    const outcome = yield* call(
      updateAgentStatus,
      change?.payload.statusAvailability.current ?? (yield* select(selectCurrentStatus)),
    );
    yield* cancel(reporting);
    // Both success and a missing session reset the count, so the loop then waits for a change
    // without retrying.
    failures = outcome === 'failed' ? failures + 1 : 0;
    if (failures > 0) yield* call(reportUnsaved);
    // The check keeps a success from clearing an error that has another cause.
    if (outcome === 'sent' && (yield* select(selectIsReported))) yield* put(errorActions.resetError());
  }
}
