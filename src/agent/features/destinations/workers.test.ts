/*
 * Runs the destination list and the choice of a caller ID through a started agent. The tests
 * dispatch actions or push news from the host, and then read the result through selectors. What
 * follows from an action at once is read with `agent.select`, while what has to be loaded first is
 * awaited with `agent.expect`. Each test starts its own agent on the shared stage.
 */
import { expect, test } from 'vitest';
import type { HostContact } from '../../model';
import {
  callDestinationsActions as actions,
  type CallerId,
  callerIdActions,
  callStateActions,
  type HostFeature,
  importState,
  initialRootState,
  outboundActions,
  type RootState,
  selectCallerIdState,
  selectDefaultCallerId,
  selectDestinations,
  selectPhonebook,
  selectPresenceByKey,
  selectTransferConferenceCallerId,
  selectVisibleDestinations,
} from '../../state';
import { answerCall } from '../../testing/calls';
import { startAgent, useContactCenter } from '../../testing/start-agent';

const stage = useContactCenter();

const visibleNames = (state: RootState) => selectVisibleDestinations(state).map(({ name }) => name);
/**
 * Distinct and sorted, so an expected list doesn't depend on the order in which the sources
 * arrive.
 */
const visibleTypes = (state: RootState) =>
  [...new Set(selectVisibleDestinations(state).map(({ destinationType }) => destinationType))].sort();

/**
 * Returns only when the phonebook has entries and a default caller ID exists, so what a test
 * dispatches afterwards isn't mixed up with that loading.
 */
async function startLoadedAgent(features?: HostFeature[]) {
  const agent = await startAgent(stage, { features });
  await agent.expect((state) => selectPhonebook(state).value).not.toEqual([]);
  await agent.expect(selectDefaultCallerId).toBeDefined();
  return agent;
}

/**
 * One id serves as both `id` and `imUserId`; the presence test below looks its contact up by the
 * latter.
 */
const hostContact = (id: string, name: string, status: string): HostContact => ({
  id,
  imUserId: id,
  name,
  destinationType: 'Company',
  presence: { status },
});

test('all sources make one list, which type and search narrow', async () => {
  const agent = await startLoadedAgent();
  // These two contacts account for the `Company` type in the list, so they must be in place before
  // the transfer starts.
  agent.host.getContacts.mockReturnValue([
    hostContact('zed', 'Zed Quill', 'away'),
    hostContact('abe', 'Abe Quill', 'online'),
  ]);
  await answerCall(stage, agent);
  agent.dispatch(callStateActions.setTransferMode());
  await agent.expect(visibleTypes).toEqual(['Agents', 'Company', 'Contact Center', 'IVR', 'Queues']);
  // `?? []` drops the destinations without a queue type, so the set holds only the types that are
  // really given.
  const queueTypes = agent.select(selectDestinations).flatMap(({ queueType }) => queueType ?? []);
  expect(new Set(queueTypes)).toEqual(new Set(['Voice']));

  agent.dispatch(actions.setVisibleDestinationType('ALL_CONFERENCE'));
  expect(agent.select(visibleTypes)).not.toContain('Queues');
  agent.dispatch(actions.setVisibleDestinationType('Company'));
  // A single letter doesn't narrow the list yet: Abe stays, though his name has no z.
  agent.dispatch(actions.setSearchText('z'));
  expect(agent.select(visibleNames)).toEqual(['Abe Quill', 'Zed Quill']);
  // Abe is now on the call and falls out of the next result. He is recognised by his id, as the
  // type given here isn't `Company`.
  agent.dispatch(actions.setMembersOnCall([{ id: 'abe', destinationType: 'Conference Member' }]));
  agent.dispatch(actions.setSearchText('quill'));
  expect(agent.select(visibleNames)).toEqual(['Zed Quill']);

  // News of a contact ends the search while somebody is chosen.
  agent.dispatch(actions.setSelected({ contact: agent.select(selectVisibleDestinations)[0] }));
  agent.host.contacts$.next([hostContact('zed', 'Aaron Quill', 'dnd')]);
  agent.dispatch(actions.resetSelected());
  expect(agent.select(visibleNames)).toEqual(['Aaron Quill']);
  // An empty search brings Abe back. The order isn't alphabetical by the new name: Aaron stays in
  // the second place, where Zed was.
  agent.dispatch(actions.setSearchText(''));
  expect(agent.select(visibleNames)).toEqual(['Abe Quill', 'Aaron Quill']);
});

