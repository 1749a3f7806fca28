/*
 * Drives the whole top bar through the store that renderView sets up. Actions bring the agent into
 * a state, the tabs, buttons and options are read back as texts, and clicks are judged by the
 * resulting state, the calls to the host or the number of actions. The tables pair statuses and
 * call modes with what must be shown, and the later tests follow the focus and the language.
 */
import type { UnknownAction } from '@reduxjs/toolkit';
import { act, screen } from '@testing-library/react';
import { expect, onTestFinished, test, vi } from 'vitest';
import {
  AgentRoute,
  AgentStatus,
  CallMode,
  ConcurrentChats,
  AgentStatusPresets as presets,
  type StatusOption,
  statusOption,
  storeLanguage,
} from '../../model';
import {
  agentStatusActions,
  appActions,
  appConfigActions,
  callConferenceActions,
  callForwardActions,
  callStateActions,
  chatsActions,
  classificationActions,
  customStatusesActions,
  errorActions,
  outboundActions,
  selectActiveTab,
  selectCurrentStatus,
  selectEmailLanguage,
  toAgentStatusPayload,
} from '../../state';
import { byId, renderView } from '../../testing/render-view';
import { CompactDropdown } from '../../ui';
import { ErrorBar } from '../error-bar';
import { ContactCenterNavigation } from './top-bar';

const status = (entry: StatusOption) => agentStatusActions.setAgentStatus(toAgentStatusPayload(entry));
const call = callStateActions.setFirstCallMode;
const custom = (label: string) => ({ ...statusOption(AgentStatus.BusyOther, label), isCustom: true });
const renderBar = (...before: UnknownAction[]) => renderView(<ContactCenterNavigation />, { before });
/**
 * The query gives an empty list where nothing matches, so a closed menu reads as [] instead of
 * throwing.
 */
const texts = (role: string, filter = {}) => screen.queryAllByRole(role, filter).map((element) => element.textContent);

test('the quick button and the menu set the status; leaving goes to the host', async () => {
  const leave = vi.fn();
  // The second custom status shares its label with the built-in one, so the menu holds 'Available'
  // twice. The check for a single selected option then shows that the label alone does not decide
  // the selection.
  const before = [customStatusesActions.customStatusSucceeded([custom('Training'), custom('Available')])];
  const { user, store } = renderView(<ContactCenterNavigation />, { before, interop: { leave } });
  const current = () => selectCurrentStatus(store.getState());

  await user.click(screen.getByText('Go available'));
  expect(current()).toEqual(presets.AVAILABLE);
  expect(byId('quick-switch').textContent).toBe('Go on break');

  // The quick button has moved the focus to the menu, so Enter opens it without another click.
  await user.keyboard('{Enter}');
  expect(texts('option')).toEqual([
    'Available',
    'Accept internal calls',
    'Busy on break',
    'Training',
    'Available',
    'Sign out (leave Contact Center)',
  ]);
  expect(texts('option', { selected: true })).toHaveLength(1);
  await user.click(screen.getByText('Training'));
  expect(current()).toEqual(custom('Training'));

  await user.click(screen.getByRole('combobox'));
  // Signing out is an entry of the menu but not a status: the host is called once and 'Training'
  // stays current.
  await user.click(screen.getByText(/Sign out/));
  expect(leave).toHaveBeenCalledOnce();
  expect(current()).toEqual(custom('Training'));
});

// Built-in statuses appear in German, while a custom one keeps its own label even where that
// equals the English name of a built-in one.
test.each([
  ['a forced break', presets.BUSY_ON_BREAK, 'In der Pause'],
  ['a status of the system', presets.BUSY_WRAP_UP, 'In der Nachbearbeitung'],
  ['an activity that is not listed', custom('Available'), 'Available'],
])('the menu names %s', (_name, entry, text) => {
  renderBar(appActions.setLanguage('de'), status(entry));
  expect(byId('status-switcher-selected').textContent).toBe(text);
});

test('without a connection the status can not be changed', async () => {
  const { user, dispatch } = renderBar(status(presets.AVAILABLE));
  await user.click(screen.getByRole('combobox'));
  dispatch(errorActions.showNoConnectionError({ type: 'noSignalRConnection' }));
  // One click could merely have closed a menu that was still open, so a second follows below;
  // neither may bring up an option.
  await user.click(screen.getByRole('combobox'));
  expect(texts('option')).toEqual([]);
  await user.click(screen.getByRole('combobox'));
  expect(texts('option')).toEqual([]);
  expect(byId('quick-switch')).toHaveProperty('disabled', true);
});

