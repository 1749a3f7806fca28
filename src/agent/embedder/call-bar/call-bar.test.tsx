/*
 * Tests the call bar through the custom element, with the store behind it. Each test plays actions
 * into the store before or after rendering, then presses a button or reads the text of the bar.
 * The element draws in its own React root and in its own time, so the buttons and later texts are
 * waited for instead of being read at once.
 */
import { screen } from '@testing-library/react';
import { beforeEach, expect, test } from 'vitest';
import { CallBarContainer } from '../../app/call-bar-container';
import {
  callStateActions as actions,
  appConfigActions,
  callConferenceActions,
  callForwardActions,
  errorActions,
  personalSettingsActions,
} from '../../state';
import { renderView } from '../../testing/render-view';
import { defineCallBarElement } from './element';

// Done once for the whole module, since a tag name can't be defined a second time.
defineCallBarElement();

// The element has a React root of its own, which no test can wrap in `act`.
beforeEach(() => void Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false }));

const onCall = [
  actions.setIncomingCall({ caller: { callId: 'first', name: 'Maya' }, direction: 'inbound' }),
  actions.setOnCall('inbound'),
];
const dialled = [actions.setSecondCallId('second'), actions.setWarmTransferMode()];
const answered = actions.setSecondCallAnswered();
/**
 * Leaves a transfer that was sent but has no outcome yet, during which Cancel must do nothing.
 */
const handingOver = [
  callForwardActions.forwardInboundCallToThirdParty({ caller: {}, transferType: 'BLIND' }),
  callForwardActions.forwardInboundCallToThirdPartyRequested(),
];
const joining = actions.setConferenceDiallingMode();
const recordable = personalSettingsActions.setPersonalSettingsSucceeded({
  noneProvided: false,
  isCallRecordingEnabled: true,
});
/**
 * Ends with the call held and its resumption asked for but not answered, when recording can't be
 * switched yet.
 */
const resuming = [actions.toggleHoldRequested(true), actions.toggleHoldSucceeded(), actions.toggleHoldRequested(false)];

// The columns are the button's name, the actions after the call was taken, the request to look for
// and how often it may appear. A count of 0 means that the button is there but does nothing, like
// Complete transfer before the second party has answered.
test.each([
  ['Cancel', [actions.setTransferMode()], callForwardActions.setCancelTransferRequested, 1],
  ['Cancel', [actions.setTransferMode(), ...handingOver], callForwardActions.setCancelTransferRequested, 0],
  ['End second call', dialled, callForwardActions.cancelWarmTransferRequested, 1],
  ['Complete transfer', dialled, callForwardActions.completeWarmTransferRequested, 0],
  ['Complete transfer', [...dialled, answered], callForwardActions.completeWarmTransferRequested, 1],
  ['Cancel', [actions.setConferenceMode()], callConferenceActions.setCancelConferenceRequested, 1],
  ['End both calls', dialled, actions.endCallRequested, 1],
  ['End second call', [joining], callConferenceActions.cancelAddConferenceMemberRequested, 1],
  [
    'Join calls',
    [joining, answered, actions.setSecondCallEnding()],
    callConferenceActions.completeConferenceRequested,
    0,
  ],
  ['Record', [recordable], actions.toggleRecordRequested, 1],
  ['Record', [recordable, ...resuming], actions.toggleRecordRequested, 0],
  ['Add to call', [actions.setOnConference()], actions.setConferenceSelecting, 1],
  ['Mute', [errorActions.showNoConnectionError({ type: 'noSignalRConnection' })], actions.toggleMuteRequested, 0],
  ['End call', [errorActions.showNoConnectionError({ type: 'noSignalRConnection' })], actions.endCallRequested, 1],
])('%s (case %#) asks once for what the step allows', async (name, steps, request, count) => {
  const { user, countOf } = renderView(<CallBarContainer />, { before: [...onCall, ...steps] });
  // A double click, so that a count of 1 also proves that the second click asked for nothing.
  await user.dblClick(await screen.findByRole('button', { name }));
  expect(countOf(request)).toBe(count);
});

const consulting = [...onCall, ...dialled, answered];
/**
 * Puts the second call on hold, so Maya, who waits at first, is the one connected afterwards.
 */
const switchCalls = actions.toggleHoldRequested({ callId: 'second', isOnHold: true });

test.each([
  ['a hold', onCall, actions.toggleHoldRequested(true), 'Connected', 'MayaOn hold'],
  ['a switch', consulting, switchCalls, 'MayaOn hold', 'MayaConnected'],
  ['a mute', onCall, actions.toggleMuteRequested(true), 'Connected', 'Muted'],
])('%s is said once it is so, not when it is pressed', async (_name, before, requested, former, next) => {
  const { dispatch } = renderView(<CallBarContainer />, { before: [...before, requested] });
  const bar = await screen.findByRole('region');
  expect(bar.textContent).toContain(former);
  expect(bar.textContent).not.toContain(next);
  // Both successes are sent in all three cases; the one that the case has asked for brings the new
  // text.
  dispatch(actions.toggleHoldSucceeded(), actions.toggleMuteSucceeded());
  await expect.poll(() => bar.textContent).toContain(next);
});

test('each call has an element of its own, and the desktop none', () => {
  const element = () => document.querySelector('app-call-bar');
  const { dispatch } = renderView(<CallBarContainer />, { before: onCall });
  const first = element();
  expect(JSON.parse(first?.getAttribute('caller') ?? '')).toEqual({ callId: 'first', name: 'Maya' });
  dispatch(actions.setEndCall());
  expect(element()).toBeNull();
  dispatch(...onCall);
  // The element of the second call must be neither the first one nor missing.
  expect([first, null]).not.toContain(element());
  dispatch(appConfigActions.setAppType('mirrow'));
  expect(element()).toBeNull();
});
