/*
 * Fetches the agent's additional caller IDs into the store. The saga announces the request, asks
 * the backend and then reports success or failure. An error is logged and goes no further, so
 * whoever runs the saga carries on.
 */
import { call, put } from 'typed-redux-saga';
import { CallControlApi } from '../../backend';
import { appLogger, requireSessionId } from '../../model';
import { callerIdActions } from '../../state';

export function* getAdditionalCallersInformation() {
  try {
    appLogger.info({ logContext: 'Settings', message: 'Getting additional callers info' });
    yield* put(callerIdActions.setAvailableCallersInfoRequested());
    // The session is asked for inside the try, so a missing one that throws also ends as a failed
    // request.
    const callerIds = yield* call(CallControlApi.getAdditionalCallersIdInformation, requireSessionId());
    yield* put(callerIdActions.setAvailableCallersInfoSucceeded(callerIds));
    appLogger.info({ logContext: 'Settings', message: 'Got additional callers info' });
  } catch (error) {
    appLogger.error({
      logContext: 'Call Details',
      message: 'Error in getAdditionalCallersInformation',
      contents: error,
    });
    yield* put(callerIdActions.setAvailableCallersInfoFailed());
  }
}
