import type { UnknownAction } from '@reduxjs/toolkit';
import { type DialingProgress, DialingReason, DialingState } from '#shared/contact-center/call-events';
import type { HubContext } from '../../backend';
import {
  callStateActions as actions,
  type RootState,
  selectCallForward,
  selectCallState,
  selectHasLiveCall,
  selectHasSecondCall,
  selectProspectiveParticipant,
  selectSecondCallId,
} from '../../state';
import { callLog } from './call-log';

type Effect = [logText: string, actions: (legId: string) => UnknownAction[]];

const secondCallIn = (mode: UnknownAction) => (legId: string) => [
  // One that was dropped a moment ago may still count as answered.
  actions.removeSecondCaller(),
  actions.setSecondCallId(legId),
  mode,
];

function isCancelled(state: RootState, { DialingState: stage, DialingReason: reason }: DialingProgress): boolean {
  if (stage !== DialingState.Dialing) return false;
  const { inProgress, completed } = selectCallForward(state);
  if (reason === DialingReason.Transfer) return !inProgress && !completed;
  return reason === DialingReason.Conference && !selectProspectiveParticipant(state).isAttemptingToAdd;
}

/** Of a party that doesn't answer, the request that dials it tells. */
const isTalking = (state: RootState, legId: string) =>
  selectHasSecondCall(state) && selectSecondCallId(state) === legId && selectCallState(state).secondCall.isAnswered;

const audioPath: Effect = ['Setting first call audio path id', (legId) => [actions.setFirstCallAudioPathId(legId)]];
const answered = () => [actions.setSecondCallAnswered()];
const hungUp = () => [actions.secondPartyHungUp()];

const outboundDialingProgressHandlers: Partial<Record<DialingState, Partial<Record<DialingReason, Effect>>>> = {
  [DialingState.Dialing]: {
    [DialingReason.Transfer]: ['Setting second call id (transfer)', secondCallIn(actions.setWarmTransferMode())],
    [DialingReason.Conference]: ['Setting second call id (merge)', secondCallIn(actions.setConferenceDiallingMode())],
    [DialingReason.Dialout]: audioPath,
    [DialingReason.ServerInitiatedDialout]: audioPath,
  },
  [DialingState.Answered]: {
    [DialingReason.Transfer]: ['Transfer target call answered', answered],
    [DialingReason.Conference]: ['Conference target call answered', answered],
  },
  [DialingState.Ended]: {
    [DialingReason.Transfer]: ['Transfer target call ended', hungUp],
    [DialingReason.Conference]: ['Conference target call ended', hungUp],
  },
};

export function followDiallingProgress({ store }: HubContext, progress: DialingProgress): void {
  callLog.info('[OutboundDialingProgress]', progress);
  const effect = outboundDialingProgressHandlers[progress.DialingState]?.[progress.DialingReason];
  if (!effect || (effect !== audioPath && !selectHasLiveCall(store.getState()))) return;
  if (isCancelled(store.getState(), progress)) return void store.dispatch(actions.cancelledPartyDialled());
  if (progress.DialingState === DialingState.Ended && !isTalking(store.getState(), progress.DstCallId)) return;
  const [logText, actionsFor] = effect;
  callLog.debug(logText, progress.DstCallId);
  for (const action of actionsFor(progress.DstCallId)) store.dispatch(action);
}