test("the host's presence outranks an agent's availability, and is tracked while the list lives", async () => {
  const agent = await startLoadedAgent();
  // The colleague's `id` is `a`, but the host knows him as `ken`. The two sources meet only in
  // `imUserId`.
  const colleague = { id: 'a', imUserId: 'ken', name: 'Ken', destinationType: 'Agents', available: true } as const;
  const presence = (state: RootState) => selectPresenceByKey(state, 'ken').status;
  agent.dispatch(actions.mergeDestinations({ destinations: [colleague] }));
  expect(agent.select(presence)).toBe('online');
  agent.host.contacts$.next([hostContact('ken', 'Ken', 'inMeeting')]);
  // This merge comes after the host's news and says unavailable, so a merge that overwrote the
  // host's presence would show here.
  agent.dispatch(actions.mergeDestinations({ destinations: [{ ...colleague, available: false }] }));
  expect(agent.select(presence)).toBe('inMeeting');

  agent.dispatch(actions.setVisibleCompanyDestinations(['ken']));
  expect(agent.host.startContactsTracking).toHaveBeenLastCalledWith(['ken']);
  // Forgets earlier calls, so that the count of one belongs to the clearing alone.
  agent.host.stopContactsTracking.mockClear();
  agent.dispatch(actions.clearDestinationsState());
  expect(agent.host.stopContactsTracking).toHaveBeenCalledOnce();
});

test('the list goes on without a phonebook that fails while it waits', async () => {
  const agent = await startLoadedAgent();
  // An empty phonebook that is marked as requested makes the start of dialling out wait for it.
  agent.dispatch(actions.setPhoneBookSucceeded([]));
  agent.dispatch(actions.setPhoneBookRequested());
  agent.dispatch(outboundActions.startDiallingOutRequested());
  // Navigation comes just before the phonebook in `startDiallingOut`, so the failure is sent only
  // after the worker has got that far. The agents, fetched after the phonebook, must still arrive.
  await agent.expect(() => agent.host.navigate.mock.lastCall).toEqual(['dialout']);
  agent.dispatch(actions.setPhoneBookFailed());
  await agent.expect(visibleTypes).toEqual(['Agents']);
});

/**
 * The id doubles as the name and ends the number. `Other` with `billing` gives `555-billing`, and
 * the remembered key `Other_555-billing` joins type and number with an underscore.
 */
const callerId = (callerIdType: CallerId['callerIdType'], id: string): CallerId => ({
  id,
  callerIdType,
  callingName: id,
  callingNumber: `555-${id}`,
});
const all = [callerId('Other', 'billing'), callerId('Global', 'company'), callerId('Team', 'team')];
const remembering: HostFeature[] = ['rememberSelectedCallerId'];

// The columns are the case, the use, the available list, the remembered key, the host's features
// and the expected name. In the first row a key is set, but without the feature it doesn't count.
// `Other_555-old` matches no entry and falls back to the team's, though that stands last in the
// list. `callersId` needs a caller, so it holds for a transfer but not for a dial-out.
test.each<[string, 'transfer' | 'dial-out', CallerId[], string, HostFeature[], string]>([
  ["the team's, when nothing is remembered", 'transfer', all, 'Other_555-billing', [], 'team'],
  ['the remembered one', 'dial-out', all, 'Other_555-billing', remembering, 'billing'],
  ["the team's, when the remembered number has changed", 'transfer', all, 'Other_555-old', remembering, 'team'],
  ["the caller's own, remembered", 'transfer', all, 'callersId', remembering, "Caller's ID"],
  ["the team's, where there is no caller", 'dial-out', all, 'callersId', remembering, 'team'],
  ["the caller's own, for an account without any", 'transfer', [], '', [], "Caller's ID"],
  ['the placeholder, for an account without any', 'dial-out', [], '', [], ''],
])('the caller ID is %s (%s)', async (_case, use, list, remembered, features, callingName) => {
  const agent = await startLoadedAgent(features);
  agent.dispatch(callerIdActions.setAvailableCallersInfoSucceeded(list));
  agent.dispatch(callerIdActions.setPreselectedCallerId({ outbound: remembered, transferConference: remembered }));
  // A transfer needs a call in hand, whereas a dial-out would be ignored during one.
  if (use === 'transfer') await answerCall(stage, agent);
  agent.dispatch(use === 'transfer' ? callStateActions.setTransferMode() : outboundActions.startDiallingOutRequested());
  await agent.expect(selectCallerIdState).toMatchObject({ isReady: true });
  const inForce = use === 'transfer' ? selectTransferConferenceCallerId : selectDefaultCallerId;
  expect(agent.select(inForce)).toMatchObject({ callingName });
});

test('caller IDs that did not load at sign-in are loaded when they are needed', async () => {
  const agent = await startLoadedAgent();
  // Puts only the caller ID part back to its initial state, as if sign-in had loaded everything
  // else.
  agent.dispatch(importState({ ...agent.store.getState(), callerId: initialRootState.callerId }));
  expect(agent.select(selectDefaultCallerId)).toBeUndefined();
  agent.dispatch(outboundActions.startDiallingOutRequested());
  await agent.expect(selectCallerIdState).toMatchObject({ isReady: true, default: { callingName: 'Halden Support' } });
});
