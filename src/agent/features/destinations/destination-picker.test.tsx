/*
 * Drives the destination picker as an agent would, with mouse and keyboard, and checks the page,
 * the store and the calls of `performAction`. `renderPicker` seeds the store with actions before
 * it renders, and each test adds those that its case needs. The tables cover the variants of
 * context and destination; the single tests follow longer paths such as a template that has to be
 * filled in.
 */
import type { UnknownAction } from '@reduxjs/toolkit';
import { screen, waitFor } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { type Destination, TransferControlType, TransferDataEntryMode, TransferStatusMode } from '../../model';
import {
  callDestinationsActions as actions,
  appActions,
  callerIdActions,
  callStateActions,
  callTransferActions,
  errorActions,
  personalSettingsActions,
  selectCallerIdState,
  selectTransferTemplateControls,
} from '../../state';
import { byId, renderView } from '../../testing/render-view';
import { DestinationPicker } from './destination-picker';
import type { PickerContext } from './picker-context';

const extension = { type: 'extension', value: '417' };
const landline = { type: 'landline', value: '5550417' };
const mobile = { type: 'mobile', value: '7700900' };

/**
 * Every person gets the same id, so a test that lists several has to override it.
 */
const person = (destinationType: Destination['destinationType'], ...numbers: (typeof mobile)[]): Destination => ({
  id: 'zoe',
  name: 'Zoë',
  destinationType,
  numbers,
});
const busyAgent: Destination = {
  id: 'ken',
  name: 'Ken',
  destinationType: 'Agents',
  number: '5501',
  status: 'Available',
};
/**
 * Attended by default; tests that need an unattended queue set the number to 0 or dispatch the
 * change.
 */
const queue: Destination = { id: '7', name: 'Sales', destinationType: 'Queues', totalLoggedOn: 2 };

const inboundCall = callStateActions.setIncomingCall({
  caller: { callId: 'c', number: '5550199' },
  direction: 'inbound',
});

// The list draws as many rows as it has room for.
beforeEach(() => vi.spyOn(Element.prototype, 'clientHeight', 'get').mockReturnValue(128).mockRestore);

function renderPicker(context: PickerContext, destinations: Destination[], ...before: UnknownAction[]) {
  const performAction = vi.fn();
  // The test's own actions run last, after the validation. One that brings a template must
  // therefore validate again.
  const view = renderView(<DestinationPicker context={context} type="BLIND" performAction={performAction} />, {
    before: [actions.setFilteredDestinations(destinations), callTransferActions.updateValidation(), ...before],
    interop: { isFeatureEnabled: (name) => name === 'rememberSelectedCallerId' },
  });
  // The rows are looked up at the time of the click, so it also works for a list that was filled
  // after rendering.
  return { ...view, performAction, chooseFirst: () => view.user.click(screen.getAllByRole('option')[0] as Element) };
}

/**
 * A function, because the button exists only once a destination is chosen.
 */
const completeButton = () => byId('complete-call-transfer') as HTMLButtonElement;
const changeButton = () => screen.getByRole('button', { name: 'Change destination' });

// Queues are offered only for the transfer of an inbound call, and the outbound context has no IVR
// either.
test.each<[PickerContext, UnknownAction, string[]]>([
  ['transfer', inboundCall, ['All', 'Contact Center', 'IVR', 'Agents', 'Queue']],
  ['transfer', callStateActions.setOnCall('outbound'), ['All', 'Contact Center', 'IVR', 'Agents']],
  ['conference', inboundCall, ['All', 'Contact Center', 'IVR', 'Agents']],
  ['outbound', inboundCall, ['All', 'Contact Center', 'Agents']],
])('the filters of %s (%#)', (context, call, filters) => {
  renderPicker(context, [], call);
  // Compares the whole list, so the order of the filters counts as well.
  expect(screen.getAllByRole('radio').map(({ textContent }) => textContent)).toEqual(filters);
});

