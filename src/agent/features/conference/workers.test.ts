/*
 * Drives the conference sagas through a started agent and a test service, from choosing a party to
 * the end of the call. Requests come in through the host's subjects or as dispatched actions, and
 * the helpers wait until the state shows the step done. Outages, refusals and hang-ups are
 * switched on at the service while the agent is at work. Many cases end by checking that agent and
 * service agree, as a party left on the line would not show in the agent's state alone.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { people } from '../../../../service/accounts/people';
import { AgentRoute, CallMode, type ConferenceMember, type Destination } from '../../model';
import {
  callConferenceActions as actions,
  agentStatusActions,
  callStateActions,
  type RootState,
  selectActiveTab,
  selectCallState,
  selectConferenceParticipants,
  selectError,
  selectFirstCallMode,
  selectIsShowSpinner,
  selectProspectiveParticipant,
} from '../../state';
import {
  afterEnding,
  answerCall,
  expectAgreement,
  expectNextCallToWork,
  expectWrapUp,
  latestCall,
  whileRefused,
} from '../../testing/calls';
import { startAgent, type TestAgent, useContactCenter } from '../../testing/start-agent';
import { nameMember } from './members';

const stage = useContactCenter();
// A short ring keeps the tests quick; a test that has to act during the ringing sets a long one
// itself.
beforeEach(async () => {
  await stage.service.control('call-settings', { ringMs: 30 });
});

const selectNames = (state: RootState) => selectConferenceParticipants(state).map(({ name }) => name);
const expectMode = (agent: TestAgent, mode: CallMode) =>
  expect.poll(() => agent.select(selectFirstCallMode), afterEnding).toBe(mode);

async function choose(agent: TestAgent) {
  // The host asks for a first member and for a further one through different subjects, so the mode
  // decides.
  const isConference = agent.select(selectFirstCallMode) === CallMode.OnConference;
  (isConference ? agent.host.showConferenceSelecting$ : agent.host.showConference$).next(undefined);
  await agent.expect(selectActiveTab).toBe(AgentRoute.Conference);
}

async function choosingAgent() {
  const agent = await startAgent(stage);
  await answerCall(stage, agent);
  await choose(agent);
  return agent;
}

const dial = (agent: TestAgent, { phoneNumber } = people.lucia) =>
  agent.dispatch(actions.addFirstCaller({ attemptedNumber: phoneNumber }));

/**
 * The prepared attempt and the answered second call are separate parts of the state, and a merge
 * needs both to be there.
 */
async function expectAnswer(agent: TestAgent) {
  await agent.expect(selectProspectiveParticipant).toMatchObject({ isPrepared: { value: true } });
  await agent.expect((state) => selectCallState(state).secondCall.isAnswered).toBe(true);
}

async function join(agent: TestAgent) {
  // The list is empty before the first merge although agent and caller already make two, so a
  // first guest brings it to 3.
  const count = Math.max(2, agent.select(selectNames).length);
  await expectAnswer(agent);
  agent.host.completeConference$.next(undefined);
  // Sent twice on purpose: the list must still grow by one.
  agent.host.completeConference$.next(undefined);
  await agent.expect(selectNames).toHaveLength(count + 1);
}

test('a colleague and an IVR join, a third is dropped, and without them it is a call again', async () => {
  const agent = await choosingAgent();
  dial(agent);
  await join(agent);
  // The caller's number matches no destination, hence the undefined.
  expect(agent.select(selectNames)).toEqual(['Sam Okafor', undefined, 'Lucía Herrera']);

  await choose(agent);
  agent.dispatch(actions.addFirstCallerIVR({ ivrId: '301' }));
  await join(agent);

  await choose(agent);
  dial(agent, people.amara);
  await expectAnswer(agent);
  agent.host.cancelConference$.next(undefined);
  // Guests are present, so cancelling leads to the conference and not to the plain call.
  await expectMode(agent, CallMode.OnConference);
  await expectAgreement(stage, agent);

  // Index 2 is the first guest, after the agent and the caller. The list closes up, so the same
  // index names the IVR in the second removal.
  agent.dispatch(actions.conferenceMemberRemovalRequested(agent.select(selectConferenceParticipants)[2]?.id ?? ''));
  await agent.expect(selectNames).toHaveLength(3);
  expect(await latestCall(stage)).toMatchObject({ talk: { guests: ['Card payment'] } });

  agent.dispatch(actions.conferenceMemberRemovalRequested(agent.select(selectConferenceParticipants)[2]?.id ?? ''));
  // With two left, followMembers puts backToCall, and that clears the list.
  await expectMode(agent, CallMode.Active);
  expect(await latestCall(stage)).toMatchObject({ stage: 'active', talk: { guests: [] } });
  expect(agent.select(selectNames)).toEqual([]);
  // The agent's presence has no say in a test, and is compared with the status after five seconds.
  expect(agent.logged('error').filter((text) => !text.startsWith('Incompatible'))).toEqual([]);
});

