import type { Action } from '@reduxjs/toolkit';
import { put, select } from 'typed-redux-saga';
import {
  type FirstCall,
  type FlagState,
  selectCallState,
  selectFirstCallDirection,
  selectFirstCallId,
  selectHasLiveCall,
} from '../../state';

export function* currentCall() {
  const callId = yield* select(selectFirstCallId);
  const direction = yield* select(selectFirstCallDirection);
  if (!callId || !direction) throw new Error('There is no call');
  return { callId, direction };
}

/** The caller may hang up during any wait. What comes late must neither revive the call nor touch the next. */
export function* isStillLive(callId: string | undefined) {
  return (yield* select(selectHasLiveCall)) && (yield* select(selectFirstCallId)) === callId;
}

/** A failure inverts its flag. When the call's end has reset the flag meanwhile, that would set it for the next call. */
export function* takeBack(failure: Action, flagOf: (call: FirstCall) => FlagState) {
  const { firstCall } = yield* select(selectCallState);
  if ((yield* select(selectHasLiveCall)) || flagOf(firstCall).isLoading) yield* put(failure);
}
