/*
 * Tests calls from the offer to wrap-up, with a started agent and a service that the tests steer
 * through its control commands. A test typically dispatches what a user would request, then
 * compares the agent's store with the service's own record of the latest call. Some events are
 * sent by hand to produce orders and identities that an ordinary call would not. Answers and hub
 * events arrive in their own time, so most outcomes are waited for, and a plain expect follows
 * once something later has been seen.
 */
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { AgentRoute, AgentStatus, AgentStatusPresets, CallMode } from '../../model';
import {
  callStateActions as actions,
  agentStatusActions,
  availablePayload,
  type RootState,
  selectCallState,
  selectCurrentStatusName,
  selectDefaultCallerId,
  selectError,
  selectFirstCaller,
  selectFirstCallMode,
  selectTransferInfoData,
  toAgentStatusPayload,
  toastActions,
} from '../../state';
import { answerInstead } from '../../testing/answer-instead';
import {
  afterEnding,
  answerCall,
  expectAgreement,
  expectNextCallToWork,
  expectWrapUp,
  latestCall,
  ringAgent,
  whileRefused,
} from '../../testing/calls';
import { answerWith } from '../../testing/other-answers';
import { sentTwice } from '../../testing/sent-twice';
import { startAgent, type TestAgent, useContactCenter } from '../../testing/start-agent';

const stage = useContactCenter();
const selectFirstCall = (state: RootState) => selectCallState(state).firstCall;
/**
 * Reads again every 10 ms until the matcher passes or the time is up.
 */
const poll = <Value>(read: () => Promise<Value>) => expect.poll(read, { interval: 10 });

/**
 * The arguments travel as one JSON array: an endOfCall for 'unknown' is sent as
 * [{"CallId":"unknown"}].
 */
const send = (event: string, ...args: unknown[]) =>
  stage.service.control('hub-event', { hub: 'AgentHub', event, arguments: JSON.stringify(args) });

/** Without the service's knowledge, which therefore refuses the acknowledgement. */
async function sendOffer(agent: TestAgent, offer: object = {}) {
  // The capital letters make each of these offers also check that the session is compared
  // regardless of case. A SessionId in the offer replaces this one.
  const SessionId = (await agent.session())?.id.toUpperCase();
  await send('beginCallTransfer', { SessionId, CallId: 'unknown', IsInboundCall: true, ...offer });
  // Waiting for the logged refusal makes sure that the offer has been handled before the test goes
  // on. An earlier refusal would satisfy it too, so a test with two offers has to count them
  // itself.
  await agent.expect(() => agent.logged('error').join()).toContain("Can't acknowledge inbound call");
}

test.each([
  ['short', {}],
  ['long', { disconnectSeconds: 1, reconnectMs: 50 }],
])('a call whose acknowledgement a %s cut has swallowed can be answered', async (_length, settings) => {
  await stage.service.control('center-settings', settings);
  const agent = await startAgent(stage);
  // Closes the socket in place of the next message, then lets the real method work again. It has
  // to be in place before the call rings, as the acknowledgement is the message to be lost. An
  // arrow function would not get the socket as `this`.
  const cutting = vi.spyOn(WebSocket.prototype, 'send').mockImplementationOnce(function (this: WebSocket) {
    this.close();
  });
  onTestFinished(() => cutting.mockRestore());
  await ringAgent(stage, agent);
  // The agent may show the call before the service has it as ringing, and it should be picked up
  // only after that.
  await poll(() => latestCall(stage)).toMatchObject({ stage: 'ringing' });
  await stage.service.control('pick-up');
  await agent.expect(selectFirstCallMode).toBe(CallMode.Active);
});

test('an agent gets calls from hubs that were restarted', async () => {
  const agent = await startAgent(stage);
  await stage.service.control('restart-hubs');
  // Without this wait the call could be offered before the restart has had its effect.
  await poll(agent.session).toMatchObject({ isRegistered: false });
  await ringAgent(stage, agent);
});