test('opening the attendees shows who has hung up', async () => {
  const agent = await choosingAgent();
  dial(agent);
  await join(agent);
  await stage.service.control('hang-up', { who: 'colleague' });
  // Nothing has told the agent of the hang-up; opening the tab fetches the list, and its two
  // remaining members end the conference.
  agent.dispatch(agentStatusActions.setActiveTab(AgentRoute.ConferenceAttendees));
  await expectMode(agent, CallMode.Active);
});

test('after a busy line the agent chooses again; who does not answer leaves the agent on the call', async () => {
  const agent = await choosingAgent();
  dial(agent, people.elena);
  await agent.expect(selectError).toMatchObject({ message: 'FailPrepareCaller' });
  // The choice stays open here; with a second call leaveProspectiveMember would have led back to
  // the caller.
  expect(agent.select(selectFirstCallMode)).toBe(CallMode.StartingConference);
  expect(agent.select(selectIsShowSpinner)).toBe(false);
  expect(agent.select(selectProspectiveParticipant).isPrepared.isLoading).toBe(false);

  dial(agent, people.jonas);
  await agent.expect(selectError).toMatchObject({ show: false });
  await expectMode(agent, CallMode.Active);
  await expectAgreement(stage, agent);
});

test('cancelling while it rings is no failure', async () => {
  const agent = await choosingAgent();
  // Long enough that the party is still ringing when the cancellation comes.
  await stage.service.control('call-settings', { ringMs: 40_000 });
  dial(agent);
  await expectMode(agent, CallMode.ConferenceDialling);
  agent.host.cancelAddMemberToConference$.next(undefined);
  await expectMode(agent, CallMode.Active);
  await expectAgreement(stage, agent);
  expect(agent.select(selectError).show).toBe(false);
});

test('somebody who is cancelled before the backend has dialled is dropped once it has', async () => {
  const agent = await choosingAgent();
  await stage.service.control('call-settings', { ringMs: 40_000 });
  // With the proxy slow the agent has no second call yet, so cancelConference takes its other
  // branch and resets the state at once.
  await stage.service.control('outage', { area: 'proxy', kind: 'slow', seconds: 60 });
  dial(agent);
  agent.host.cancelConference$.next(undefined);
  await expectMode(agent, CallMode.Active);
  const before = agent.actions.length;
  await stage.service.control('outage', { kind: 'off' });
  await agent.expect(() => agent.logged('info').filter((text) => text === '[OutboundDialingProgress]').length).toBe(2);
  await expectAgreement(stage, agent);
  expect(agent.select(selectFirstCallMode)).toBe(CallMode.Active);
  expect(agent.select(selectError).show).toBe(false);
  // The late dial must not bring back the dialling mode; only actions from the end of the outage
  // on are looked at.
  expect(agent.actions.slice(before).some(callStateActions.setConferenceDiallingMode.match)).toBe(false);
});

test('a refused merge or removal changes nothing, and can be asked for again', async () => {
  const agent = await choosingAgent();
  dial(agent);
  await expectAnswer(agent);
  await whileRefused(stage, async () => {
    agent.host.completeConference$.next(undefined);
    await agent.expect(selectProspectiveParticipant).toMatchObject({ isComplete: { isInError: true } });
  });
  await expectAgreement(stage, agent);

  // The refused merge has to leave the party prepared, or the wait for an answer inside join would
  // fail.
  await join(agent);
  agent.dispatch(actions.conferenceMemberRemovalRequested('unknown'));
  await agent.expect(({ callConference }) => callConference.removeParticipant.isInError).toBe(true);
  // Agent, caller and guest make three: the failed removal fetched the list again and nobody is
  // gone.
  expect(agent.select(selectNames)).toHaveLength(3);
});

