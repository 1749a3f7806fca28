/*
 * Moves the agent to a status that a timer, a supervisor or an outside request demands, and back
 * to the chat when messages are unread. A forced change takes two steps: forceAgentStatus puts the
 * demand into the store, as forceStatusOnTimeOut does here, and applyForcedStatus carries it out
 * from there. In between, selectStatusToForce may still hold it back, so a demand is no promise of
 * a change.
 */
import { call, put, select } from 'typed-redux-saga';
import { isOnCallControlRoute, navigateTo, showToastMessage } from '../../host';
import {
  AgentRoute,
  AgentStatus,
  AgentStatusPresets,
  appLogger,
  OVERTIME_STATUSES,
  type StatusOption,
} from '../../model';
import {
  agentStatusActions,
  classificationActions,
  type RootState,
  selectClassificationMode,
  selectCurrentStatusName,
  selectForceStatusReason,
  selectIsAuthenticated,
  selectIsChatEnabled,
  selectIsClassificationEdited,
  selectIsClassificationEnabled,
  selectIsInRouting,
  selectIsReturnToPreviousStatusEnabled,
  selectPreviousStatusToReturn,
  selectStatusTimer,
  selectUnreadChatCount,
  toAgentStatusPayload,
} from '../../state';

const logContext = 'Agent Status';

/**
 * A status without an entry here is not forced. BusyOther is left out because its option depends
 * on the activity and comes with the demand.
 */
const forcedPresets: Partial<Record<AgentStatus, StatusOption>> = {
  Available: AgentStatusPresets.AVAILABLE,
  NotAvailable: AgentStatusPresets.NOT_AVAILABLE,
  AcceptInternalCalls: AgentStatusPresets.ACCEPT_INTERNAL_CALLS,
  BusyOnBreak: AgentStatusPresets.BUSY_ON_BREAK,
};

/** None while the agent is in the middle of something that must not be cut short. */
function selectStatusToForce(state: RootState): StatusOption | undefined {
  const { forceStatus, forceStatusReason, forceStatusAvailability } = selectStatusTimer(state);
  // Classifying counts when the agent has begun to edit, or when the mode is mandatory even if
  // nothing is entered yet.
  const isClassifying =
    selectIsClassificationEnabled(state) &&
    (selectIsClassificationEdited(state) || selectClassificationMode(state) === 'MANDATORY');
  // Routing blocks every demand, classifying just the timer's: with a mandatory classification
  // open, 'Timer' gives undefined, while 'Supervisor' goes through.
  if (!forceStatus || selectIsInRouting(state) || (isClassifying && forceStatusReason === 'Timer')) return undefined;
  return forceStatus === AgentStatus.BusyOther ? forceStatusAvailability : forcedPresets[forceStatus];
}

/** Tells whether the status was changed. */
function* forceToAvailable() {
  const option = yield* select(selectStatusToForce);
  if (!option) return false;
  // Dispatched before the new status, so whoever handles it still finds the old one in the store.
  yield* put(classificationActions.wrapUpCutShort());
  yield* put(agentStatusActions.setAgentStatus(toAgentStatusPayload(option)));
  try {
    // The status is already set at this point, so an error in the navigation is logged and the
    // result below stays true.
    if ((yield* select(selectIsAuthenticated)) || isOnCallControlRoute())
      yield* call(navigateTo, AgentRoute.Statistics);
    yield* put(classificationActions.clearDispositionData());
  } catch (error) {
    appLogger.error({ logContext, message: 'Error in forceToAvailable', contents: error });
  }
  return true;
}

export function* applyForcedStatus() {
  const reason = yield* select(selectForceStatusReason);
  if (!reason) return;
  const isApplied = yield* call(forceToAvailable);
  // The agent is told of a supervisor's change, but not if it was held back.
  if (isApplied && reason === 'Supervisor')
    yield* showToastMessage('supervisorChangeStatus', { type: 'orange', ttl: 0 });
}

export function* forceStatusOnTimeOut() {
  const { forceStatus, forceStatusReason: reason, active: timerActive } = yield* select(selectStatusTimer);
  // Demands with another reason are dispatched elsewhere and must not be replaced by this one.
  if (reason !== 'Timer') return;
  const mayReturn = yield* select(selectIsReturnToPreviousStatusEnabled);
  const isOvertime = OVERTIME_STATUSES.includes(yield* select(selectCurrentStatusName));
  // With the feature on and the agent in an overtime status, the earlier status wins: if that was
  // BusyOnBreak, statusName becomes BusyOnBreak. With the feature off, in another status or with
  // no earlier one stored, the timer's own forceStatus is used.
  const availabilityStatus = mayReturn && isOvertime ? yield* select(selectPreviousStatusToReturn) : undefined;
  const statusName = availabilityStatus?.status ?? forceStatus;
  const feature = mayReturn ? 'enabled' : 'disabled';
  appLogger.info({
    logContext,
    message: `Force agent status to ${statusName} by reaching force to available timeout. Return to previous status feature ${feature}`,
  });
  // Carries the whole option too, because the name alone can't tell one custom activity from
  // another.
  yield* put(agentStatusActions.forceAgentStatus({ statusName, reason, availabilityStatus, timerActive }));
}

export function* returnToUnreadChats() {
  // The count is read just when chat is enabled; with nothing unread the agent stays where they
  // are.
  if (!(yield* select(selectIsChatEnabled)) || (yield* select(selectUnreadChatCount)) === 0) return;
  yield* call(navigateTo, AgentRoute.ChatView);
  yield* put(agentStatusActions.setAgentStatus(toAgentStatusPayload(AgentStatusPresets.BUSY_CHATTING)));
}