test('a call rings, is answered, held, muted, recorded and ended, and leaves the agent in wrap-up', async () => {
  const agent = await startAgent(stage);
  await agent.expect(selectDefaultCallerId).toMatchObject({ callingName: 'Halden Support' });
  const callId = await ringAgent(stage, agent, { notes: 'Called twice', recorded: 'on' });
  expect(agent.select(selectFirstCaller)).toMatchObject({ name: 'Maya Castellanos', queue: 'Billing' });
  expect(agent.host.navigate).toHaveBeenLastCalledWith(AgentRoute.CallDetails);
  expect(agent.host.updateCallBarState.mock.lastCall?.[0].firstCall.mode).toBe(CallMode.Ringing);
  await agent.expect(selectTransferInfoData).toMatchObject([{ fieldName: 'Notes', data: 'Called twice' }]);

  await stage.service.control('pick-up');
  await agent.expect(selectCurrentStatusName).toBe(AgentStatus.BusyOnCall);
  // The order matters, as each step starts from what the one before has left. Holding a muted call
  // ends the mute, holding it again by its id changes nothing, and resuming it brings the
  // recording back.
  const steps = [
    [actions.toggleMuteRequested(true), { isMuted: true, isRecording: true }],
    [actions.toggleHoldRequested(true), { isOnHold: true, isMuted: false }],
    [actions.toggleHoldRequested({ callId, isOnHold: true }), { isOnHold: true }],
    [actions.toggleHoldRequested(false), { isOnHold: false, isRecording: true }],
    [actions.toggleRecordRequested(false), { isRecording: false }],
  ] as const;
  for (const [action, talk] of steps) {
    agent.dispatch(action);
    // The service is asked first and the agent after it, because the agent stays in its loading
    // state until the answer has come back.
    await poll(() => latestCall(stage)).toMatchObject({ talk });
    await agent
      .expect(selectFirstCall)
      .toMatchObject({ isOnHold: { isLoading: false }, isMuted: { isLoading: false } });
    await expectAgreement(stage, agent);
  }

  // The end is asked for through the host here, not by an action in the store.
  agent.host.endCallRequested$.next(callId);
  await agent.expect(selectFirstCallMode).toBe(CallMode.Ending);
  await expectWrapUp(agent);
  // The caller has to outlast the call, since wrap-up is still about them.
  expect(agent.select(selectFirstCaller).callId).toBe(callId);
  expect(await latestCall(stage)).toMatchObject({ stage: 'ended' });
  expect(agent.logged('error')).toEqual([]);
  // The session's id must stay out of the log.
  expect(agent.logged('info').join()).not.toContain((await agent.session())?.id);
});

