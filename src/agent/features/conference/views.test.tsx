/*
 * Renders the conference views against a store and checks what the agent sees, where the focus
 * goes and which actions are sent. State is built by dispatching actions before the render, and
 * later changes to the member list are dispatched in the same way, in place of answers from a
 * backend. The cases cover the attendees, the choice of a further member and the failed attempt.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { CallMode, type ConferenceMember } from '../../model';
import { callConferenceActions, callDestinationsActions, callerIdActions, callStateActions } from '../../state';
import { byId, renderView } from '../../testing/render-view';
import { ConferenceAttendeesRoute } from './attendees-panel';
import { ConferenceFailureHandler } from './conference-failure-handler';
import { ConferenceTabPanel } from './conference-tab-panel';

const member = (id: string, number: string, name?: string): ConferenceMember => ({
  id,
  number,
  name,
  destinationType: 'Conference Member',
});
/**
 * The panel takes the first member for the agent, and finds the caller by the ID 'call', which
 * matches the callId set in renderAttendees.
 */
const [me, caller] = [member('me', '100', 'Me'), member('call', '5550199')];
/**
 * The IVR is named 'Card' here but 'Card payment' among the destinations, which tests the match on
 * the start of the name.
 */
const [zoe, stranger, payment] = [member('zoe', '417', 'Zoë'), member('x', '5550123'), member('ivr', '301', 'Card')];
const members = (...others: ConferenceMember[]) =>
  callConferenceActions.conferenceMembersSucceeded([me, caller, ...others]);

/**
 * The tab list gives the focus somewhere to go when it leaves the attendees.
 */
function renderAttendees() {
  return renderView(
    <>
      <div id="navTabs">
        <div role="tablist">
          <button type="button" role="tab" aria-selected />
        </div>
      </div>
      <ConferenceAttendeesRoute />
    </>,
    {
      before: [
        callStateActions.setIncomingCall({
          caller: { callId: 'call', number: '+1 555 0199', queue: 'Sales' },
          direction: 'inbound',
        }),
        callDestinationsActions.mergeDestinations({
          destinations: [{ id: '301', name: 'Card payment', destinationType: 'IVR' }],
        }),
        members(zoe, payment, stranger),
      ],
    },
  );
}

const linesIn = (id: string) =>
  [...byId(id).querySelectorAll('[data-qa$="-info"]')].map(({ textContent }) => textContent);
const removeButton = (name: string) => screen.getByRole('button', { name: `Remove ${name}` });

test('the attendees are told apart by name or number, and the agent is left out', () => {
  const { dispatch } = renderAttendees();
  // Without a name the number of the call stands in its place; with one, the number from the list
  // joins the queue on the second line.
  expect(linesIn('original-attendees')).toEqual(['+1 555 0199 (original caller/callee)', 'Sales']);
  dispatch(callStateActions.updateFirstCallerName('Maya'));
  expect(linesIn('original-attendees')).toEqual(['Maya (original caller/callee)', '5550199 | Sales']);
  // The empty entry is the hidden number of the IVR; the last member has no name and shows a
  // number only.
  expect(linesIn('other-attendees')).toEqual(['Zoë', '417', 'Card', '', '5550123']);
});

test('attendees are removed by keyboard, and the focus is neither lost nor held', async () => {
  const { user, store, dispatch } = renderAttendees();
  expect(document.activeElement).toBe(removeButton('Zoë'));
  // An Enter may have been meant for what opened the list.
  expect(fireEvent.keyDown(removeButton('Zoë'), { key: 'Enter' })).toBe(false);
  // One Shift+Tab leaves the group from the second button, which shows that the buttons share one
  // tab stop.
  await user.keyboard('{ArrowDown}{Shift>}{Tab}{/Shift}');
  expect(document.activeElement).toBe(screen.getByRole('tab'));

  // Coming back starts at the first button, so two steps down reach the third member, 'x'.
  await user.keyboard('{Tab}{ArrowDown}{ArrowDown}{Enter}');
  expect(store.getState().callConference.removeParticipant.value.memberId).toBe('x');
  dispatch(members(zoe, payment));
  // Index 2 is capped at 1 now that two members are left.
  expect(document.activeElement).toBe(removeButton('Card'));
  dispatch(members());
  // The focus moves in a timeout, hence the wait.
  await waitFor(() => expect(document.activeElement).toBe(screen.getByRole('tab')));
});

test('a further member is called with the caller ID that the selector shows', async () => {
  const { user, actions } = renderView(<ConferenceTabPanel />, {
    before: [
      callStateActions.setConferenceSelecting(),
      callerIdActions.setAvailableCallersInfoSucceeded([
        { id: 'team', callingName: 'Support', callingNumber: '100', callerIdType: 'Team' },
        { id: 'other', callingName: 'Billing', callingNumber: '200', callerIdType: 'Other' },
      ]),
      callerIdActions.setTransferConferenceCallerId({ id: 'team' }),
      callerIdActions.setDefaultCallerId({ id: 'other' }),
      callDestinationsActions.setSelectedAutomatedDestination({ id: '301', destinationType: 'IVR' }),
    ],
  });
  await user.click(screen.getByRole('button', { name: 'Make call' }));
  // The default caller ID is expected, not the 'team' one set for transfers and conferences.
  expect(actions).toContainEqual(
    callConferenceActions.addFirstCallerIVR({ callerId: '200', ivrId: '301', name: 'Billing' }),
  );
});

// No members means a plain call, so setConferenceMode applies; with a guest in the list it is
// setConferenceSelecting.
test.each([
  [[], CallMode.StartingConference],
  [[members(zoe)], CallMode.ConferenceSelecting],
])('a member who could not be joined leads back to the choice (%#)', (before, mode) => {
  const { store, dispatch, container } = renderView(<ConferenceFailureHandler>Details</ConferenceFailureHandler>, {
    before,
  });
  // The second call gets an ID first, so that its removal can be seen.
  dispatch(callStateActions.setSecondCallId('second'), callConferenceActions.completeConferenceFailed());
  const { callState, error } = store.getState();
  expect([callState.firstCall.mode, callState.secondCall.callId]).toEqual([mode, undefined]);
  expect(error.message).toBe('FailCompleteConference');
  expect(container.textContent).toBe('Details');

  dispatch(callConferenceActions.prepareParticipantFailed());
  expect(container.textContent).toBe('Failed to prepare caller');
});
