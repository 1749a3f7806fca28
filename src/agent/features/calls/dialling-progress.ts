/*
 * Turns progress events of outbound dialling into store actions. A table keyed by state and then
 * by reason gives a log text and a function that builds the actions from the leg's id, and
 * followDiallingProgress dispatches them in order if the store allows it. A pair without an entry
 * is logged and changes nothing.
 */
import type { UnknownAction } from '@reduxjs/toolkit';
import { type DialingProgress, DialingReason, DialingState } from '#shared/contact-center/call-events';
import type { HubContext } from '../../backend';
import { callStateActions as actions, selectCallState, selectHasLiveCall } from '../../state';
import { callLog } from './call-log';

type Effect = [logText: string, actions: (legId: string) => UnknownAction[]];

const secondCallIn = (mode: UnknownAction) => (legId: string) => [actions.setSecondCallId(legId), mode];

/**
 * Must stay one shared object, because followDiallingProgress recognises the first call's leg by
 * comparing with it.
 */
const audioPath: Effect = ['Setting first call audio path id', (legId) => [actions.setFirstCallAudioPathId(legId)]];
const answered = () => [actions.setSecondCallAnswered()];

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
};

export function followDiallingProgress({ store }: HubContext, progress: DialingProgress): void {
  callLog.info('[OutboundDialingProgress]', progress);
  const effect = outboundDialingProgressHandlers[progress.DialingState]?.[progress.DialingReason];
  // The first call's audio path may arrive before the call is live, whereas news of a second party
  // needs a live call to join.
  if (!effect || (effect !== audioPath && !selectHasLiveCall(store.getState()))) return;
  const isSecondParty = progress.DialingState === DialingState.Dialing && effect !== audioPath;
  // A party whose dialling was cancelled gets neither an id nor a mode, only the action that
  // reports it.
  if (isSecondParty && selectCallState(store.getState()).isDiallingCancelled)
    return void store.dispatch(actions.cancelledPartyDialled());
  const [logText, actionsFor] = effect;
  callLog.debug(logText, progress.DstCallId);
  for (const action of actionsFor(progress.DstCallId)) store.dispatch(action);
}