describe('an unanswered call', () => {
  test('goes when the caller gives up, and opens the area', async () => {
    const agent = await startAgent(stage);
    await ringAgent(stage, agent, { recorded: 'on' });
    // The recording flag is already on while the call rings, so the next call would show it if the
    // end did not clear it.
    await agent.expect(selectFirstCall).toMatchObject({ isRecording: { value: true } });
    await stage.service.control('hang-up');

    // The error is awaited first; the status, the mode and the calls to the host are then read at
    // once.
    await agent.expect(selectError).toMatchObject({ message: 'CallerHungUpOrInvalidCallId' });
    expect(agent.select(selectCurrentStatusName)).toBe(AgentStatus.NotSet);
    expect(agent.select(selectFirstCallMode)).toBeUndefined();
    expect(agent.host.showCca).toHaveBeenCalledOnce();
    expect(agent.host.navigate).toHaveBeenLastCalledWith(AgentRoute.Statistics);
    await expectNextCallToWork(stage, agent);
  });

  test('waits in its queue, which is told until it rings again, unless the agent declined it', async () => {
    const agent = await startAgent(stage);
    const callId = await ringAgent(stage, agent);
    await poll(() => latestCall(stage)).toMatchObject({ stage: 'ringing' });
    await stage.service.control('end-call', { account: 'agent' });
    await agent.expect(selectError).toMatchObject({ message: 'AgentRingNoAnswer' });
    // The caller is not lost when the agent fails to answer, but goes back to waiting.
    expect(await latestCall(stage)).toMatchObject({ stage: 'waiting' });

    // Being available again brings back the same call, which has to take the old error with it.
    agent.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
    await agent.expect(selectFirstCaller).toMatchObject({ callId });
    expect(agent.select(selectError).show).toBe(false);
    // Ending a call that still rings declines it. The agent loses the status as before, but this
    // time without an error.
    agent.dispatch(actions.endCallRequested(callId));
    await agent.expect(selectCurrentStatusName).toBe(AgentStatus.NotSet);
    expect(agent.select(selectError).show).toBe(false);
  });

  test('is taken back when a supervisor sends the agent on a break, who stays on it', async () => {
    const agent = await startAgent(stage);
    await ringAgent(stage, agent);
    await stage.service.control('agent-status', { status: 'BusyOnBreak' });
    // The log entry shows that the service has withdrawn the call. Checked any earlier, the status
    // could still be changed by that withdrawal.
    await agent.expect(() => agent.logged('info')).toContain('[endCallTransfer]');
    expect(await latestCall(stage)).toMatchObject({ stage: 'waiting' });
    expect(agent.select(selectCurrentStatusName)).toBe(AgentStatus.BusyOnBreak);
    expect(agent.select(selectFirstCallMode)).toBeUndefined();
  });

  test('shows its caller and can be ended when it is picked up just as the agent goes on a break', async () => {
    const agent = await startAgent(stage);
    const callId = await ringAgent(stage, agent);
    // Holds up requests for 60 seconds, so the service has not heard of the break when the call is
    // picked up.
    await stage.service.control('outage', { area: 'proxy', kind: 'slow', seconds: 60 });
    agent.dispatch(agentStatusActions.setAgentStatus(toAgentStatusPayload(AgentStatusPresets.BUSY_ON_BREAK)));
    // The agent drops the call on its own first, so the caller has to be restored when the pick-up
    // comes in.
    await agent.expect(selectFirstCallMode).toBeUndefined();
    await stage.service.control('pick-up');
    await agent.expect(selectFirstCall).toMatchObject({ caller: { callId }, mode: CallMode.Active });
    // Ending the call needs the backend, so the delay has to go first.
    await stage.service.control('outage', { kind: 'off' });
    agent.dispatch(actions.endCallRequested(callId));
    await expectWrapUp(agent);
  });

  test('goes straight to wrap-up when its end overtakes the news that it was picked up', async () => {
    const agent = await startAgent(stage);
    agent.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
    await sendOffer(agent);
    // Sent before the news of the pick-up, the reverse of the usual order. The agent must not be
    // left in an active call that has already ended.
    await send('endOfCall', { CallId: 'unknown' });
    await send('endCallTransfer', { Success: true });
    await expectWrapUp(agent);
  });
});

