import { call, delay } from 'typed-redux-saga';
import { growingPause } from '#shared/values/growing-pause';
import { ConferenceApi, refusalMentions, sendUntilTaken } from '../../backend';
import { CallMode, INCOMING_MODES, requireSessionId } from '../../model';
import { type AppStore, callStateActions, getStore, selectCallState } from '../../state';
import { forgetUnansweredCall, settleDialout, settleOffer, showDashboard } from './outcomes';

const longestPauseMs = 5000;
const callerIsGone = 'CallerHungUpOrInvalidCallId';

/** The backend lists who is on a call once it is answered, and refuses in its own way when there is none. */
function* askForCall() {
  let refusal: unknown;
  const list = () => ConferenceApi.get(requireSessionId());
  const isAnswered = yield* sendUntilTaken(list, { onFailure: (error) => (refusal = error) });
  if (isAnswered) return 'answered';
  return refusalMentions(refusal, callerIsGone) ? 'over' : 'unanswered';
}

function settle(store: AppStore, isAnswered: boolean) {
  const { mode, caller } = selectCallState(store.getState()).firstCall;
  const outcome = { Success: isAnswered, ErrorText: callerIsGone };
  if (mode === CallMode.Dialing) return settleDialout(store, outcome);
  if (mode && !INCOMING_MODES.includes(mode)) {
    if (!isAnswered) store.dispatch(callStateActions.setCallEnding(caller.callId ?? ''));
    return;
  }
  if (isAnswered) return mode === CallMode.Ringing ? settleOffer(store, outcome) : settleDialout(store, outcome);
  // The status stays: to the backend the agent is still available.
  forgetUnansweredCall(store);
  return showDashboard(store);
}

/** After a cut, nobody says again that the call was picked up meanwhile, or that it is over. */
export function* catchUpWithCall() {
  for (let attempts = 1; ; attempts++) {
    const line = yield* askForCall();
    const store = getStore();
    if (store && line !== 'unanswered') return void (yield* call(settle, store, line === 'answered'));
    yield* delay(growingPause(attempts, longestPauseMs));
  }
}
