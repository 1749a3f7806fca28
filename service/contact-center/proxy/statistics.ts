/*
 * Works out the figures for the agent's own day and the service level of all queues. Times come
 * from the agent's seconds in groups of statuses, counts from `today`.
 */
import { AgentStatus } from '#shared/contact-center/agent-state';
import { statisticsEndpoints } from '#shared/contact-center/statistics';
import { serviceLevelPercent } from '../center/queue';
import { sessionRoutes } from './route';

export const statisticsRoutes = sessionRoutes(statisticsEndpoints, {
  agentStatistics({ session: { agent } }) {
    const { callsHandled, callsMissed, transfers } = agent.today;
    // Dialing out counts as time on a call, and so enters both the total and the average.
    const onCall = agent.secondsIn(AgentStatus.BusyOnCall, AgentStatus.BusyDialingOut);
    const wrappingUp = agent.secondsIn(AgentStatus.BusyWrappingUp, AgentStatus.BusyAfterCallWork);
    // The averages divide by the calls handled, but by at least 1. 600 seconds over 4 calls give
    // 150; 90 seconds with no call handled give 90, where a division by zero would give no usable
    // number.
    return {
      averageCallTimeSeconds: Math.round(onCall / Math.max(callsHandled, 1)),
      averageWrapUpTimeSeconds: Math.round(wrappingUp / Math.max(callsHandled, 1)),
      totalSecondsAvailable: agent.secondsIn(AgentStatus.Available, AgentStatus.AcceptInternalCalls),
      totalSecondsOnCall: onCall,
      totalSecondsWrappingUp: wrappingUp,
      totalSecondsNotSet: agent.secondsIn(AgentStatus.NotSet, AgentStatus.NotAvailable),
      totalSecondsOnBreak: agent.secondsIn(AgentStatus.BusyOnBreak),
      totalSecondsBusy: agent.secondsIn(AgentStatus.BusyOther, AgentStatus.BusyChatting, AgentStatus.BusyOnEmail),
      totalCallsHandled: callsHandled,
      totalCallsMissed: callsMissed,
      thirdPartyTransferCount: transfers,
    };
  },

  globalStatistics: ({ center }) => ({ serviceLevelPercent: serviceLevelPercent(center.queues) }),
});
