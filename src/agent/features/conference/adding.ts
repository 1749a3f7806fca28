import { call, fork, put, race, select, take } from 'typed-redux-saga';
import { ConferenceApi, callingIdentity } from '../../backend';
import { navigateTo, pushCallBarState } from '../../host';
import { AgentRoute, requireSessionId } from '../../model';
import {
  callConferenceActions as actions,
  callDestinationsActions,
  callStateActions,
  errorActions,
  selectFirstCaller,
  selectHasSecondCall,
  selectIsClassificationEnabled,
  selectPersonalSettings,
} from '../../state';
import { reportRefusal, routeBackToCall, withSpinner } from '../calls';
import { dropLostMember, releaseProspectiveMember } from './cancelling';
import { conferenceLog } from './conference-log';

type Dial = (sessionId: string, milliSecondsTimeout: number | undefined) => Promise<unknown>;

const cancellations = [
  actions.cancelAddConferenceMemberRequested.type,
  actions.setCancelConferenceRequested.type,
  actions.clearPendingConferenceState.type,
];

/** Gives false when the agent cancelled while it rang, or the party has hung up again. */
function* prepareMember(dial: Dial) {
  const { supervisedCallTransferTimeout } = yield* select(selectPersonalSettings);
  yield* put(actions.prepareParticipantRequested());
  const { cancelled } = yield* withSpinner(() =>
    race({
      answered: call(dial, requireSessionId(), supervisedCallTransferTimeout),
      cancelled: take(cancellations),
    }),
  );
  if (cancelled) return false;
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
    const dial: Dial = (sessionId, milliSecondsTimeout) =>
      ConferenceApi.prepare(sessionId, { ...leg, milliSecondsTimeout });
    if (yield* prepareMember(dial)) conferenceLog.info('Connected to intended conference caller');
  } catch (error) {
    conferenceLog.info('Failed to connect to intended conference caller', { error, data: payload });
    yield* put(errorActions.showError({ message: 'FailPrepareCaller' }));
    const wasDialled = yield* select(selectHasSecondCall);
    yield* put(actions.clearPendingConferenceState());
    yield* wasDialled ? releaseProspectiveMember() : dropLostMember(error);
  }
}

export function* addIvrCallerToConference({ payload }: ReturnType<typeof actions.addFirstCallerIVR>) {
  try {
    conferenceLog.info('Adding IVR caller to conference', payload);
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
    yield* put(actions.prepareParticipantFailed());
    yield* reportRefusal(error);
    if (yield* select(selectHasSecondCall)) {
      yield* put(callStateActions.setSecondCallEnding());
      yield* fork(releaseProspectiveMember);
    }
    yield* dropLostMember(error);
  }
}

export function* mergeCallerToConference() {
  try {
    conferenceLog.info('Merging caller to conference');
    yield* call(ConferenceApi.complete, requireSessionId(), { accepted: true });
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
    yield* put(actions.completeConferenceFailed());
  }
}
