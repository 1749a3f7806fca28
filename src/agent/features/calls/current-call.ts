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
import { reportRefusal } from './feedback';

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

interface Refusal {
  callId: string | undefined;
  error: unknown;
}

/** A failure inverts its flag. When the call's end has reset the flag meanwhile, that would set it for the next call. */
export function* takeBack({ callId, error }: Refusal, failure: Action, flagOf: (call: FirstCall) => FlagState) {
  const { firstCall } = yield* select(selectCallState);
  if (firstCall.caller.callId !== callId) return;
  const isLive = yield* select(selectHasLiveCall);
  if (isLive || flagOf(firstCall).isLoading) yield* put(failure);
  if (isLive) yield* reportRefusal(error);
}