test('a refused IVR no longer shows once the agent is back on the call', async () => {
  const agent = await choosingAgent();
  agent.dispatch(actions.addFirstCallerIVR({ ivrId: '999' }));
  await agent.expect(selectProspectiveParticipant).toMatchObject({ isPrepared: { isInError: true } });
  // Giving up the conference clears the pending state, and the error with it.
  agent.host.cancelConference$.next(undefined);
  await agent.expect(selectProspectiveParticipant).toMatchObject({ isPrepared: { isInError: false } });
});

test.each([
  ['colleague', dial],
  ['IVR', (agent: TestAgent) => agent.dispatch(actions.addFirstCallerIVR({ ivrId: '301' }))],
])('a %s of whose answer neither the request nor the hubs tell is dropped', async (_name, add) => {
  const agent = await choosingAgent();
  await stage.service.control('outage', { area: 'proxy', kind: 'lost' });
  await stage.service.control('outage', { area: 'hubs', kind: 'down' });
  add(agent);
  expect(agent.select(selectIsShowSpinner)).toBe(true);
  // No answer can arrive, so the wait has to end by itself.
  await agent.expect(selectIsShowSpinner).toBe(false);
  await stage.service.control('outage', { kind: 'off' });
  await expect.poll(async () => (await latestCall(stage))?.talk, afterEnding).not.toHaveProperty('second');
  await expectAgreement(stage, agent);
});

test('a party that the view gives up on is dropped at the backend too', async () => {
  const agent = await choosingAgent();
  dial(agent);
  await expectAnswer(agent);
  await whileRefused(stage, async () => {
    // The same two steps, in the same order, as in the clean-up of ConferenceFailureHandler.
    agent.dispatch(actions.clearPendingConferenceState());
    agent.dispatch(callStateActions.removeSecondCaller());
    await agent.expect(() => agent.logged('error')).toContain('Error in dropUnseenParty');
  });
  // The logged error shows that a drop has failed, so agreement needs another one to succeed.
  await expectAgreement(stage, agent);
});

describe('the caller hangs up, and the next call works', () => {
  const steps: Record<string, (agent: TestAgent) => Promise<unknown>> = {
    'in a conference': join,
    async 'just after the dialled party was dropped'(agent) {
      await expectAnswer(agent);
      agent.host.cancelAddMemberToConference$.next(undefined);
      // At this point the drop is confirmed, but leaveProspectiveMember may still be waiting for
      // the call to end.
      await agent.expect(selectProspectiveParticipant).toMatchObject({ isCanceled: { value: true } });
    },
  };
  test.each(Object.entries(steps))('%s', async (_name, reach) => {
    const agent = await choosingAgent();
    dial(agent);
    await reach(agent);
    await stage.service.control('hang-up');
    await expectMode(agent, CallMode.Ending);
    const modes = new Set<CallMode | undefined>();
    const stopWatching = agent.store.subscribe(() => modes.add(agent.select(selectFirstCallMode)));
    // A cancellation that comes late must not return the ending call to active.
    agent.host.cancelConference$.next(undefined);
    await expectWrapUp(agent);
    stopWatching();
    // A Set keeps the order of insertion, so this checks the sequence too.
    expect([...modes]).toEqual([CallMode.Ending, CallMode.Ended]);
    await expectNextCallToWork(stage, agent);
  });
});

// The plus sign is ignored on both sides, so '+4711' finds '4711' and '4712' finds '+4712'. The
// number of an IVR is not compared, which leaves '301' unnamed. A missing number must not match
// the agent without one.
test.each([
  ['+4711', 'Contact'],
  ['4712', 'Agent'],
  ['301', undefined],
  [undefined, undefined],
])('a member with the number %s is named %s', (number, name) => {
  const destinations: Destination[] = [
    { id: 'a', name: 'Without a number', destinationType: 'Agents' },
    { id: 'b', name: 'Agent', destinationType: 'Agents', number: '+4712' },
    { id: 'c', name: 'Contact', destinationType: 'Company', numbers: [{ type: 'mobile', value: '4711' }] },
    { id: 'd', name: 'Menu', destinationType: 'IVR', number: '301' },
  ];
  const member: ConferenceMember = { id: 'm', name: 'Given', number, destinationType: 'Conference Member' };
  expect(nameMember(member, destinations).name).toBe(name);
});
