import { buffers } from 'redux-saga';
import { actionChannel, call, delay, put, race, select, take } from 'typed-redux-saga';
import { AgentActivityApi } from '../../backend';
import { appLogger, endsSession, getSessionId, requireSessionId, type StatusOption } from '../../model';
import {
  agentStatusActions,
  errorActions,
  STATUS_NOT_SAVED,
  selectCurrentStatus,
  selectError,
  selectIsConnectionError,
  soapSessionActions,
} from '../../state';

type StatusChange = ReturnType<typeof agentStatusActions.setAgentStatus>;

const logContext = 'Agent Status';
const firstRetryMs = 1000;
const longestRetryMs = 10_000;

function* updateAgentStatus({ status, availability, label, isCustom }: StatusOption) {
  try {
    yield* put(agentStatusActions.updateAgentStatusRequested());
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
    return endsSession(error) || !getSessionId() ? 'no session' : 'failed';
  }
}

/** Sends the changes one at a time, in their order. After a failure it sends the current status until that is taken. */
export function* agentStatusSender() {
  const changes = yield* actionChannel<StatusChange>(agentStatusActions.setAgentStatus.type, buffers.expanding());
  let failures = 0;
  while (true) {
    const change =
      failures === 0
        ? yield* take(changes)
        : (yield* race({
            change: take(changes),
            isDue: delay(Math.min(firstRetryMs * 2 ** (failures - 1), longestRetryMs)),
            isConnected: take(errorActions.hideNoConnectionError),
          })).change;
    const outcome = yield* call(
      updateAgentStatus,
      change?.payload.statusAvailability.current ?? (yield* select(selectCurrentStatus)),
    );
    failures = outcome === 'failed' ? failures + 1 : 0;

    // A lost connection is the greater news, and explains this one.
    if (yield* select(selectIsConnectionError)) continue;
    const isShown = (yield* select(selectError)).message === STATUS_NOT_SAVED;
    if (failures > 0 && !isShown) yield* put(errorActions.showError({ message: STATUS_NOT_SAVED }));
    if (outcome === 'sent' && isShown) yield* put(errorActions.resetError());
  }
}
