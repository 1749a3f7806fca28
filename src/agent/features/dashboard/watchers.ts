/*
 * Ties the dashboard's actions to their sagas. The poll uses leading, not every, so that a second
 * start during a running poll does not set up another loop.
 */
import { dailyStatisticsActions, every, globalStatisticsActions, leading } from '../../state';
import { getDailyStatistics, getGlobalStatistics, watchGlobalStatisticsPoll } from './statistics';

export const dashboardWatchers = [
  every(dailyStatisticsActions.dailyStatisticsRequested, getDailyStatistics),
  every(globalStatisticsActions.setGlobalStatisticsRequested, getGlobalStatistics),
  leading(globalStatisticsActions.globalStatisticsPollStart, watchGlobalStatisticsPoll),
];
