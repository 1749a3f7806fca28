/*
 * Fetches the transfer data of an inbound call and finds out whether a new call is confirmed. In
 * mirrow mode mirrowCallExistsCheck polls a flag that settleOffer and settleDialout set; without
 * that mode the call counts as confirmed at once. The two note sagas lower the flag again, so that
 * it can't confirm the next call.
 */
import type { PayloadAction } from '@reduxjs/toolkit';
import { call, delay, put, select } from 'typed-redux-saga';
import { TransferDataApi } from '../../backend';
import { type CallDirection, requireSessionId } from '../../model';
import {
  callStateActions as actions,
  selectCallIncomingInMirrow,
  selectFirstCallId,
  selectIsMirrowMode,
} from '../../state';
import { callLog } from './call-log';
import { currentCall } from './current-call';

/**
 * Thirty rounds of 1000 ms give up after about 30 seconds.
 */
const confirmationRounds = 30;
const confirmationRoundMs = 1000;

export function* getTransferInboundInfo() {
  try {
    const { callId } = yield* currentCall();
    const data = yield* call(() => TransferDataApi.getTransferData(requireSessionId(), callId, 'inbound'));
    if (data) yield* put(actions.setTransferInfoData(data.clientTransferInformationFieldDataList));
  } catch (error) {
    // Only logged, as the call can go on without the transfer data.
    callLog.error('Error in getTransferInboundInfo', error);
  }
}

function* hostReportsCall() {
  for (let round = 0; round < confirmationRounds; round++) {
    // Read before the delay, so a flag that is already set still costs one round, and one that is
    // set during the last delay is missed.
    const isReported = yield* select(selectCallIncomingInMirrow);
    yield* delay(confirmationRoundMs);
    if (isReported) return true;
  }
  return false;
}

/** The call goes on whatever comes of it. */
export function* mirrowCallExistsCheck({ payload: direction }: PayloadAction<CallDirection>) {
  callLog.info('mirrowCallExistsCheck is waiting for call confirmation');
  const isConfirmed = !(yield* select(selectIsMirrowMode)) || (yield* hostReportsCall());
  yield* put(isConfirmed ? actions.mirrowCallConfirmationSucceeded() : actions.mirrowCallConfirmationFailed(direction));
}

export function* noteConfirmedCall() {
  yield* put(actions.setCallIncomingInMirrow(false));
  callLog.info('mirrowCallConfirmationSucceeded was successful');
}

export function* noteUnconfirmedCall() {
  yield* put(actions.setCallIncomingInMirrow(false));
  callLog.error(`No Mirrow call received for call with callId: ${yield* select(selectFirstCallId)}`);
}
