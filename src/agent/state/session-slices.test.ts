/*
 * Checks rules that show only after a sequence of actions. The helper stateAfter turns the actions
 * into a state, and each test compares a part of it or a selector's result. The rules concern
 * which connection error wins, which status an agent returns to, how generated notes are put
 * together and when a classification counts as satisfied.
 */
import { expect, test } from 'vitest';
import { AgentStatusPresets, InteractionType } from '../model';
import { stateAfter } from '../testing/state-after';
import {
  agentStatusActions,
  classificationActions,
  errorActions,
  aiClassificationAgentNotesActions as notes,
  selectIsClassificationSatisfied,
  selectPreviousStatusToReturn,
  toAgentStatusPayload,
} from '.';

const noHub = errorActions.showNoConnectionError({ type: 'noSignalRConnection' });
const noInternet = errorActions.showNoConnectionError({ type: 'noInternetConnection' });

// The first two cases send the same errors in both orders, so the winner cannot depend on which
// came last. Only the members named in the expectation are compared.
test.each([
  ['a lost internet connection outranks a later hub error', [noInternet, noHub], { type: 'noInternetConnection' }],
  ['and an earlier one', [noHub, noInternet], { type: 'noInternetConnection' }],
  ['a hidden connection error stays an error', [noHub, errorActions.hideError()], { show: false, isInError: true }],
  [
    'any other does not',
    [errorActions.showError({ message: 'LineIsBusy' }), errorActions.hideError()],
    { isInError: false, message: undefined },
  ],
])('%s', (_case, actions, expected) => {
  expect(stateAfter(...actions).error).toMatchObject(expected);
});

test('the status to return to outlasts a call and its wrap-up', () => {
  const { AVAILABLE, BUSY_ON_CALL, BUSY_WRAP_UP } = AgentStatusPresets;
  // The status just before the wrap-up is the call, yet AVAILABLE is expected: both busy statuses
  // must be passed over.
  const changes = [AVAILABLE, BUSY_ON_CALL, BUSY_WRAP_UP]
    .map(toAgentStatusPayload)
    .map(agentStatusActions.setAgentStatus);
  expect(selectPreviousStatusToReturn(stateAfter(...changes))).toEqual(AVAILABLE);
});

// Without action items their heading is missing too; with two, they are numbered from 1. The
// summary goes in with tags around "late" and must come out without them.
test.each([
  [[], 'AI Summary:\nA late parcel'],
  [['Call back', 'Refund'], 'AI Summary:\nA late parcel\n\nNext actions:\n1 - Call back\n2 - Refund'],
])('generated notes with the action items %j', (actionItems, value) => {
  const state = stateAfter(
    notes.requestToGenerateAINotes({ callId: 'c', typeId: InteractionType.IncomingCall }),
    notes.generatedNotesSuccessfully({ summary: 'A <b>late</b> parcel', actionItems }),
  );
  expect(state.classificationAIAgentNotes.generatedNotesResult).toEqual({ isLoading: false, value });
});

// Only the mode is set and no classification is chosen. OPTIONAL must therefore give false just as
// MANDATORY does, while a missing mode counts like DISABLED.
test.each([
  [undefined, true],
  ['DISABLED', true],
  ['OPTIONAL', false],
  ['MANDATORY', false],
] as const)('an invalid classification in the mode %s satisfies: %s', (mode, expected) => {
  expect(
    selectIsClassificationSatisfied(stateAfter(classificationActions.setSettingsForCurrentInteraction({ mode }))),
  ).toBe(expected);
});
