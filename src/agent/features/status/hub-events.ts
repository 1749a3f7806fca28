/*
 * Turns status requests from the hub into forceAgentStatus actions. A supervisor's request and an
 * outside custom request share forceStatusFromCode, which checks the code against the current
 * status; they differ in how a refusal is reported, in the log or as the answer.
 */
import type { HubHandlers } from '../../backend';
import { AgentStatus, appLogger, forcedStatusAllowedFrom } from '../../model';
import {
  type AppStore,
  agentStatusActions,
  type ForceReason,
  selectCurrentStatus,
  selectCustomStatusList,
  selectIsIncomingCall,
} from '../../state';

interface StatusRequest {
  code: number;
  reason: ForceReason;
  /** The name of a custom activity. */
  description?: string;
}

function forceStatusFromCode(store: AppStore, { code, reason, description }: StatusRequest): { isForced: boolean } {
  const state = store.getState();
  const current = selectCurrentStatus(state);
  const rule = forcedStatusAllowedFrom[code];
  // An unknown code has no rule and is refused like a status that the rule doesn't start from. An
  // incoming call stops an outside request, but not a supervisor.
  if (!rule?.from.includes(current.status) || (reason === 'External' && selectIsIncomingCall(state)))
    return { isForced: false };

  const isCustom = rule.target === AgentStatus.BusyOther;
  const activity = isCustom ? selectCustomStatusList(state).find(({ label }) => label === description) : undefined;
  // A custom activity must exist in the agent's list under exactly this label, and asking for the
  // one that is already set is refused.
  if (isCustom && (!activity || activity.label === current.label)) return { isForced: false };

  store.dispatch(
    agentStatusActions.forceAgentStatus({ statusName: rule.target, availabilityStatus: activity, reason }),
  );
  return { isForced: true };
}

export const statusHubEvents: HubHandlers = {
  AgentHub: {
    ChangeStatusRequest({ store }, { Code }) {
      if (forceStatusFromCode(store, { code: Code, reason: 'Supervisor' }).isForced) return;
      appLogger.error({
        logContext: 'SignalR',
        message: `Unrecognised Agent status code during supervisor initiates status change, status code: ${Code}`,
      });
    },
  },
  customRequests: {
    // The code is converted first; text that isn't a number becomes NaN, finds no rule and is
    // answered with 'OperationAborted'.
    10({ store }, code, description) {
      const { isForced } = forceStatusFromCode(store, { code: Number(code), reason: 'External', description });
      return isForced ? 'Success' : 'OperationAborted';
    },
  },
};
