/*
 * Fetches the daily and the global statistics and puts the outcome into the store as a succeeded
 * or a failed action. The global fetch also runs in a loop that lasts until the stop action
 * arrives. Both fetches catch their own errors, which is what lets the loop outlive a failed
 * request.
 */
import { call, delay, put, race, take } from 'typed-redux-saga';
import { AgentStatisticsApi, GlobalStatisticsApi } from '../../backend';
import { appLogger, requireSessionId } from '../../model';
import { dailyStatisticsActions, globalStatisticsActions } from '../../state';

const logContext = 'Statistics';
const pollIntervalMs = 60_000;

/**
 * requireSessionId runs inside the try, so if it throws, that too ends in the failed action
 * instead of an uncaught error in the saga.
 */
export function* getDailyStatistics() {
  try {
    yield* put(
      dailyStatisticsActions.dailyStatisticsSucceeded(yield* call(AgentStatisticsApi.get, requireSessionId())),
    );
  } catch (error) {
    appLogger.error({ logContext, message: 'Error in getDailyStatistics', contents: error });
    yield* put(dailyStatisticsActions.dailyStatisticsFailed());
  }
}

export function* getGlobalStatistics() {
  try {
    yield* put(
      globalStatisticsActions.setGlobalStatisticsSucceeded(yield* call(GlobalStatisticsApi.get, requireSessionId())),
    );
  } catch (error) {
    appLogger.error({ logContext, message: 'Error in getGlobalStatistics', contents: error });
    yield* put(globalStatisticsActions.setGlobalStatisticsFailed());
  }
}

/**
 * Has no end of its own. The delay begins after a fetch has finished, so requests never overlap,
 * and a slow answer pushes the next one back.
 */
function* pollGlobalStatistics() {
  while (true) {
    yield* call(getGlobalStatistics);
    yield* delay(pollIntervalMs);
  }
}

/**
 * The loop can't win the race, so the stop action is what settles it; the race then cancels the
 * loop, whether it is fetching or waiting.
 */
export function* watchGlobalStatisticsPoll() {
  yield* race([call(pollGlobalStatistics), take(globalStatisticsActions.globalStatisticsPollStop)]);
}
