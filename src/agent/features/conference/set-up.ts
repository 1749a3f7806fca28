/*
 * Prepares the picker for a new conference or for a further member. Old destinations are cleared,
 * fresh ones loaded, and openPicker then marks who is already on the call and navigates. Only the
 * set-up of a new conference loads the caller IDs as well.
 */
import { all, call, put, select } from 'typed-redux-saga';
import { navigateTo, pushCallBarState } from '../../host';
import { AgentRoute } from '../../model';
import {
  callDestinationsActions,
  callerIdActions,
  selectConferenceParticipants,
  selectFirstCaller,
  selectIsConferenceSelecting,
  selectIsStartingConference,
} from '../../state';
import { destinationsLog, loadCallDestinations, setCallerIds } from '../destinations';
import { conferenceLog } from './conference-log';

function* filterActiveConferenceParticipants() {
  const caller = yield* select(selectFirstCaller);
  const participants = yield* select(selectConferenceParticipants);
  // The participants may still be empty before the first merge, so the caller is named separately.
  yield* put(callDestinationsActions.setMembersOnCall([caller, ...participants]));
  destinationsLog.info('Filtering out active conference participants');
}

function* openPicker() {
  // While the destinations loaded, the caller may have hung up, or the agent cancelled.
  if (!(yield* select(selectIsStartingConference)) && !(yield* select(selectIsConferenceSelecting))) return;
  yield* filterActiveConferenceParticipants();
  yield* call(navigateTo, AgentRoute.Conference);
  yield* call(pushCallBarState);
}

export function* setUpConferenceState() {
  try {
    conferenceLog.info('Setting up conference state');
    yield* put(callerIdActions.setIsReady(false));
    yield* put(callDestinationsActions.clearDestinationsState());
    // Both loads run side by side; if one throws, redux-saga cancels the other and the picker
    // stays closed.
    yield* all([call(loadCallDestinations), call(setCallerIds)]);
    yield* openPicker();
  } catch (error) {
    destinationsLog.error('Error in setUpConferenceState', error);
  }
}

export function* setUpConferenceSelecting() {
  yield* put(callDestinationsActions.clearDestinationsState());
  yield* call(loadCallDestinations);
  yield* openPicker();
}
