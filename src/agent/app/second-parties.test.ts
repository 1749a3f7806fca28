/*
 * Checks that the screen and the service agree about a second party on a call, whether consulted
 * for a transfer or added for a conference. The tests disturb one source at a time: answers are
 * replaced or held back with answerWith, hub events are made up or lost, and the service is asked
 * through latestCall. expectAgreement then compares both sides. The first tests run for both kinds
 * of party, the later ones cover conferences, switching between the calls and the recording.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { DialingReason } from '#shared/contact-center/call-events';
import { AgentRoute, CallMode } from '../model';
import {
  callStateActions as actions,
  agentStatusActions,
  callConferenceActions,
  callForwardActions,
  type RootState,
  selectCallState,
  selectConferenceParticipantCount,
  selectFirstCallMode,
  selectHasSecondCall,
  selectIsShowSpinner,
  selectProspectiveParticipant,
} from '../state';
import { addColleague, afterEnding, answerCall, consult, expectAgreement, latestCall } from '../testing/calls';
import { answerWith, refusals } from '../testing/other-answers';
import { startAgent, type TestAgent, useContactCenter } from '../testing/start-agent';

const stage = useContactCenter();
beforeEach(async () => {
  // By default a colleague answers after 30 ms. Tests that need one who is still ringing call
  // letRing afterwards.
  await stage.service.control('call-settings', { callee: 'answers', ringMs: 30 });
});

const selectFirstCall = (state: RootState) => selectCallState(state).firstCall;
const selectSecondCall = (state: RootState) => selectCallState(state).secondCall;
/**
 * Forty seconds of ringing, so that nobody answers while the test looks.
 */
const letRing = () => stage.service.control('call-settings', { ringMs: 40_000 });

/**
 * What differs between the two kinds: the reason the hubs give, the mode of the first call
 * meanwhile, and the actions. The tests use cancel for a colleague who hasn't answered yet and end
 * for one who has.
 */
const parties = {
  consulted: {
    reason: DialingReason.Transfer,
    mode: CallMode.TransferDialling,
    dial: consult,
    cancel: callForwardActions.setCancelTransferRequested,
    end: callForwardActions.cancelWarmTransferRequested,
  },
  added: {
    reason: DialingReason.Conference,
    mode: CallMode.ConferenceDialling,
    dial: addColleague,
    cancel: callConferenceActions.setCancelConferenceRequested,
    end: callConferenceActions.cancelAddConferenceMemberRequested,
  },
};
type Party = keyof typeof parties;

async function onCall(values?: Parameters<typeof answerCall>[2]) {
  const agent = await startAgent(stage);
  await answerCall(stage, agent, values);
  return agent;
}

/**
 * Waits for the call id as well as for the answer, since later steps address the second call by
 * that id.
 */
async function talkTo(party: Party, agent: TestAgent) {
  await parties[party].dial(agent);
  await agent.expect(selectSecondCall).toMatchObject({ isAnswered: true, callId: expect.any(String) });
}

/**
 * A promise and the function that settles it, for holding an answer back until the test lets it
 * go. The executor runs at once, so come is already the resolver when the pair is returned.
 */
function later(): [Promise<void>, come: () => void] {
  let come = () => {};
  const coming = new Promise<void>((resolve) => {
    come = resolve;
  });
  return [coming, () => come()];
}

const dialled = /api\/(forward|conf)\//;

/**
 * Asks the service and not the screen, so it also works while the hubs are down.
 */
const expectOnTheLine = (isAnswered: boolean) =>
  expect.poll(() => latestCall(stage)).toMatchObject({ talk: { second: { isAnswered } } });
const expectDropped = () =>
  expect.poll(async () => (await latestCall(stage))?.talk, afterEnding).not.toHaveProperty('second');

/** The hubs have then forgotten what they would have told. */
async function withoutHubs(agent: TestAgent, step: () => Promise<unknown>) {
  // Short times for noticing the loss and for reconnecting keep the test quick.
  await stage.service.control('center-settings', { disconnectSeconds: 1, reconnectMs: 50 });
  await stage.service.control('outage', { kind: 'down', area: 'hubs' });
  await step();
  // The restart comes before the outage ends. In the other order the agent could reconnect to hubs
  // that still have the events of the step to tell.
  await stage.service.control('restart-hubs');
  await stage.service.control('outage', { kind: 'off' });
  await expect.poll(agent.session).toMatchObject({ isRegistered: true });
}

