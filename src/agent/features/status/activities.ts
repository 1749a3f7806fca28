/*
 * Loads the agent's activities as custom statuses. Reading the session id happens inside the try,
 * so an error there also ends in customStatusFailed and a log entry.
 */
import { call, put } from 'typed-redux-saga';
import { AgentActivityApi } from '../../backend';
import { appLogger, requireSessionId } from '../../model';
import { customStatusesActions } from '../../state';

export function* fetchActivities() {
  try {
    yield* put(
      customStatusesActions.customStatusSucceeded(yield* call(AgentActivityApi.getActivities, requireSessionId())),
    );
  } catch (error) {
    appLogger.error({ logContext: 'Agent Status', message: 'Error in fetchActivities', contents: error });
    yield* put(customStatusesActions.customStatusFailed());
  }
}
