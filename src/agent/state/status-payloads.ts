/*
 * Builds what a change of the agent's status carries: the chosen option and a fresh timer. For an
 * arbitrary option TIMED_STATUSES decides whether the timer is active, while the ready-made
 * payloads at the end state it themselves.
 */
import { type AgentStatus, AgentStatusPresets, type StatusOption, TIMED_STATUSES } from '../model';

export type ForceReason = 'Timer' | 'Supervisor' | 'External';

export interface StatusTimer {
  active: boolean;
  seconds: number;
  showMessage: boolean;
  initialTime?: number;
  forceStatus?: AgentStatus;
  forceStatusReason?: ForceReason;
  forceStatusAvailability?: StatusOption;
}

export interface AgentStatusPayload {
  statusAvailability: { current: StatusOption };
  timer: StatusTimer;
}

/**
 * initialTime is the moment of this call, so build the payload when the status changes; one kept
 * for later would carry an old start.
 */
export function makeAgentStatusPayload(current: StatusOption, isTimed: boolean): AgentStatusPayload {
  return {
    statusAvailability: { current },
    timer: { active: isTimed, initialTime: Date.now(), seconds: 0, showMessage: false },
  };
}

export function toAgentStatusPayload(option: StatusOption): AgentStatusPayload {
  return makeAgentStatusPayload(option, TIMED_STATUSES.includes(option.status));
}

/**
 * A function like its neighbours, not a constant, so that each use gets its own start time.
 */
export const busyOnCallPayload = () => makeAgentStatusPayload(AgentStatusPresets.BUSY_ON_CALL, true);
export const busyEmailingPayload = () => makeAgentStatusPayload(AgentStatusPresets.BUSY_EMAILING, true);
export const busyDiallingOutPayload = () => makeAgentStatusPayload(AgentStatusPresets.BUSY_DIALING_OUT, true);
export const availablePayload = () => makeAgentStatusPayload(AgentStatusPresets.AVAILABLE, false);
export const notReadyPayload = () => makeAgentStatusPayload(AgentStatusPresets.NOT_READY, true);