describe.each(Object.keys(parties) as Party[])('a colleague who is %s', (party) => {
  const { reason, mode, dial, cancel, end } = parties[party];
  // Makes up a hub event. The arguments are sent as the JSON text of a list, here with a single
  // object in it.
  const tellProgress = (DialingState: number, DstCallId: string, DialingReason = reason) =>
    stage.service.control('hub-event', {
      hub: 'AgentHub',
      event: 'OutboundDialingProgress',
      arguments: JSON.stringify([{ DialingState, DialingReason, DstCallId }]),
    });

  /** What the hubs told before has then arrived. */
  async function expectStillShown(agent: TestAgent) {
    // A marker: a progress for an ordinary dial-out with a fresh id, which shows as the first
    // call's audioPathId. Once it is there, the events sent before it have been handled, and the
    // second call can be checked without a fixed wait.
    const id = crypto.randomUUID();
    await tellProgress(1, id, DialingReason.Dialout);
    await agent.expect(selectFirstCall).toMatchObject({ audioPathId: id, mode });
    expect(agent.select(selectSecondCall).isAnswered).toBe(true);
  }

  test('stays at a progress that says nothing, and when they hang up, until the agent ends the call', async () => {
    const agent = await onCall();
    await talkTo(party, agent);
    // These carry the id of the colleague already on the line, so none of them may set the call
    // back to dialling or drop it.
    for (const state of [1, 2, 4, 5]) await tellProgress(state, agent.select(selectSecondCall).callId ?? '');
    await expectStillShown(agent);
    await expectAgreement(stage, agent);

    await stage.service.control('hang-up', { who: 'colleague' });
    await expectStillShown(agent);
    // The colleague has hung up by now, but the second call stays on the screen until this action.
    // Only then is the first call active again.
    agent.dispatch(end());
    await expectAgreement(stage, agent);
    expect(agent.select(selectFirstCallMode)).toBe(CallMode.Active);
  });

  // Two ways in which a cancelled dialling can come to its end: the hubs report the call, while
  // the answer stays open, or the answer arrives as a refusal. Either must clear
  // isDiallingCancelled, or the next call from the desk phone would be taken for the cancelled
  // one.
  test.each([
    ['has been dialled', () => tellProgress(1, 'cancelled')],
    ['was refused', (refuse: () => void) => refuse()],
  ])('shows when called from the desk phone, once the one who was cancelled here %s', async (_case, settle) => {
    const agent = await onCall();
    const [isRefused, refuse] = later();
    // The dialling request stays open until refuse is called, which leaves time to cancel first.
    answerWith(() => isRefused.then(refusals['a refusal']), dialled);
    await dial(agent);
    agent.dispatch(cancel());
    await agent.expect(selectFirstCallMode).toBe(CallMode.Active);
    await settle(refuse);
    await agent.expect(({ callState }) => callState.isDiallingCancelled).toBe(false);
    // The cancelled colleague must not appear after all; the one with the id desk, reported next,
    // must.
    expect(agent.select(selectHasSecondCall)).toBe(false);
    await tellProgress(1, 'desk');
    await agent.expect(selectSecondCall).toMatchObject({ callId: 'desk' });
    expect(agent.select(selectFirstCallMode)).toBe(mode);
  });

  test('stays when the hubs alone tell of their answer', async () => {
    const agent = await onCall();
    const isAnswered = () => agent.expect(selectSecondCall).toMatchObject({ isAnswered: true });
    // The request does reach the service, but its answer is withheld until the hubs have shown the
    // colleague as answered, and is then replaced by a useless one. The failure therefore comes
    // last and must not remove the second call.
    const losing = answerWith((ask) => ask().then(isAnswered).then(refusals['a gateway’s page']), dialled);
    await dial(agent);
    // Seen on and then off, the spinner proves that the useless answer has been dealt with before
    // the mode is checked.
    await agent.expect(selectIsShowSpinner).toBe(true);
    await agent.expect(selectIsShowSpinner).toBe(false);
    losing();
    expect(agent.select(selectFirstCallMode)).toBe(mode);
    await expectAgreement(stage, agent);
  });

  test('stays when the hubs have never told of them, until the agent ends the call', async () => {
    const agent = await onCall();
    // The colleague is dialled and answers while the hubs are down, so the agent can learn of it
    // only by other means than the events.
    await withoutHubs(agent, async () => {
      await dial(agent);
      await expectOnTheLine(true);
    });
    await agent.expect(selectFirstCallMode).toBe(mode);
    await expectAgreement(stage, agent);
    agent.dispatch(end());
    await expectDropped();
    await expectAgreement(stage, agent);
  });

  test('rings on when the hubs have never told of them, until the agent cancels', async () => {
    const agent = await onCall();
    await letRing();
    await withoutHubs(agent, async () => {
      await dial(agent);
      await expectOnTheLine(false);
    });
    // Checked again after the reconnection: the colleague must still be ringing, not dropped by
    // it.
    await expectOnTheLine(false);
    agent.dispatch(cancel());
    await expectDropped();
    await expectAgreement(stage, agent);
  });
});

