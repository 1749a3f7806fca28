/*
 * Types and routes for reading an agent's own figures and the overall service level, both by
 * session id. The answers are not checked at run time, and a figure may be missing; calculating
 * with undefined gives NaN, so a fallback is needed first.
 */
import { answering, endpoint } from './endpoint';

/** Of the agent's day so far. */
export interface BackendAgentStatistics {
  /**
   * Averages can't be summed like the totals: 10 seconds over one call and 20 over three make
   * 17.5, not 15.
   */
  averageWrapUpTimeSeconds?: number;
  averageCallTimeSeconds?: number;
  totalSecondsAvailable?: number;
  totalSecondsWrappingUp?: number;
  totalSecondsNotSet?: number;
  totalSecondsOnCall?: number;
  totalSecondsOnBreak?: number;
  totalSecondsBusy?: number;
  totalCallsHandled?: number;
  thirdPartyTransferCount?: number;
  totalCallsMissed?: number;
}

export const statisticsEndpoints = {
  agentStatistics: endpoint('GET', '/api/session/statistics/:sessionId', {
    answer: answering<BackendAgentStatistics>(),
  }),
  globalStatistics: endpoint('GET', '/api/session/global/statistics/:sessionId', {
    answer: answering<{ serviceLevelPercent?: number }>(),
  }),
};
