/*
 * Checks the call-related slices through the root state: holding, caller IDs, destinations,
 * transfer data and conferences. The tests pass a sequence of actions to `stateAfter` and look at
 * the state or at a selector's result, so reducers and selectors are covered together. Where the
 * order of events matters, the table runs the same entries in both orders.
 */
import { describe, expect, test } from 'vitest';
import { type Destination, getDestinationKey, TransferDataEntryMode } from '../model';
import { stateAfter } from '../testing/state-after';
import {
  type CallerId,
  callStateActions as call,
  callerIdActions,
  callTransferActions,
  callConferenceActions as conference,
  callDestinationsActions as destinations,
  selectDestinations,
  selectPresenceByKey,
  selectProspectiveParticipant,
  selectVisibleDestinations,
} from '.';

// The expected pairs give the hold flags of the first and the second call, in that order.
describe('hold', () => {
  // Registers the second call, which the swapping cases need. The first call gets no id in this
  // table, so "first" is simply an id that isn't the second call's.
  const second = call.setSecondCallId('second');

  test.each([
    ['a flag holds the first call', [second, call.toggleHoldRequested(true)], [true, false]],
    [
      'holding the second call resumes the first',
      [second, call.toggleHoldRequested({ callId: 'second', isOnHold: true })],
      [false, true],
    ],
    [
      'resuming the first call holds the second',
      [second, call.toggleHoldRequested({ callId: 'first', isOnHold: false })],
      [false, true],
    ],
    [
      'a failed swap is taken back',
      [second, call.toggleHoldRequested({ callId: 'second', isOnHold: true }), call.toggleHoldFailed()],
      [true, false],
    ],
    [
      'a failed hold leaves the other call alone',
      [call.toggleHoldRequested(true), call.toggleHoldFailed()],
      [false, false],
    ],
  ])('%s', (_case, actions, expected) => {
    // Both flags are compared at once, so a case also fails when the call it doesn't name changes.
    // The failed swap goes from [false, true] to [true, false], while the failed plain hold, with
    // no second call, ends at [false, false].
    const { firstCall, secondCall } = stateAfter(...actions).callState;
    expect([firstCall.isOnHold.value, secondCall.isOnHold.value]).toEqual(expected);
  });
});

describe('caller IDs', () => {
  // The id doubles as the calling name, and the number is the same for all, so only id and type
  // can influence the outcome.
  const callerId = (id: string, callerIdType: CallerId['callerIdType']): CallerId => ({
    id,
    callerIdType,
    callingName: id,
    callingNumber: '1',
  });
  const loaded = callerIdActions.setAvailableCallersInfoSucceeded;

  // The columns are the loaded list, the id expected as default, and the expected values of the
  // two option groups. With a Team or Global entry the first group holds "My Default ID" and the
  // second leaves the team's entry out. With neither, the first of the list is the default, so "b"
  // wins over "a" although it sorts later.
  test.each([
    [[callerId('b', 'Other'), callerId('G', 'Global'), callerId('T', 'Team')], 'T', [['My Default ID'], ['G', 'b']]],
    [[callerId('G', 'Global')], 'G', [['My Default ID'], []]],
    [[callerId('b', 'Other'), callerId('a', 'Other')], 'b', [['b'], ['a']]],
  ])('choose their default and options (%#)', (list, id, labels) => {
    // Choosing "a" before the reset makes sure the expected default comes from the reset. In the
    // last row "a" is in the list, and still "b" is expected.
    const state = stateAfter(
      loaded(list),
      callerIdActions.setDefaultCallerId({ id: 'a' }),
      callerIdActions.resetDefaultCallerIdToDefault(),
    ).callerId;
    expect(state.default?.id).toBe(id);
    expect(state.options.map((group) => group?.map(({ value }) => value))).toEqual(labels);
  });

  test('offer the caller’s own number once, and prefer it to the placeholder', () => {
    const state = stateAfter(
      loaded([]),
      callerIdActions.showCallersId('111'),
      callerIdActions.showCallersId('222'),
    ).callerId;
    // `toMatchObject` also compares the length of arrays, so an entry left over from "111" would
    // fail here. The placeholder stays in the group, but the default has to be the real number.
    expect(state.options[0]).toMatchObject([{ isDummy: true }, { id: 'callersId', secondaryInfo: '222' }]);
    expect(state.default?.callingNumber).toBe('222');
  });
});

