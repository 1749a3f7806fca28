/*
 * Rings a further party, a person or an IVR, and later merges that party into the conference. Both
 * adding sagas build a dial function and hand it to prepareMember, which has it dialled and marks
 * the attempt in the state. An answered party stays a second call until mergeCallerToConference
 * runs on a separate request. Failures go into the state as well, where the views pick them up.
 */
import { call, fork, put, select } from 'typed-redux-saga';
import { ConferenceApi, callingIdentity } from '../../backend';
import { navigateTo, pushCallBarState } from '../../host';
import { AgentRoute, requireSessionId } from '../../model';
import {
  callConferenceActions as actions,
  callDestinationsActions,
  callStateActions,
  errorActions,
  selectFirstCaller,
  selectIsClassificationEnabled,
  selectPersonalSettings,
} from '../../state';
import { dialSecondParty, reportRefusal, routeBackToCall } from '../calls';
import { dropMember, leaveProspectiveMember } from './cancelling';
import { conferenceLog } from './conference-log';

type Dial = (sessionId: string, milliSecondsTimeout: number | undefined) => Promise<unknown>;

/**
 * Each of these means that the attempt is given up. Clearing the pending state counts too, since a
 * view can do that without asking for a cancellation.
 */
const cancellations = [
  actions.cancelAddConferenceMemberRequested.type,
  actions.setCancelConferenceRequested.type,
  actions.clearPendingConferenceState.type,
];

/** Gives false when the agent cancelled while it rang. */
function* prepareMember(dial: Dial) {
  const { supervisedCallTransferTimeout } = yield* select(selectPersonalSettings);
  yield* put(actions.prepareParticipantRequested());
  const isAnswered = yield* dialSecondParty({
    dial: () => dial(requireSessionId(), supervisedCallTransferTimeout),
    drop: dropMember,
    cancellations,
    mode: callStateActions.setConferenceDiallingMode(),
  });
  // Nothing is put here, because the saga behind the cancelling action does the cleaning up.
  if (!isAnswered) return false;
  yield* put(actions.prepareParticipantSucceeded());
  yield* call(pushCallBarState);
  yield* call(routeBackToCall);
  return true;
}

export function* addCallerToConference({ payload }: ReturnType<typeof actions.addFirstCaller>) {
  const caller = yield* select(selectFirstCaller);
  try {
    conferenceLog.info('Adding caller to conference', payload);
    const leg = { ...callingIdentity(payload.callerId, caller), destPhoneNumber: payload.attemptedNumber };
    // The session and the ring limit are left to prepareMember, so both kinds of party share them.
    const dial: Dial = (sessionId, milliSecondsTimeout) =>
      ConferenceApi.prepare(sessionId, { ...leg, milliSecondsTimeout });
    if (yield* prepareMember(dial)) conferenceLog.info('Connected to intended conference caller');
  } catch (error) {
    conferenceLog.info('Failed to connect to intended conference caller', { error, data: payload });
    yield* put(errorActions.showError({ message: 'FailPrepareCaller' }));
    // Forked because it waits for the dropped call to end, and the pending state is to be cleared
    // without that wait.
    yield* fork(leaveProspectiveMember);
    yield* put(actions.clearPendingConferenceState());
  }
}

export function* addIvrCallerToConference({ payload }: ReturnType<typeof actions.addFirstCallerIVR>) {
  try {
    conferenceLog.info('Adding IVR caller to conference', payload);
    // The ID comes as text and goes out as a number, '301' as 301.
    const leg = {
      callingName: payload.name,
      callingNumber: payload.callerId,
      ivrId: Number.parseInt(payload.ivrId, 10),
    };
    const dial: Dial = (sessionId, milliSecondsTimeout) =>
      ConferenceApi.prepareIvr(sessionId, { ...leg, milliSecondsTimeout });
    if (yield* prepareMember(dial)) conferenceLog.info('Added IVR caller to conference');
  } catch (error) {
    conferenceLog.error('Failed to add IVR caller to conference', { error, data: payload });
    // This makes ConferenceFailureHandler show its card, which stays until the pending state is
    // cleared.
    yield* put(actions.prepareParticipantFailed());
    yield* reportRefusal(error);
    yield* leaveProspectiveMember();
  }
}

export function* mergeCallerToConference() {
  try {
    conferenceLog.info('Merging caller to conference');
    // The same request with accepted set to false drops the party, see dropMember.
    yield* call(ConferenceApi.complete, requireSessionId(), { accepted: true });
    // getJoinedMembers starts on this and fetches the list with the new guest.
    yield* put(actions.completeConferenceSucceeded());
    yield* put(callStateActions.setOnConference());
    const isClassifying = yield* select(selectIsClassificationEnabled);
    yield* call(navigateTo, isClassifying ? AgentRoute.Classification : AgentRoute.CallDetails);
    yield* put(callDestinationsActions.clearSelectedDestinationsState());
    yield* call(pushCallBarState);
    conferenceLog.info('Merged caller to conference');
  } catch (error) {
    conferenceLog.error('Error in mergeCallerToConference', error);
    yield* put(callDestinationsActions.clearSelectedDestinationsState());
    // The second call is not removed here; ConferenceFailureHandler does that when it sees this
    // failure.
    yield* put(actions.completeConferenceFailed());
  }
}