describe('an offer', () => {
  // The columns are the name, whether the agent is available, what differs in the offer and the
  // mode expected afterwards. The first case changes nothing, as the session's id is sent in
  // capitals anyway.
  test.each([
    ['rings for the session in other letters', true, {}, CallMode.Ringing],
    ['is refused for another session', true, { SessionId: 'other' }, undefined],
    ['is refused without a status', false, {}, undefined],
  ])('%s', async (_name, isAvailable, offer, mode) => {
    const agent = await startAgent(stage);
    if (isAvailable) agent.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
    await sendOffer(agent, offer);
    expect(agent.select(selectFirstCallMode)).toBe(mode);
  });

  test('and an end that name another call leave the current one as it is', async () => {
    const agent = await startAgent(stage);
    const callId = await answerCall(stage, agent);
    await send('endOfCall', { CallId: 'unknown' });
    // The same foreign end comes once from the hub and once from the host, and neither may touch
    // the current call.
    agent.host.endCall$.next('unknown');
    // Asks for recording, so that an offer mixed into the current call would show in its recording
    // flag.
    await sendOffer(agent, { RecordConversation: true });
    expect(agent.select(selectFirstCall)).toMatchObject({
      caller: { callId },
      mode: CallMode.Active,
      isRecording: { value: false },
    });
  });

  // Each page comes with the calls of window.open that it should lead to. Quotes in a web address
  // arrive encoded as %22, and the other two schemes open nothing.
  test.each([
    ['https://crm.example/?a=1&b="2"', [['https://crm.example/?a=1&b=%222%22', '_blank', 'noopener,noreferrer']]],
    ['javascript:alert(1)', []],
    ['file:///etc/passwd', []],
  ])('that names the page %s and comes twice opens it once, and only a web page', async (page, opened) => {
    // Replaced so that no window opens and the calls can be counted.
    const open = vi.spyOn(window, 'open').mockReturnValue(null);
    onTestFinished(() => open.mockRestore());
    const agent = await startAgent(stage);
    agent.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
    // The ampersands are escaped first. The other way round, the one in &quot; would be escaped
    // again and the page's address would come out wrong.
    const ExtraInfo = `<info crmShell="${page.replaceAll('&', '&amp;').replaceAll('"', '&quot;')}"/>`;
    // Counting the refusals makes sure that the second offer has been handled too, or a second
    // opening could come after the check.
    for (const attempt of [1, 2]) {
      await sendOffer(agent, { ExtraInfo });
      await agent
        .expect(() => agent.logged('error').filter((text) => text.startsWith("Can't ack")))
        .toHaveLength(attempt);
    }
    expect(open.mock.calls).toEqual(opened);
  });
});

test('what the backend refuses is taken back and told, and the call goes on', async () => {
  const agent = await startAgent(stage);
  const callId = await answerCall(stage, agent);
  // All four requests are sent without waiting in between, and each has to fail on its own and
  // leave the call active.
  await whileRefused(stage, async () => {
    agent.dispatch(actions.toggleHoldRequested(true));
    agent.dispatch(actions.toggleMuteRequested(true));
    agent.dispatch(actions.toggleRecordRequested(true));
    agent.dispatch(actions.endCallRequested(callId));
    const failed = { isInError: true };
    await agent.expect(selectFirstCall).toMatchObject({
      isOnHold: failed,
      isMuted: failed,
      isRecording: failed,
      endCall: failed,
      mode: CallMode.Active,
    });
  });
  // One message for each of the four refused requests.
  expect(agent.actions.filter(toastActions.showToast.match)).toHaveLength(4);
  await expectAgreement(stage, agent);
});

// With the answer lost, the agent can't tell whether the service made the change. Both sides
// therefore have to end with the flag off, not just the agent.
test.each([
  ['isOnHold', actions.toggleHoldRequested(true)],
  ['isMuted', actions.toggleMuteRequested(true)],
  ['isRecording', actions.toggleRecordRequested(true)],
] as const)('a change of %s whose answer is lost is taken back on both sides', async (flag, request) => {
  const agent = await startAgent(stage);
  await answerCall(stage, agent);
  await stage.service.control('outage', { area: 'proxy', kind: 'lost' });
  agent.dispatch(request);
  await agent.expect(selectFirstCall).toMatchObject({ [flag]: { isInError: true, value: false } });
  // The connection is restored only after the agent has reported the error, so the error can't be
  // the result of a late answer.
  await stage.service.control('outage', { kind: 'off' });
  await expectAgreement(stage, agent);
});