describe('destinations', () => {
  // Agent and contact share only the `imUserId`; their ids and names differ, so a join can't come
  // from those. The queue has no `imUserId` at all.
  const agent: Destination = { id: 'a', name: 'Zoe', imUserId: 'zoe', destinationType: 'Agents' };
  const contact: Destination = { id: 'c', name: 'Zoe Z.', imUserId: 'zoe', title: 'Lead', destinationType: 'Company' };
  const queue: Destination = { id: 'q', name: 'Billing', destinationType: 'Queues' };
  const merge = (list: Destination[], skipSort?: boolean) =>
    destinations.mergeDestinations({ destinations: list, skipSort });

  test.each([
    [agent, contact],
    [contact, agent],
  ])('join an agent with the contact of the same person (%#)', (first, second) => {
    // The queue comes first because the merge sorts "Billing" before "Zoe". The joined entry keeps
    // the agent's id, name and type and gains the contact's title.
    expect(selectDestinations(stateAfter(merge([first]), merge([second, queue])))).toMatchObject([
      queue,
      { ...agent, title: 'Lead', mergedWithContact: true },
    ]);
  });

  test('join an agent with the phonebook row that has the id of the same person', () => {
    const row: Destination = { id: 'zoe', name: 'Zoe', title: 'Lead', destinationType: 'Contact Center' };
    // Both rows travel in one payload here, so this also covers joining entries that were not
    // stored before. The row has no `imUserId`; its own id "zoe" is what ties it to the agent.
    for (const rows of [
      [agent, row],
      [row, agent],
    ])
      expect(selectDestinations(stateAfter(merge(rows)))).toMatchObject([{ ...agent, title: 'Lead' }]);
  });

  // All three entries have the id "q" and the same name, so only the type can keep their keys
  // apart.
  test('of different kinds may have the same id, and are found apart', () => {
    const same = [
      queue,
      { ...queue, destinationType: 'IVR' },
      { ...queue, destinationType: 'Contact Center' },
    ] as const;
    const all = selectDestinations(stateAfter(merge([...same])));
    expect(all).toHaveLength(3);
    const onlyQueue = {
      [getDestinationKey(queue)]: { isMatchedByDisplayName: true, categoryName: 'OnlyDisplayName' },
    } as const;
    const state = stateAfter(
      destinations.setFilteredDestinations(all),
      destinations.setSearchText('billing'),
      destinations.setSearchTextMatches(onlyQueue),
    );
    // The text would fit all three by name, but the matches contain just the queue's key, so the
    // other two must disappear.
    expect(selectVisibleDestinations(state)).toEqual([queue]);
  });

  test('gain no entry by an update', () => {
    // The `true` asks for an update only: the contact is joined to the stored agent, while the
    // queue, unknown until then, must not be added.
    expect(selectDestinations(stateAfter(merge([agent]), merge([contact, queue], true)))).toMatchObject([
      { title: 'Lead' },
    ]);
  });

  test('keep a presence against a source of lower rank', () => {
    const report = (status: string, sourcePriority: number) =>
      destinations.updatePresences({ zoe: { status, sourcePriority } });
    // "dnd" replaces "away" at equal rank, then "online" is refused for its lower one. Expecting
    // "dnd" therefore checks both sides of the comparison.
    expect(
      selectPresenceByKey(stateAfter(report('away', 10), report('dnd', 10), report('online', 0)), 'zoe').status,
    ).toBe('dnd');
  });

  // The matches contain the agent alone in both rows. One letter is too short to count as a
  // search, so the queue still shows; with two letters it goes.
  test.each([
    ['z', [agent, queue]],
    ['zo', [agent]],
  ])('are narrowed by the search text "%s"', (text, expected) => {
    const state = stateAfter(
      destinations.setFilteredDestinations([agent, queue]),
      destinations.setSearchTextMatches({ zoe: { isMatchedByDisplayName: true, categoryName: 'OnlyDisplayName' } }),
      destinations.setSearchText(text),
    );
    expect(selectVisibleDestinations(state)).toEqual(expected);
  });

  // The host's version has no numbers and another type, so a plain overwrite would be noticed. The
  // list itself must store that contact as "Company".
  test('refresh the selected agent from the host, but not its numbers or type', () => {
    const numbers = [{ type: 'extension', value: '7' }];
    const state = stateAfter(
      destinations.setSelected({ contact: { ...agent, numbers } }),
      destinations.setMirrowContactsSucceeded({
        contacts: [{ ...contact, numbers: [], destinationType: 'Mirrow' }],
        isUpdate: true,
      }),
    ).destinations;
    expect(state.selected?.contact).toMatchObject({ title: 'Lead', numbers, destinationType: 'Agents' });
    expect(state.mirrowContacts.value[0]?.destinationType).toBe('Company');
  });
});

test.each([
  [TransferDataEntryMode.OPTIONAL, true],
  [TransferDataEntryMode.MANDATORY, false],
])('an empty optional field in the entry mode %i is valid: %s', (dataEntryMode, isValid) => {
  // "Order" starts without a value and is filled in below with "12", so the empty, optional "Note"
  // is all that can decide the validity. It passes in the optional mode and fails in the mandatory
  // one.
  const controls = [
    { label: 'Order', required: true },
    { label: 'Note', value: '' },
  ];
  const state = stateAfter(
    callTransferActions.setTransferTemplateSucceeded({ dataEntryMode, controls }),
    callTransferActions.saveTransferControl({ label: 'Order', required: true, value: '12' }),
    callTransferActions.updateValidation(),
  );
  expect(state.callTransfer.isValid).toBe(isValid);
});

test('the second member of a conference is dialled like the first', () => {
  // The same two actions are run twice, with a completed conference between them. `isComplete`
  // must be false again after the second run, while `isPrepared` is true because the preparation
  // was repeated.
  const attempt = [conference.addFirstCaller({ attemptedNumber: '1' }), conference.prepareParticipantSucceeded()];
  const state = stateAfter(...attempt, conference.completeConferenceSucceeded(), ...attempt);
  expect(selectProspectiveParticipant(state)).toMatchObject({
    isPrepared: { value: true },
    isComplete: { value: false },
  });
});