/**
 * In this mode a transfer to an agent depends on availability too.
 */
const checked = personalSettingsActions.setPersonalSettingsSucceeded({
  transferStatusMode: TransferStatusMode.Check,
  noneProvided: false,
  isCallRecordingEnabled: false,
});
/**
 * Blocks without a message, hence a case below that expects neither a call nor an alert.
 */
const offline = errorActions.showNoConnectionError({ type: 'noInternetConnection' });

// Each row gives a name, the context, the destination, extra actions and the outcome. `dials` is
// the number that must be called and `says` a part of the alert. An empty outcome means that the
// button stays blocked without a word.
test.each<[string, PickerContext, Destination, UnknownAction[], { dials?: string; says?: string }]>([
  ['one number', 'outbound', person('Company', mobile), [], { dials: mobile.value }],
  [
    "a colleague's number beside an extension",
    'outbound',
    person('Company', extension, mobile),
    [],
    { dials: mobile.value },
  ],
  ['an extension alone', 'outbound', person('Company', extension), [], { says: 'Calls to extension numbers' }],
  ['several numbers', 'outbound', person('Contact Center', extension, mobile), [], {}],
  ['a lost connection', 'outbound', person('Company', mobile), [offline], {}],
  ['a busy agent, to consult', 'conference', busyAgent, [], { says: 'cannot take your call' }],
  ['a busy agent, to transfer to', 'transfer', busyAgent, [], { dials: '5501' }],
  ['a busy agent, where transfers are checked', 'transfer', busyAgent, [checked], { says: 'cannot take your call' }],
  ['an available agent', 'outbound', { ...busyAgent, available: true }, [], { dials: '5501' }],
  ['an unattended queue', 'transfer', { ...queue, totalLoggedOn: 0 }, [], { says: 'unattended queue' }],
])('choosing %s', async (_case, context, destination, before, { dials, says }) => {
  const { user, chooseFirst, performAction } = renderPicker(context, [destination], ...before);
  await chooseFirst();
  // The chosen row disappears with the list, and the focus must not be lost with it.
  expect(document.activeElement).not.toBe(document.body);
  // Without `says` both sides are undefined, which proves that there is no alert. The query would
  // throw if there were several.
  expect(screen.queryByRole('alert')?.textContent).toEqual(says && expect.stringContaining(says));
  // Clicked in the blocked cases too: a disabled button must swallow it.
  await user.click(completeButton());
  // The number is the second argument. Comparing all calls also catches a second one.
  expect(performAction.mock.calls.map(([, number]) => number)).toEqual(dials ? [dials] : []);
});

test('one of several numbers is picked by keyboard, never the extension', async () => {
  const { user, chooseFirst, performAction } = renderPicker('outbound', [
    person('Contact Center', extension, landline, mobile),
  ]);
  await chooseFirst();
  // Nothing is picked yet, but the focus already skips the extension at the top.
  expect(document.activeElement).toBe(screen.getByLabelText('5550417 landline'));
  // Enter picks the landline. The arrow passes the disabled extension, wraps round to the mobile
  // number and picks it. Tab then leaves the group for the complete button, and the last Enter
  // presses it.
  await user.keyboard('{Enter}{ArrowUp}{Tab}{Enter}');
  expect(performAction).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ id: 'zoe' }), mobile.value);
});

