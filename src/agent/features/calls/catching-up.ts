import { call, delay, put, select } from 'typed-redux-saga';
import { growingPause } from '#shared/values/growing-pause';
import { ConferenceApi } from '../../backend';
import { alphanumericEquals, type Caller, CallMode, requireSessionId } from '../../model';
import { callStateActions, getStore, selectCallState, selectIsUnansweredCall } from '../../state';
import { settleDialout, settleOffer } from './outcomes';

const longestPauseMs = 5000;

/** Only a list that names the caller says anything: it may be late, or empty for a call that is no conference. */
function* isListedWith({ callId, number }: Caller) {
  try {
    const members = yield* call(() => ConferenceApi.get(requireSessionId()));
    return members.some((member) => member.id === callId || (!!number && alphanumericEquals(member.number, number)));
  } catch {
    return false;
  }
}

/** After a cut, nobody says again that the call was picked up meanwhile, or that it rings no more. */
export function* catchUpWithCall() {
  for (let attempts = 1; yield* select(selectIsUnansweredCall); attempts++) {
    const { caller, mode, onPhone } = (yield* select(selectCallState)).firstCall;
    if (onPhone === 'over') return yield* put(callStateActions.setCallEnding(caller.callId ?? ''));
    const store = getStore();
    if (store && (onPhone === 'answered' || (!onPhone && (yield* isListedWith(caller)))))
      return void (yield* call(mode === CallMode.Ringing ? settleOffer : settleDialout, store, { Success: true }));
    yield* delay(growingPause(attempts, longestPauseMs));
  }
}
