/*
 * Sets the caller IDs that dialling starts with, once for outbound calls and once for transfers
 * and conferences. The saga loads the identities if none is there yet, derives a base ID, and then
 * lets a remembered choice override it if the host has that feature on. Readiness is signalled
 * last. A failure on the way ends in the catch, which puts the call transfer in error instead.
 */
import { put, select } from 'typed-redux-saga';
import { AgentStatus, appLogger } from '../../model';
import {
  CALLERS_ID,
  type CallerId,
  callerIdActions,
  callTransferActions,
  type PreselectedCallerIds,
  type RootState,
  selectCallerIdState,
  selectCurrentStatusName,
  selectFirstCallDirection,
  selectFirstCaller,
  selectIsHostFeatureOn,
  selectPreferredCallerId,
} from '../../state';
import { getAdditionalCallersInformation } from '../calls';

const setters = {
  outbound: callerIdActions.setDefaultCallerId,
  transferConference: callerIdActions.setTransferConferenceCallerId,
};

/** By type and number, because an entry's id changes at every load. */
export function rememberedAs({ id, callerIdType, callingNumber }: CallerId): string {
  // Type `Other` with number `200` gives `Other_200`. The caller's own ID keeps its constant,
  // since its number differs from call to call.
  return id === CALLERS_ID ? CALLERS_ID : `${callerIdType}_${callingNumber}`;
}

const selectIsOutboundUse = (state: RootState) =>
  selectCurrentStatusName(state) === AgentStatus.BusyDialingOut || selectFirstCallDirection(state) === 'outbound';

function* applyRememberedCallerId(context: keyof PreselectedCallerIds) {
  const { callerIds, preselectedCallerId } = yield* select(selectCallerIdState);
  // With nothing remembered, the comparison is with undefined and finds no entry. The base ID then
  // stays, as it does when the remembered entry has left the list.
  const entry = callerIds.value.find((callerId) => rememberedAs(callerId) === preselectedCallerId?.[context]);
  if (entry) yield* put(setters[context]({ id: entry.id }));
}

/** Chooses the identities with which the dial-out, transfer and add-to-call tabs start. */
export function* setCallerIds() {
  const logContext = 'Caller IDs';
  try {
    appLogger.info({ logContext, message: 'Setting caller IDs' });
    // One failed load at sign-in would otherwise rule out transfers for the whole session.
    if (!(yield* select(selectPreferredCallerId))) yield* getAdditionalCallersInformation();
    const isOutboundUse = yield* select(selectIsOutboundUse);
    // Read again, because the load above may just have filled it.
    const base = yield* select(selectPreferredCallerId);
    if (!base) throw new Error('The caller IDs have not been loaded');
    const { number = '' } = yield* select(selectFirstCaller);
    yield* put(isOutboundUse ? callerIdActions.hideCallersId() : callerIdActions.showCallersId(number));

    // A dummy base gives way to the caller's own ID, except in outbound use, where that entry has
    // just been hidden.
    const id = base.isDummy && !isOutboundUse ? CALLERS_ID : base.id;
    yield* put(setters.outbound({ id }));
    yield* put(setters.transferConference({ id }));
    if (yield* select(selectIsHostFeatureOn, 'rememberSelectedCallerId')) {
      yield* applyRememberedCallerId('outbound');
      yield* applyRememberedCallerId('transferConference');
    }
    yield* put(callerIdActions.setIsReady(true));
    appLogger.info({ logContext, message: 'Caller IDs set' });
  } catch (error) {
    appLogger.error({ logContext: 'Call Management', message: 'Error in setCallerIds', contents: error });
    yield* put(callTransferActions.setIsCallTransferInError(true));
  }
}