// The queue is confirmed in the automated panel and the person in the contact panel, so both are
// covered.
test.each([queue, person('Company', mobile)])(
  '$destinationType: one attempt at a time, and another after a refusal',
  async (destination) => {
    const { user, chooseFirst, performAction, dispatch } = renderPicker('transfer', [destination]);
    await chooseFirst();
    // The second click comes before the application reports that it is busy, so the button's own
    // flag has to stop it.
    await user.dblClick(completeButton());
    dispatch(appActions.setIsShowSpinner(true));
    await user.click(completeButton());
    // Three clicks so far, one attempt.
    expect(performAction).toHaveBeenCalledOnce();

    // The end of the busy state clears the flag, whatever the outcome was.
    dispatch(appActions.setIsShowSpinner(false));
    const spinner = () => document.querySelector('.circle-loader-wrapper');
    // The spinner is held for 1000 ms, so it outlives this short busy state.
    expect(spinner()).not.toBeNull();
    // The button already works again while the spinner is still turning.
    await user.click(completeButton());
    expect(performAction).toHaveBeenCalledTimes(2);
    // The default timeout of `waitFor` is 1000 ms, about as long as the spinner is held, hence the
    // longer one.
    await waitFor(() => expect(spinner()).toBeNull(), { timeout: 5000 });
  },
);

test('a queue that turns out to be unattended sends the focus to the way back', async () => {
  const { chooseFirst, dispatch } = renderPicker('transfer', [queue]);
  await chooseFirst();
  // Puts the focus on a live element first. The move below is then due to the dead end and not to
  // a lost focus.
  completeButton().focus();
  dispatch(actions.setDestinationAsUnattended(queue.id));
  expect(document.activeElement).toBe(changeButton());
});

test('a text that matches nothing offers its digits, and is still there after a change of mind', async () => {
  const { user, performAction } = renderPicker('outbound', [queue]);
  // Typed without a click, so the search field must have the focus from the start.
  await user.keyboard('+1 (202) call 555');
  // Brackets, spaces and letters are dropped while the leading plus stays: `+1202555`.
  const digits = await screen.findByRole('option', { name: /\+1202555/ }, { timeout: 5000 });
  expect(screen.queryByText('Nothing found')).toBeNull();
  await user.click(digits);
  await user.click(completeButton());
  expect(performAction).toHaveBeenCalledWith(
    expect.objectContaining({ destinationType: 'Contact Center' }),
    '+1202555',
  );

  await user.click(changeButton());
  // The field holds the text as it was typed, not the digits taken from it.
  expect(document.activeElement).toHaveProperty('value', '+1 (202) call 555');
  await user.click(screen.getByRole('button', { name: 'Clear' }));
  // There are no digits in this text, so nothing can be offered in place of a match.
  await user.keyboard('nobody');
  await screen.findByRole('heading', { name: 'Nothing found' }, { timeout: 5000 });
});

test('the host hears of the people in view, and then of the chosen one', async () => {
  // Four people with ids of their own, of whom the mocked height of 128 leaves two in view.
  const people = ['a', 'b', 'c', 'd'].map((id) => ({ ...person('Company', mobile), id, imUserId: id }));
  const { store, chooseFirst, dispatch } = renderPicker('outbound', []);
  // Reads the store afresh at each call, as `waitFor` needs.
  const tracked = () => store.getState().destinations.visibleCompanyDestinations;
  dispatch(actions.setFilteredDestinations(people));
  await waitFor(() => expect(tracked()).toEqual(['a', 'b']), { timeout: 5000 });
  await chooseFirst();
  // The choice narrows the list of tracked people to one.
  expect(tracked()).toEqual(['a']);
});

