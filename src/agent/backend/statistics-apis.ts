/*
 * Fetches the agent's daily figures and the overall service level under the store's field names. A
 * value or whole answer that is missing becomes 0, so a zero may also mean that nothing was
 * reported.
 */
import { statisticsEndpoints } from '#shared/contact-center/statistics';
import type { DailyStatistics, GlobalStatistics } from '../state';
import { callBackend } from './call-backend';

export const AgentStatisticsApi = {
  async get(sessionId: string): Promise<DailyStatistics> {
    const day = (await callBackend(statisticsEndpoints.agentStatistics, { sessionId })) ?? {};
    // The times stay in seconds though the new names drop the unit: averageCallTimeSeconds of 42
    // gives averageCallTime 42.
    return {
      averageWrapUpTime: day.averageWrapUpTimeSeconds ?? 0,
      averageCallTime: day.averageCallTimeSeconds ?? 0,
      totalAvailableTime: day.totalSecondsAvailable ?? 0,
      totalWrapUpTime: day.totalSecondsWrappingUp ?? 0,
      totalNotReadyTime: day.totalSecondsNotSet ?? 0,
      totalOnCallTime: day.totalSecondsOnCall ?? 0,
      totalOnBreakTime: day.totalSecondsOnBreak ?? 0,
      totalOnOtherTime: day.totalSecondsBusy ?? 0,
      callsHandled: day.totalCallsHandled ?? 0,
      transferOut: day.thirdPartyTransferCount ?? 0,
      missedCalls: day.totalCallsMissed ?? 0,
    };
  },
};

export const GlobalStatisticsApi = {
  async get(sessionId: string): Promise<GlobalStatistics> {
    const statistics = await callBackend(statisticsEndpoints.globalStatistics, { sessionId });
    return { totalServiceLevel: statistics?.serviceLevelPercent ?? 0 };
  },
};