/**
 * Matches only a single segment after conf, so api/conf/abc fits and api/conf/abc/x doesn't.
 */
const members = /api\/conf\/[^/]+$/;
/**
 * Builds a new Response at each call, because the body of one can be read only once.
 */
const listOf =
  (...ids: string[]) =>
  () =>
    Response.json({ data: ids.map((memberId) => ({ memberId })) });

test.each(Object.entries({ ...refusals, 'an empty list': listOf(), 'a late list': listOf('agent', 'caller') }))(
  'a conference stays when the service answers the question who is in it with %s',
  async (_name, answer) => {
    const agent = await onCall();
    await talkTo('added', agent);
    answerWith(answer, members);
    agent.host.completeConference$.next(undefined);
    await agent.expect(selectFirstCallMode).toBe(CallMode.OnConference);
    // The mode is checked again when the loading is over, since a bad or empty list would end the
    // conference only then.
    await agent.expect(({ callConference }) => callConference.participants.isLoading).toBe(false);
    expect(agent.select(selectFirstCallMode)).toBe(CallMode.OnConference);

    // A second colleague is added to the running conference and ended again. That must leave the
    // conference and its one guest as they were.
    await talkTo('added', agent);
    agent.dispatch(callConferenceActions.cancelAddConferenceMemberRequested());
    await expect.poll(() => agent.select(selectSecondCall).mode, afterEnding).toBeUndefined();
    expect(agent.select(selectFirstCallMode)).toBe(CallMode.OnConference);
    expect(await latestCall(stage)).toMatchObject({ talk: { guests: ['Lucía Herrera'] } });
  },
);

test('a conference whose list comes late ends when its guest has gone', async () => {
  const agent = await onCall();
  await talkTo('added', agent);
  const answers = [listOf('agent', 'caller')];
  // Only the first question gets the list without the new guest. After that the array is empty,
  // pop gives undefined, and ask passes the question on to the service.
  answerWith((ask) => answers.pop()?.() ?? ask(), members);
  agent.host.completeConference$.next(undefined);
  await agent.expect(selectConferenceParticipantCount).toBe(3);
  await stage.service.control('hang-up', { who: 'colleague' });
  // Opening the attendees' tab comes after the hang-up; the conference must by then be seen to
  // have lost its guest and fall back to a plain call.
  agent.dispatch(agentStatusActions.setActiveTab(AgentRoute.ConferenceAttendees));
  await agent.expect(selectFirstCallMode).toBe(CallMode.Active);
});

test('a colleague who joins, though the answer is lost, shows in the conference', async () => {
  const agent = await onCall();
  agent.host.showConference$.next(undefined);
  await talkTo('added', agent);
  // The joining takes place at the service, yet the agent's side sees an error. The state is then
  // cleared as after a failure, and the colleague must still turn up.
  await stage.service.control('outage', { area: 'proxy', kind: 'lost' });
  agent.host.completeConference$.next(undefined);
  await agent.expect(selectProspectiveParticipant).toMatchObject({ isComplete: { isInError: true } });
  // As the call's view does.
  agent.dispatch(callConferenceActions.clearPendingConferenceState());
  agent.dispatch(actions.removeSecondCaller());
  agent.dispatch(actions.setConferenceMode());
  await stage.service.control('outage', { kind: 'off' });
  await agent.expect(selectFirstCallMode).toBe(CallMode.ConferenceSelecting);
  await expectAgreement(stage, agent);
});

