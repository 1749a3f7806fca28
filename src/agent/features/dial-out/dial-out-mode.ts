/*
 * Takes the agent into dialling out and back. A start sets the status, the tab and the caller ID
 * first, and only then navigates the host and fills the list of destinations. An error in that
 * second part is logged and leaves the agent in dialling mode. Cancelling resets the caller ID,
 * the status and the dial-out state before it goes back to monitoring.
 */
import type { PayloadAction } from '@reduxjs/toolkit';
import { call, put, select } from 'typed-redux-saga';
import { showToastMessage } from '../../host';
import { AgentRoute, AgentStatus } from '../../model';
import {
  outboundActions as actions,
  agentStatusActions,
  busyDiallingOutPayload,
  callDestinationsActions,
  callerIdActions,
  notReadyPayload,
  selectCallerIdState,
  selectCurrentStatusName,
  selectFirstCallId,
  selectIsMirrowMode,
  selectKessaInterop,
} from '../../state';
import { callLog, goToMonitoring } from '../calls';
import { addPhonebookToDestinations, fetchAgents, requestHostContacts, setCallerIds } from '../destinations';

const interactionStatuses = [AgentStatus.BusyWrappingUp, AgentStatus.BusyChatting, AgentStatus.BusyOnEmail];

export function* startDiallingOut({ payload: offeredNumber }: PayloadAction<string | undefined>) {
  // A telephone link can come at any time, and a change of status would abandon the interaction in hand.
  const status = yield* select(selectCurrentStatusName);
  if ((yield* select(selectFirstCallId)) || interactionStatuses.includes(status)) {
    callLog.info('startDiallingOut is ignored during an interaction');
    yield* showToastMessage('finishBeforeDialling', { type: 'orange' });
    return;
  }
  // Only the empty string means a link without a number; `undefined` is a start without any link
  // and passes. An agent who is already dialling out goes on after the message, so that the former
  // number leaves the search box below.
  if (offeredNumber === '') {
    yield* showToastMessage('noNumberInLink', { type: 'orange' });
    if (status !== AgentStatus.BusyDialingOut) return;
  }
  // At another try, or another link, the caller ID that the agent has chosen stays.
  const hasCallerId = status === AgentStatus.BusyDialingOut && (yield* select(selectCallerIdState)).isReady;
  // From here on the state changes. `hasCallerId` had to be read before, or a first start could
  // pass for another try.
  yield* put(actions.clearDiallingOutError());
  yield* put(agentStatusActions.setAgentStatus(busyDiallingOutPayload()));
  yield* put(agentStatusActions.setActiveTab(AgentRoute.OutboundCall));
  if (!hasCallerId) yield* call(setCallerIds);
  try {
    const host = yield* select(selectKessaInterop);
    yield* call(() => host.navigate(AgentRoute.OutboundCall));
    yield* put(callDestinationsActions.setSearchText(offeredNumber ?? ''));
    yield* call(addPhonebookToDestinations);
    yield* call(fetchAgents);
    if (yield* select(selectIsMirrowMode)) yield* call(requestHostContacts);
    callLog.info('startDiallingOut is successfully initiated');
  } catch (error) {
    callLog.error('Error in startDiallingOut', error);
  }
}

export function* cancelDiallingOut() {
  yield* put(callerIdActions.resetDefaultCallerIdToDefault());
  yield* put(agentStatusActions.setAgentStatus(notReadyPayload()));
  yield* put(actions.cancelDiallingOutSucceeded());
  yield* put(actions.clearDiallingOutState());
  yield* call(goToMonitoring);
}
