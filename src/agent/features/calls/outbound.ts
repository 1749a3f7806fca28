/*
 * Requests an outbound call and completes its display once it has been set up. makeOutboundCall
 * only sends the request, and a failure there clears the chosen destination at once. After the hub
 * has brought the call, callOutboundInitiated opens its page, adds the name of the destination and
 * clears the choice.
 */
import type { PayloadAction } from '@reduxjs/toolkit';
import { call, put, select } from 'typed-redux-saga';
import { DialoutApi } from '../../backend';
import { pushCallBarState } from '../../host';
import { type Caller, requireSessionId } from '../../model';
import {
  callDestinationsActions,
  callStateActions,
  type OutboundCall,
  outboundActions,
  selectSelectedDestination,
} from '../../state';
import { callLog } from './call-log';
import { redirectToCallDetails } from './routing';

/** The backend goes on with "beginDialout". */
export function* makeOutboundCall({ payload }: PayloadAction<OutboundCall>) {
  try {
    callLog.info('Making outbound call', payload);
    // Put before the request, so that an early outcome finds it: pickUp accepts a call that has no
    // id yet only if a caller is awaited.
    yield* put(callStateActions.setAwaitedCaller({ callId: payload.requestId, number: payload.phoneNumber }));
    yield* call(DialoutApi.dialout, requireSessionId(), payload);
  } catch (error) {
    callLog.error('Failed to make outbound call', error);
    yield* put(outboundActions.outboundCallFailed());
    yield* put(callDestinationsActions.clearDestinationsState());
  }
}

export function* callOutboundInitiated({ payload: caller }: PayloadAction<Caller>) {
  // Read at the start, because clearDestinationsState below gives up the chosen destination.
  const name = (yield* select(selectSelectedDestination))?.contact?.name;
  yield* call(redirectToCallDetails);
  callLog.info('Made outbound call', caller);
  if (name) {
    yield* put(callStateActions.updateFirstCallerName(name));
    yield* call(pushCallBarState);
  }
  callLog.info('callOutboundInitiated successfully update first caller name after outbound call was initiated', name);
  yield* put(outboundActions.outboundCallSucceeded());
  yield* put(callDestinationsActions.clearDestinationsState());
}