test('a transfer waits for the required fields of its template', async () => {
  // The mode is `OPTIONAL`, so "Case id" is mandatory only through its own `required`. The
  // positions run against the order of the array, which shows that the form sorts them.
  const template = callTransferActions.setTransferTemplateSucceeded({
    dataEntryMode: TransferDataEntryMode.OPTIONAL,
    controls: [
      { id: 1, position: 2, label: 'Reason', type: TransferControlType.DROP_DOWN_LIST, dropDownValues: ['Complaint'] },
      {
        id: 2,
        position: 1,
        label: 'Case id',
        type: TransferControlType.SINGLE_LINE_TEXT_BOX,
        required: true,
        desc: 'As on the invoice',
      },
    ],
  });
  // Validates once more, because the validation in `renderPicker` ran before this template was
  // there.
  const { user, store, chooseFirst } = renderPicker(
    'transfer',
    [queue],
    template,
    callTransferActions.updateValidation(),
  );
  const values = () => selectTransferTemplateControls(store.getState())?.map(({ value }) => value);
  await chooseFirst();
  // Position 1 comes first and gets the focus. Being mandatory, it shows its description as the
  // placeholder.
  expect(document.activeElement).toBe(screen.getByPlaceholderText('As on the invoice'));
  expect(completeButton().disabled).toBe(true);

  // Fills in the text, moves on to the list, opens it and steps from the empty entry down to
  // "Complaint".
  await user.keyboard('A-7{Tab}{Enter}{ArrowDown}{Enter}');
  // The store keeps the template's order, so "Reason" comes first here although it is second on
  // the screen.
  expect(values()).toEqual(['Complaint', 'A-7']);
  expect(completeButton().disabled).toBe(false);
  await user.keyboard('{Enter}{ArrowUp}{Enter}');
  // Taking the choice back leaves an empty text, not undefined.
  expect(values()).toEqual(['', 'A-7']);
  // An empty value counts as no selection, so the placeholder is back.
  expect(screen.getByRole('combobox', { name: 'Reason' }).textContent).toBe('Optional');
});

/**
 * The first entry appears in the list as "My Default ID" and not under its calling name; the
 * second keeps its name.
 */
const callerIds = callerIdActions.setAvailableCallersInfoSucceeded([
  { id: 'team', callingName: 'Support', callingNumber: '100', callerIdType: 'Team' },
  { id: 'other', callingName: 'Billing', callingNumber: '200', callerIdType: 'Other' },
]);

// The caller's own ID is remembered by its constant, another entry by type and number, as in
// `Other_200`. The conference sets the ID but remembers nothing.
test.each<[PickerContext, UnknownAction, string, object]>([
  [
    'transfer',
    callStateActions.setTransferMode(),
    "Caller's ID",
    { transferConference: { id: 'callersId' }, preselectedCallerId: { transferConference: 'callersId' } },
  ],
  [
    'outbound',
    callStateActions.removeCaller(),
    'Billing',
    { default: { id: 'other' }, preselectedCallerId: { outbound: 'Other_200' } },
  ],
  ['conference', callStateActions.setConferenceSelecting(), 'Billing', { default: { id: 'other' } }],
])('a caller ID that is chosen for %s', async (context, mode, name, expected) => {
  // The same order as in `setCallerIds`: the entries, then the caller's own ID, and readiness at
  // the end.
  const ready = [callerIds, callerIdActions.showCallersId('5550199'), callerIdActions.setIsReady(true)];
  const { user, store } = renderPicker(context, [], mode, ...ready);
  await user.click(screen.getByRole('combobox', { name: 'Caller ID' }));
  const options = screen.getAllByRole('option').map(({ textContent }) => textContent);
  // Name and number are separate elements, so their texts join without a space.
  expect(options).toEqual(["Caller's ID5550199", 'My Default ID100', 'Billing200']);
  await user.click(screen.getByRole('option', { name: new RegExp(name) }));

  const state = selectCallerIdState(store.getState());
  expect(state).toMatchObject(expected);
  // `toMatchObject` ignores extra keys, so the absence of a remembered choice needs a check of its
  // own.
  expect('preselectedCallerId' in state).toBe('preselectedCallerId' in expected);
});

// The load has succeeded with an empty list, which is a different case from a load that failed.
test('an account without a caller ID is told so', () => {
  renderPicker('outbound', [], callerIdActions.setAvailableCallersInfoSucceeded([]), callerIdActions.setIsReady(true));
  expect(screen.getByRole('combobox', { name: 'Caller ID' }).textContent).toBe('My Default ID');
  expect(byId('caller-id-dropdown-no-id').textContent).toContain('Your caller ID is not set up');
});