// Each arrival makes canSwitch false while the menu is open. The e-mail and the calls do it
// through isOccupied, the chat through its status.
test.each([
  ['an e-mail', status(presets.BUSY_EMAILING)],
  ['a chat', status(presets.BUSY_CHATTING)],
  ['a ringing call', call(CallMode.Ringing)],
  ['a callback', call(CallMode.IncomingCallback)],
  ['a call that is already dialled', call(CallMode.Dialing)],
])('%s closes the menu, where a choice would leave it behind', async (_name, arrival) => {
  const { user, dispatch } = renderBar(status(presets.AVAILABLE));
  await user.click(screen.getByRole('combobox'));
  // Proves that the menu was open, without which the empty list at the end would show nothing.
  expect(texts('option')).toContain('Busy on break');
  dispatch(arrival);
  expect(texts('option')).toEqual([]);
});

// A row gives the status, the mode of the first call, the tabs after the home tab and the buttons.
// While ringing the agent is still Available, yet the quick button is gone because the call makes
// the agent occupied.
test.each([
  ['idle', presets.AVAILABLE, undefined, [], ['Go on break']],
  ['ringing', presets.AVAILABLE, CallMode.Ringing, ['Call details'], []],
  ['choosing whom to call', presets.BUSY_DIALING_OUT, undefined, ['Dial out'], ['Cancel']],
  ['dialling', presets.BUSY_DIALING_OUT, CallMode.Dialing, ['Call details'], ['Cancel']],
  [
    'choosing a transfer',
    presets.BUSY_ON_CALL,
    CallMode.TransferSelecting,
    ['Call details', 'Transfer to'],
    ['Cancel'],
  ],
  ['dialling a transfer', presets.BUSY_ON_CALL, CallMode.TransferDialling, ['Call details'], []],
  [
    'adding',
    presets.BUSY_ON_CALL,
    CallMode.ConferenceSelecting,
    ['Call details', 'Add to call', 'Attendees'],
    ['Cancel'],
  ],
  ['wrapping up', presets.BUSY_WRAP_UP, CallMode.Ended, ['Call details'], []],
  ['chatting', presets.BUSY_CHATTING, undefined, ['Chats'], ['Stop new chats']],
  ['on e-mail', presets.BUSY_EMAILING, undefined, ['Emails'], []],
])('%s shows its tabs and buttons', (_name, entry, mode, tabs, buttons) => {
  // A row without a mode dispatches no call action, so the store keeps its initial mode.
  renderBar(status(entry), ...(mode ? [call(mode)] : []));
  // The home tab comes first in every state and is left out of the comparison.
  expect(texts('tab').slice(1)).toEqual(tabs);
  expect(texts('button')).toEqual(buttons);
});

// Ended means no live call, so the first and last rows get their button from the status, the two
// between from the mode.
test.each([
  [presets.BUSY_DIALING_OUT, CallMode.Ended, 'Cancel', outboundActions.cancelDiallingOutRequested],
  [presets.BUSY_ON_CALL, CallMode.TransferSelecting, 'Cancel', callForwardActions.setCancelTransferRequested],
  [presets.BUSY_ON_CALL, CallMode.StartingConference, 'Cancel', callConferenceActions.setCancelConferenceRequested],
  [presets.BUSY_CHATTING, CallMode.Ended, 'Stop new chats', chatsActions.setConcurrentChats],
])('button %# asks for the action of its step', async (entry, mode, button, action) => {
  const { user, countOf } = renderBar(status(entry), call(mode));
  await user.click(screen.getByText(button));
  expect(countOf(action)).toBe(1);
});

/**
 * The first action turns isClassifying on, the second makes the tab of the classification the
 * active one.
 */
const classifying = [
  classificationActions.setClassificationActive({ isActive: true }),
  agentStatusActions.setActiveTab(AgentRoute.Classification),
];
const classificationTab = () => screen.getByRole('tab', { name: 'Classification' });
/**
 * The text query finds the element that directly holds the text, so the search climbs to the
 * button, which is what takes the focus.
 */
const quickButton = () => screen.getByText('Go on break').closest('button');