test.each([true, false])('a mute that was sent twice is off on both sides, whichever way (%s)', async (isMuted) => {
  const agent = await startAgent(stage);
  await answerCall(stage, agent);
  // To end a mute there has to be one. It must have settled on both sides before requests are
  // doubled, or the preparation would be sent twice as well.
  if (!isMuted) {
    agent.dispatch(actions.toggleMuteRequested(true));
    await poll(() => latestCall(stage)).toMatchObject({ talk: { isMuted: true } });
    await agent.expect(selectFirstCall).toMatchObject({ isMuted: { isLoading: false, value: true } });
  }
  answerWith(sentTwice(10_000), /\/mute\//);
  agent.dispatch(actions.toggleMuteRequested(isMuted));
  await agent.expect(selectFirstCall).toMatchObject({ isMuted: { isLoading: false, value: false } });
  await expectAgreement(stage, agent);
  // Muting failed to last, so the agent is told. When the mute was to be ended, off is what was
  // asked for, and there is nothing to tell.
  expect(agent.actions.filter(toastActions.showToast.match)).toHaveLength(isMuted ? 1 : 0);
});

test('a hold pressed while a mute that was sent twice is being ended is the last word', async () => {
  const agent = await startAgent(stage);
  await answerCall(stage, agent);
  const repeated = sentTwice(10_000);
  const sent: string[] = [];
  const answered: string[] = [];
  // Mute requests go out doubled, and hold requests are recorded. The first hold request comes
  // before anyone has pressed hold: it belongs to the ending of the doubled mute.
  answerInstead(/\/(mute|hold)\//, async (request, send) => {
    if (request.includes('/mute/')) return repeated(send);
    // The push returns the new length, so 1 means the first hold request. The agent presses hold
    // at that point, and the pause of 300 ms keeps the request open while the press is dealt with.
    if (sent.push(request) === 1) {
      agent.dispatch(actions.toggleHoldRequested(true));
      await new Promise((resolve) => setTimeout(resolve, 300));
    }
    const answer = await send();
    answered.push(request);
    return answer;
  });
  agent.dispatch(actions.toggleMuteRequested(true));
  // Two answers have to be in, one for the ending of the mute and one for the hold that was
  // pressed. Before the second, the state is not yet final.
  await agent.expect(() => answered).toHaveLength(2);
  await agent.expect(selectFirstCall).toMatchObject({ isOnHold: { isLoading: false, value: true } });
  await expectAgreement(stage, agent);
});

const { toggleHoldRequested: hold, toggleMuteRequested: mute } = actions;

// The columns are the name, the actions that settle one by one beforehand, those pressed together
// and the flags that should be on at the end.
test.each([
  ['a mute pressed while the call is resumed', [hold(true)], [hold(false), mute(true)], { isMuted: true }],
  ['the end of a mute pressed while the call is held', [mute(true)], [hold(true), mute(false)], { isOnHold: true }],
  ['a hold pressed while the call is muted', [], [mute(true), hold(true)], { isOnHold: true }],
])('%s takes effect in that order', async (_name, before, pressed, expected) => {
  const agent = await startAgent(stage);
  await answerCall(stage, agent);
  for (const action of before) {
    agent.dispatch(action);
    // The preparation has to settle, or it would join the queue of presses that is being tested.
    await agent
      .expect(selectFirstCall)
      .toMatchObject({ isOnHold: { isLoading: false }, isMuted: { isLoading: false } });
  }
  // A delay of one second leaves the first press unanswered when the second one comes.
  await stage.service.control('outage', { area: 'proxy', kind: 'slow', seconds: 1 });
  for (const action of pressed) agent.dispatch(action);
  // Both flags start as off and the case lays its own over them, so the other flag has to be off.
  // The first case becomes muted and not on hold.
  const talk = { isMuted: false, isOnHold: false, ...expected };
  await expect.poll(() => latestCall(stage), afterEnding).toMatchObject({ talk });
  await expectAgreement(stage, agent);
});

test('a mute outlives a hold that failed before it and is taken back later', async () => {
  const agent = await startAgent(stage);
  await answerCall(stage, agent);
  await stage.service.control('outage', { area: 'proxy', kind: 'lost' });
  agent.dispatch(hold(true));
  await agent.expect(selectFirstCall).toMatchObject({ isOnHold: { isInError: true } });
  await poll(() => latestCall(stage)).toMatchObject({ talk: { isOnHold: false } });
  await stage.service.control('outage', { kind: 'off' });
  agent.dispatch(mute(true));
  // Once the error is gone, the late withdrawal of the hold has gone through, and the mute must
  // still be there.
  await agent.expect(selectFirstCall).toMatchObject({ isOnHold: { isInError: false } });
  await poll(() => latestCall(stage)).toMatchObject({ talk: { isOnHold: false, isMuted: true } });
  await expectAgreement(stage, agent);
});

