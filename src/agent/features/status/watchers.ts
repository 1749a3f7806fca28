/*
 * Ties the actions of the store to the sagas that handle statuses. One setAgentStatus sets off
 * several of them side by side: the sender, the clean-up, the delayed question to the host and the
 * timer.
 */
import {
  agentStatusActions,
  always,
  callDestinationsActions,
  customStatusesActions,
  every,
  latest,
  loadAgainAfter,
  queuesActions,
  setAvailable,
} from '../../state';
import { fetchActivities } from './activities';
import { cleanUpAfterStatusChange, removeFinishedCall } from './clean-ups';
import { applyForcedStatus, returnToUnreadChats } from './forced-status';
import { checkPresence, queryHostPresence, tracePresence } from './presence';
import { agentStatusSender } from './sender';
import { onStatusTick, watchAgentStatusTimer } from './timer';

/**
 * With latest, a new action replaces the run before it, which restarts the host's delay and keeps
 * a single timer loop. The sender is bound to no action here, because it reads the changes from
 * its own channel and must stay one loop to keep their order.
 */
export const statusWatchers = [
  every(agentStatusActions.agentStatusTick, onStatusTick),
  every(customStatusesActions.customStatusRequested, fetchActivities),
  loadAgainAfter(customStatusesActions.customStatusFailed, fetchActivities),
  always(agentStatusSender),
  every(agentStatusActions.setAgentStatus, cleanUpAfterStatusChange),
  latest(agentStatusActions.setAgentStatus, queryHostPresence),
  latest(agentStatusActions.setAgentStatus, watchAgentStatusTimer),
  every(setAvailable, removeFinishedCall),
  every(setAvailable, returnToUnreadChats),
  latest(agentStatusActions.forceAgentStatus, applyForcedStatus),
  latest(callDestinationsActions.receivingMirrowPresence, checkPresence),
  every(queuesActions.setQueues, tracePresence),
];