test.each(Object.entries(refusals))(
  'the agent is back with the caller when the end of an added party is answered with %s',
  async (_name, answer) => {
    const agent = await onCall();
    await talkTo('added', agent);
    // Only the request that ends the added party is answered this way. stop restores the real
    // answers before the hold is compared.
    const stop = answerWith(answer, /api\/conf\/complete/);
    agent.dispatch(callConferenceActions.cancelAddConferenceMemberRequested());
    await expect.poll(() => agent.select(selectFirstCallMode), afterEnding).toBe(CallMode.Active);
    stop();
    // Being back in the active mode isn't enough: the caller must be off hold at the service too,
    // and the screen must say the same.
    await expect.poll(() => latestCall(stage), afterEnding).toMatchObject({ talk: { isOnHold: false } });
    expect(agent.select(selectFirstCall).isOnHold.value).toBe(false);
  },
);

test('a switch that comes after the calls were joined holds nobody', async () => {
  const agent = await onCall();
  await talkTo('added', agent);
  const { callId = '' } = agent.select(selectSecondCall);
  const [isJoined, finish] = later();
  // The switch is kept waiting until the calls are joined and is refused only then. Its failure
  // must not put anybody in the conference on hold.
  answerWith(() => isJoined.then(refusals['a refusal']), /switch-calls/);
  agent.host.completeConference$.next(undefined);
  agent.host.toggleHold$.next({ callId, isOnHold: true });
  await agent.expect(selectFirstCallMode).toBe(CallMode.OnConference);
  finish();
  // The logged error shows that the refusal has been handled, so the comparison that follows isn't
  // made too early.
  await agent.expect(() => agent.logged('error')).toContain('Error in toggleHoldRequested');
  await expectAgreement(stage, agent);
});

describe('a call that is recorded shows it', () => {
  const { toggleHoldRequested, toggleRecordRequested } = actions;

  test.each(['consulted', 'added'] as const)(
    'when the agent switches back from a colleague who is %s',
    async (party) => {
      const agent = await onCall({ recorded: 'on' });
      // Holding the first call pauses its recording. Putting the colleague on hold by their call
      // id then brings the agent back to the caller, and the recording has to show again.
      agent.dispatch(toggleHoldRequested(true));
      await agent.expect(selectFirstCall).toMatchObject({ isRecording: { value: false } });
      await talkTo(party, agent);
      agent.dispatch(toggleHoldRequested({ callId: agent.select(selectSecondCall).callId ?? '', isOnHold: true }));
      await agent.expect(selectFirstCall).toMatchObject({ isRecording: { value: true } });
      await expectAgreement(stage, agent);
    },
  );

  test('after the second call, when that was the time to press Record', async () => {
    const agent = await onCall();
    agent.dispatch(toggleHoldRequested(true));
    await agent.expect(selectFirstCall).toMatchObject({ isOnHold: { isLoading: false } });
    await talkTo('added', agent);
    agent.dispatch(toggleHoldRequested({ callId: agent.select(selectSecondCall).callId ?? '', isOnHold: true }));
    // Waits until the switch is complete, since Record is meant for the first call and not for the
    // colleague's.
    await agent.expect(selectFirstCall).toMatchObject({ isOnHold: { isLoading: false, value: false } });
    agent.dispatch(toggleRecordRequested(true));
    await expect.poll(() => latestCall(stage)).toMatchObject({ talk: { isRecording: true } });
    agent.dispatch(callConferenceActions.cancelAddConferenceMemberRequested());
    await expectAgreement(stage, agent);
    // Ending the second call must not bring back the value from before it, when nothing was being
    // recorded.
    expect(agent.select(selectFirstCall).isRecording.value).toBe(true);
  });
});