test('a hold that is one of too many requests leaves a muted agent muted', async () => {
  const agent = await startAgent(stage);
  await answerCall(stage, agent);
  agent.dispatch(actions.toggleMuteRequested(true));
  // The mute has to settle before the requests are caught below, or it would be refused and
  // counted too.
  await agent.expect((state) => selectCallState(state).firstCall.isMuted.isLoading).toBe(false);
  const requests: string[] = [];
  // Answers holds and mutes alike with 429, the status for too many requests, so none of them
  // reaches the service.
  answerInstead(/\/call\/(hold|mute)\//, (request) => {
    requests.push(request);
    return Response.json({ data: {} }, { status: 429 });
  });
  agent.dispatch(actions.toggleHoldRequested(true));
  await agent.expect((state) => selectCallState(state).firstCall.isOnHold.isInError).toBe(true);
  await expectAgreement(stage, agent);
  // The refused hold is the only request: it is neither repeated nor followed by one that takes it
  // back, which could have ended the mute.
  expect(requests).toHaveLength(1);
});

test('the caller hangs up on hold, and a refusal that comes after the end does not mute the next call', async () => {
  const agent = await startAgent(stage);
  await answerCall(stage, agent, { recorded: 'on' });
  agent.dispatch(actions.toggleHoldRequested(true));
  // Holding the call stops a recording that was on.
  await agent.expect(selectFirstCall).toMatchObject({ isRecording: { value: false } });

  // Keeps the mute unanswered past the end of the call. Lifting the delay later lets its outcome
  // arrive when there is no call left for it.
  await stage.service.control('outage', { area: 'proxy', kind: 'slow', seconds: 60 });
  agent.dispatch(actions.toggleMuteRequested(true));
  await stage.service.control('hang-up');
  await expectWrapUp(agent);
  await stage.service.control('outage', { kind: 'off' });
  // A late outcome that was still applied would show in the state of this call.
  await expectNextCallToWork(stage, agent);
});

test('ending a call that the backend no longer has ends it here too', async () => {
  const agent = await startAgent(stage);
  agent.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
  await sendOffer(agent);
  // Makes the call active for the agent alone, as the service doesn't know it.
  await send('endCallTransfer', { Success: true });
  await agent.expect(selectFirstCallMode).toBe(CallMode.Active);
  agent.dispatch(actions.endCallRequested('unknown'));
  // The backend can't end what it doesn't have, yet the agent must not be stuck in the call.
  await agent.expect(selectFirstCallMode).toBe(CallMode.Ending);
});

test('an outside system starts and stops the recording of the active call only', async () => {
  const agent = await startAgent(stage);
  // Takes the newest refusal. Successive requests are refused for different reasons, so an older
  // entry can't pass for the one expected.
  const declined = () => agent.logged('info').findLast((text) => text.startsWith('Decline event.'));
  const request = async (text: string, why: string) => {
    await send('SendCustomRequest', '', text);
    await agent.expect(declined).toContain(why);
  };
  // A request is a code, a carriage return and the call's id. Here 61 starts the recording and 60
  // stops it.
  await request('61\rnone', 'no an active call');
  const callId = await answerCall(stage, agent);
  await request('61\rother', 'Invalid call ID');
  await request(`60\r${callId}`, 'not being recorded');

  // The id in capitals has to match as well. The next request repeats the start and is declined
  // because this one has worked.
  await send('SendCustomRequest', '', `61\r${callId.toUpperCase()}`);
  await poll(() => latestCall(stage)).toMatchObject({ talk: { isRecording: true } });
  await request(`61\r${callId}`, 'already being recorded');
  agent.dispatch(actions.toggleHoldRequested(true));
  // A stop is declined during a hold, even though the call was being recorded before it.
  await request(`60\r${callId}`, 'on hold');
});
