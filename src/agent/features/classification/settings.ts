/*
 * Loads classification settings from the backend and reports the progress to the store.
 * getInitialClassificationData stores those of account and team and ends normally even on failure,
 * which it logs and reports; getClassification returns the settings for one interaction and throws
 * on failure.
 */
import { call, put, select } from 'typed-redux-saga';
import { DispositionSettingsApi } from '../../backend';
import { appLogger, requireSessionId } from '../../model';
import { classificationActions as actions, selectInitialClassificationSettings } from '../../state';

const logContext = 'Classification';

interface OfQueue {
  queueId?: string | number;
  queueName?: string;
}

function* fetchInitialSettings() {
  yield* put(actions.initialClassificationRequested());
  const settings = yield* call(DispositionSettingsApi.getMergedSettingsForAccountAndTeam, requireSessionId());
  yield* put(actions.initialClassificationSucceeded(settings));
  return settings;
}

/**
 * The settings go only to the caller: the success action carries none, so each request for a queue
 * calls the API again.
 */
function* fetchQueueSettings(queue: OfQueue) {
  const sessionId = requireSessionId();
  yield* put(actions.queueLevelClassificationRequested());
  const settings = yield* call(DispositionSettingsApi.getMergedSettingsForQueue, { sessionId, ...queue });
  yield* put(actions.queueLevelClassificationSucceeded());
  return settings;
}

export function* getInitialClassificationData() {
  try {
    appLogger.info({ logContext, message: 'Getting initial classification data' });
    yield* fetchInitialSettings();
    appLogger.info({ logContext, message: 'Got initial classification data' });
  } catch (error) {
    appLogger.error({ logContext, message: 'Error in getInitialClassificationData', contents: error });
    yield* put(actions.initialClassificationFailed());
  }
}

/** The queue's settings, else those of account and team. */
export function* getClassification({ queueId, queueName }: OfQueue) {
  try {
    // An id or a name is enough to ask for the queue. With neither, the stored settings are used,
    // and fetched only if the store has none.
    const settings =
      queueId || queueName
        ? yield* fetchQueueSettings({ queueId, queueName })
        : ((yield* select(selectInitialClassificationSettings)) ?? (yield* fetchInitialSettings()));
    appLogger.debug({ logContext, message: 'Classification Settings Success Fetch Result', contents: settings });
    return settings;
  } catch (error) {
    appLogger.error({ logContext, message: 'Error in getClassification', contents: error });
    const message = 'Caught Error in getClassification, queueId availability';
    appLogger.debug({ logContext, message, contents: { queueId, queueName } });
    if (queueId) yield* put(actions.queueLevelClassificationFailed());
    // Thrown on so that the caller cannot take a failure for missing settings.
    throw error;
  }
}