// A row gives the actions before rendering, the actions that make the element appear, and a
// getter. It has to be a getter because the element is looked up anew in each round, after it has
// appeared.
test.each([
  ['an error', [], [errorActions.showError({ message: 'PhoneExtInUse' })], () => byId('error-close')],
  ['the tab of a classification', classifying, [call(CallMode.Ended)], classificationTab],
  ['the quick button', [status(presets.BUSY_CHATTING)], [status(presets.AVAILABLE)], quickButton],
  ['Stop new chats', [], [status(presets.BUSY_CHATTING)], () => byId('stop-chats-button')],
  [
    'the notice that they are stopped',
    [status(presets.BUSY_CHATTING)],
    [chatsActions.setConcurrentChatsSucceeded(ConcurrentChats.Stopped)],
    () => byId('chats-disabled-notification-button'),
  ],
])('%s takes the focus, but not from a text or an open list', async (_name, before, appearance, element) => {
  const hasFocus = () => document.activeElement === element();
  const view = (
    <>
      <textarea />
      <CompactDropdown id="list" options={[[{ id: 'one', value: 'One' }]]} triggerAriaLabel="List" />
      <ErrorBar />
      <ContactCenterNavigation />
    </>
  );
  // Three rounds differ only in what the agent is doing when the element appears; it may take the
  // focus only in the last.
  for (const work of ['text', 'list', 'nothing']) {
    const { user, dispatch, unmount } = renderView(view, { before });
    if (work === 'text') await user.type(screen.getByRole('textbox'), 'half a');
    if (work === 'list') await user.click(screen.getByRole('combobox', { name: 'List' }));
    // After the blur the body is the active element, which stands for an agent who is not working
    // in any field.
    if (work === 'nothing') act(() => (document.activeElement as HTMLElement).blur());
    dispatch(...appearance);
    // The name of the round is part of the compared pair, so a failure tells which round it was.
    expect([work, hasFocus()]).toEqual([work, work === 'nothing']);
    // Left mounted, the view would give the next round two text boxes, and getByRole throws on
    // more than one match.
    unmount();
  }
});

test('a click that stops or allows new chats leaves the cursor in the text', async () => {
  const view = (
    <>
      <textarea />
      <ContactCenterNavigation />
    </>
  );
  const { user, dispatch } = renderView(view, { before: [status(presets.BUSY_CHATTING)] });
  const text = screen.getByRole('textbox');
  await user.type(text, 'Good');
  await user.click(byId('stop-chats-button'));
  dispatch(chatsActions.setConcurrentChatsSucceeded(ConcurrentChats.Stopped));
  // keyboard() types into whatever has the focus, unlike type(), which first clicks its element.
  // The words arrive in the text only if neither the click nor the exchanged button has taken the
  // focus.
  await user.keyboard(' day');
  await user.click(byId('chats-disabled-notification-button'));
  dispatch(chatsActions.setConcurrentChatsSucceeded(undefined));
  await user.keyboard(' to you');
  expect(text).toHaveProperty('value', 'Good day to you');
});

test('a tab is reached by the arrow keys, and asks the host for its route', async () => {
  const navigate = vi.fn(async () => true);
  const { user, store } = renderView(<ContactCenterNavigation />, {
    before: [status(presets.BUSY_ON_CALL), call(CallMode.TransferSelecting)],
    interop: { navigate },
  });
  // Tab lands on the home tab, ArrowLeft loops round to the last tab, 'Transfer to', and the space
  // activates it.
  await user.keyboard('{Tab}{ArrowLeft} ');
  expect(navigate.mock.calls).toEqual([['transfer']]);
  expect(selectActiveTab(store.getState())).toBe('transfer');
  expect(texts('tab', { selected: true })).toEqual(['Transfer to']);
});

test('the language selector changes the texts and the e-mail language, but not inside the host', async () => {
  // The chosen language is put back even if the test fails, so that a later one does not start in
  // French.
  onTestFinished(() => storeLanguage('en'));
  const { user, store, dispatch } = renderView(<ContactCenterNavigation />, {
    before: [appActions.setLanguage('de-AT')],
    interop: { isFeatureEnabled: () => true },
  });
  // The e-mail language is resolved from the display language: 'de-AT' becomes 'de', while 'fr-CA'
  // below stays whole.
  expect(selectEmailLanguage(store.getState())).toBe('de');
  await user.click(screen.getByLabelText('Sprache'));
  await user.click(screen.getByText('Français (Canada)'));
  expect(byId('quick-switch').textContent).toBe('Se rendre disponible');
  expect(selectEmailLanguage(store.getState())).toBe('fr-CA');

  dispatch(appConfigActions.setAppType('mirrow'));
  // The label is looked up in French, the language chosen above; the German one would be missing
  // in any case and prove nothing.
  expect(screen.queryByLabelText('Langue')).toBeNull();
});
