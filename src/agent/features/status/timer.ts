/*
 * Keeps the status timer going: one loop dispatches a tick each second while the store calls the
 * timer active, and each tick is then handled by the second saga, which checks the time limits
 * and, during a live call, updates the host.
 */
import { call, delay, put, select } from 'typed-redux-saga';
import { linkRequestedCallId, pushCallBarState } from '../../host';
import { agentStatusActions, selectHasLiveCall, selectIsStatusTimerActive } from '../../state';
import { forceStatusOnTimeOut } from './forced-status';

const tickMs = 1000;

export function* watchAgentStatusTimer() {
  while (yield* select(selectIsStatusTimerActive)) {
    yield* delay(tickMs);
    yield* put(agentStatusActions.agentStatusTick());
  }
}

export function* onStatusTick() {
  // The time-out comes first, so the check for a live call sees the state it leaves behind.
  yield* call(forceStatusOnTimeOut);
  if (!(yield* select(selectHasLiveCall))) return;
  yield* call(pushCallBarState);
  yield* call(linkRequestedCallId);
}
