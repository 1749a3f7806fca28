/*
 * Ties actions of registration, call state, classification and generated notes to the sagas that
 * answer them. Two entries listen to setOnCall: one starts the classification and the other loads
 * the summary of recent calls, neither waiting for the other.
 */
import { call, race, take } from 'typed-redux-saga';
import {
  aiClassificationAgentNotesActions as aiNotes,
  callStateActions,
  classificationActions,
  every,
  latest,
  registrationActions,
} from '../../state';
import { handleGeneratedNotes, requestGeneratedNotes } from './call/generated-notes';
import { getRecentCallSummary } from './call/summary';
import { saveCutShort, saveDispositionData, startCallClassification } from './call/workers';
import { saveAgain } from './saving';
import { getInitialClassificationData } from './settings';

/**
 * The race ends with whichever side comes first, and redux-saga cancels the loser, so a summary
 * still loading at removeCaller is given up.
 */
export const classificationWatchers = [
  every(registrationActions.setRegistrationSucceeded, getInitialClassificationData),
  latest(callStateActions.setOnCall, ({ payload }) => startCallClassification(payload)),
  // A summary that comes after its caller has gone would show beside the next one.
  latest(callStateActions.setOnCall, ({ payload }) =>
    race([call(getRecentCallSummary, payload), take(callStateActions.removeCaller)]),
  ),
  every(classificationActions.saveDispositionRequested, ({ payload }) => saveDispositionData(payload)),
  every(classificationActions.wrapUpCutShort, saveCutShort),
  every(classificationActions.savingPostponed, saveAgain),
  latest(aiNotes.requestToGenerateAINotes, ({ payload }) => requestGeneratedNotes(payload)),
  every(aiNotes.generatedNotesEnded, ({ payload }) => handleGeneratedNotes(payload)),
];
