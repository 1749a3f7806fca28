/*
 * Runs the transfer workers of a started agent against a test service and compares two sides: what
 * the agent's store shows and what the service knows of the call. A test usually begins with
 * choosingAgent, which brings a call as far as the open transfer view, and moves on with forward,
 * forwardTo or consult. Ring times and outages are set on the service, and have to be in place
 * before the request they are meant to affect.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { people } from '../../../../service/accounts/people';
import { AgentRoute, CallMode, type Destination, SecondCallMode, TransferDataEntryMode } from '../../model';
import {
  callForwardActions as actions,
  agentStatusActions,
  availablePayload,
  CALLERS_ID,
  callDestinationsActions,
  callerIdActions,
  callStateActions,
  callTransferActions,
  type RootState,
  selectActiveTab,
  selectCallForward,
  selectCallState,
  selectDestinations,
  selectFirstCallDirection,
  selectFirstCaller,
  selectFirstCallMode,
  selectIsShowSpinner,
  selectSelectedAutomatedDestination,
  selectToast,
  selectTransferConferenceCallerId,
  selectTransferInfoData,
  selectTransferTemplateControls,
  type TransferType,
} from '../../state';
import { answerInstead } from '../../testing/answer-instead';
import {
  afterEnding,
  answerCall,
  dialOut,
  expectAgreement,
  expectNextCallToWork,
  expectWrapUp,
  latestCall,
  whileRefused,
} from '../../testing/calls';
import { startAgent, type TestAgent, useContactCenter } from '../../testing/start-agent';

const stage = useContactCenter();
// Every test starts again with a ring of 30 ms, so a longer one set by an earlier test does not
// carry over.
beforeEach(async () => {
  await stage.service.control('call-settings', { ringMs: 30 });
});

const selectSecondCall = (state: RootState) => selectCallState(state).secondCall;
/**
 * At 40 seconds the consulted party is still ringing when the test takes its next step.
 */
const letRing = () => stage.service.control('call-settings', { ringMs: 40_000 });

/**
 * Set-up navigates only after it has dealt with destinations, caller ids and form, so waiting for
 * the tab waits for those as well.
 */
async function openTransfer(agent: TestAgent) {
  agent.host.showTransfer$.next(undefined);
  await agent.expect(selectActiveTab).toBe(AgentRoute.Transfer);
}

async function choosingAgent(direction = 'inbound') {
  const agent = await startAgent(stage);
  if (direction === 'inbound') await answerCall(stage, agent);
  else await dialOut(agent);
  // The view is opened only on an active call, not on one that is still being connected.
  await agent.expect(selectFirstCallMode).toBe(CallMode.Active);
  await openTransfer(agent);
  return agent;
}

/**
 * Only the phone number of the given person is used, and no destination goes along, so the party
 * is found by number alone.
 */
function forward(agent: TestAgent, transferType: TransferType, { phoneNumber: chosenNumber } = people.lucia) {
  const isInbound = agent.select(selectFirstCallDirection) === 'inbound';
  const action = isInbound ? actions.forwardInboundCallToThirdParty : actions.forwardOutboundCallToThirdParty;
  const callerId = agent.select(selectTransferConferenceCallerId);
  // The type goes into the store as well as into the payload, because the view reads it from
  // there.
  agent.dispatch(actions.setTransferType(transferType));
  agent.dispatch(action({ caller: agent.select(selectFirstCaller), callerId, chosenNumber, transferType }));
}

/**
 * The name has to be among the loaded destinations, so the transfer view must have been opened
 * before. Tests use onSuccess to save the form once the forward has gone through.
 */
function forwardTo(agent: TestAgent, name: string, onSuccess?: () => void) {
  const destination = agent.select(selectDestinations).find((known) => known.name === name) as Destination;
  const isInbound = agent.select(selectFirstCallDirection) === 'inbound';
  const action = isInbound
    ? actions.forwardInboundCallToAutomatedDestination
    : actions.forwardOutboundCallToAutomatedDestination;
  agent.dispatch(callDestinationsActions.setSelectedAutomatedDestination(destination));
  agent.dispatch(action({ caller: agent.select(selectFirstCaller), destination, onSuccess }));
}

/**
 * Waits for the answer and for the forward to be completed; a test that acted between the two
 * would meet a forward still under way.
 */
async function consult(agent: TestAgent) {
  forward(agent, 'CONTROLLED_START');
  await agent.expect(selectSecondCall).toMatchObject({ isAnswered: true });
  await agent.expect(selectCallForward).toMatchObject({ completed: true });
}

/**
 * The second call stays in the state for a while after the first is active again, hence the poll
 * with its own timing. Store and service are compared only after that.
 */
async function expectBackOnCall(agent: TestAgent) {
  await agent.expect(selectFirstCallMode).toBe(CallMode.Active);
  await expect.poll(() => agent.select(selectSecondCall).mode, afterEnding).toBeUndefined();
  await expectAgreement(stage, agent);
  expect(agent.select(selectActiveTab)).not.toBe(AgentRoute.Transfer);
  expect(agent.select(selectIsShowSpinner)).toBe(false);
}

test('choosing offers every kind of destination and the form; cancelling twice only returns to the call', async () => {
  const agent = await choosingAgent();
  const types = new Set(agent.select(selectDestinations).map(({ destinationType }) => destinationType));
  expect(types).toEqual(new Set(['Agents', 'Contact Center', 'IVR', 'Queues']));
  expect(agent.select(({ callTransfer }) => callTransfer)).toMatchObject({
    isValid: true,
    template: {
      value: { dataEntryMode: TransferDataEntryMode.OPTIONAL, controls: [{ label: 'Reason', type: 3 }, {}, {}] },
    },
  });

  agent.host.cancelTransfer$.next(undefined);
  // The first Cancel has ended the choosing, so this one finds neither a choice nor a consultation
  // to undo.
  agent.host.cancelTransfer$.next(undefined);
  await expectBackOnCall(agent);
  // Only ending a second call may ask for a hold; leaving the choice must not touch it.
  expect(agent.actions.some(callStateActions.toggleHoldRequested.match)).toBe(false);
});

test.each(['inbound', 'outbound'])('an %s call is consulted, switched and handed over', async (direction) => {
  const agent = await choosingAgent(direction);
  await consult(agent);
  const { callId = '' } = agent.select(selectSecondCall);
  // The hold is asked for the second call, and one of the two parties is waiting at a time. With
  // false the consulted party is on the line and talk.isOnHold is true for the caller; with true
  // they swap, and talk.isOnHold becomes false.
  for (const isOnHold of [false, true]) {
    agent.host.toggleHold$.next({ callId, isOnHold });
    await expect.poll(() => latestCall(stage)).toMatchObject({ talk: { isOnHold: !isOnHold, second: { isOnHold } } });
    await expectAgreement(stage, agent);
  }

  agent.host.completeTransfer$.next(undefined);
  await agent.expect(selectFirstCallMode).toBe(CallMode.Ending);
  expect(await latestCall(stage)).toMatchObject({ stage: 'ended', forwardedTo: 'Lucía Herrera' });
});

test('a caller who hides name and number is consulted about and handed over under that identity', async () => {
  const agent = await startAgent(stage);
  await answerCall(stage, agent, { from: '', number: '' });
  expect(agent.select(selectFirstCaller)).toMatchObject({ name: undefined, number: undefined });
  await openTransfer(agent);
  await agent.expect(selectTransferConferenceCallerId).toBeDefined();
  // Both the start in forward and the hand-over in completeWarmTransfer read this id from the
  // state, so one choice covers both.
  agent.dispatch(callerIdActions.setTransferConferenceCallerId({ id: CALLERS_ID }));
  await consult(agent);
  agent.host.completeTransfer$.next(undefined);
  await expect.poll(() => latestCall(stage)).toMatchObject({ forwardedTo: 'Lucía Herrera' });
});

// Either request is made in the middle of a consultation, when the caller is on hold. The last
// column names the flag of the first call that goes into error and recovers.
test.each([
  ['switch', (callId: string) => callStateActions.toggleHoldRequested({ callId, isOnHold: true }), 'isOnHold'],
  ['mute', () => callStateActions.toggleMuteRequested(true), 'isMuted'],
] as const)('a %s whose answer is lost leaves the agent with the consulted party', async (_name, request, flag) => {
  const agent = await choosingAgent();
  await consult(agent);
  const { callId = '' } = agent.select(selectSecondCall);
  // The answer does not arrive, so the agent cannot know whether the request took effect until the
  // outage is over.
  await stage.service.control('outage', { area: 'proxy', kind: 'lost' });
  agent.dispatch(request(callId));
  await agent.expect((state) => selectCallState(state).firstCall[flag].isInError).toBe(true);
  await stage.service.control('outage', { kind: 'off' });
  await agent.expect((state) => selectCallState(state).firstCall[flag].isInError).toBe(false);
  await expectAgreement(stage, agent);
  // As before the request: the caller waits, nobody is muted, and the consulted party is on the
  // line.
  expect(await latestCall(stage)).toMatchObject({
    talk: { isOnHold: true, isMuted: false, second: { isOnHold: false } },
  });
});

// A person is reached by number, an IVR by destination. Either way the agent's part ends without a
// consultation, so the mode goes straight to Ending.
test.each([
  ['inbound', 'Lucía Herrera', (agent: TestAgent) => forward(agent, 'BLIND')],
  ['inbound', 'Card payment', (agent: TestAgent) => forwardTo(agent, 'Card payment')],
  ['outbound', 'Card payment', (agent: TestAgent) => forwardTo(agent, 'Card payment')],
])('an %s call goes blind to %s', async (direction, forwardedTo, send) => {
  const agent = await choosingAgent(direction);
  send(agent);
  await agent.expect(selectFirstCallMode).toBe(CallMode.Ending);
  expect(await latestCall(stage)).toMatchObject({ stage: 'ended', forwardedTo });
});

const fields = [{ fieldId: 3, fieldName: 'Notes', data: 'Wants an offer' }];
/**
 * Only builds the action, so a test can take the call's id while the call is there and dispatch
 * the save after it has left.
 */
const informationOf = (agent: TestAgent) =>
  callTransferActions.setInboundDataSaveRequested({
    callId: agent.select(selectFirstCaller).callId,
    clientTransferInformationFieldDataList: fields,
  });

test('what was written for the next agent follows a call whose transfer gets no answer', async () => {
  const agent = await choosingAgent();
  const save = informationOf(agent);
  await stage.service.control('outage', { area: 'proxy', kind: 'lost' });
  // The save hangs on onSuccess. Its fields reaching the service show that the forward was taken
  // as done although its answer was lost.
  forwardTo(agent, 'Sales', () => agent.dispatch(save));
  await expect.poll(() => latestCall(stage)).toMatchObject({ forwardedTo: 'Sales', transferFields: fields });
});

// The worker tells the two blank forms apart by what is written in the store, not by the fields it
// is given, which are the same both times.
test('an untouched form leaves what a former agent wrote; one that was emptied does not', async () => {
  const agent = await choosingAgent();
  const written = () => latestCall(stage).then((call) => call?.transferFields);
  const { payload } = informationOf(agent);
  const blank = fields.map((field) => ({ ...field, data: '' }));
  const save = (list: typeof fields) =>
    agent.dispatch(
      callTransferActions.setInboundDataSaveRequested({ ...payload, clientTransferInformationFieldDataList: list }),
    );
  const saved = () => agent.actions.filter(callTransferActions.setInboundDataSaveSucceeded.match).length;
  save(fields);
  await expect.poll(written).toEqual(fields);
  save(blank);
  // The skipped save reports success too, so the count goes from 1 to 2 while the service keeps
  // the first text.
  await agent.expect(saved).toBe(2);
  expect(await written()).toEqual(fields);
  // An empty value still counts as written, so the same blank list is sent this time and replaces
  // the text.
  agent.dispatch(callTransferActions.saveTransferControl({ label: 'Notes', value: '' }));
  save(blank);
  await expect.poll(written).toEqual(blank);
});

test('what is written stays with the call through a busy line, no answer and Cancel, and goes to no other', async () => {
  const agent = await choosingAgent();
  const lateSaves: (() => void)[] = [];
  // Holds the save requests back until their entry in lateSaves is called, so that their answers
  // come long after the attempt they belong to.
  answerInstead(
    /^POST .*\/transfer\/inbound\/data\//,
    (_request, send) => new Promise((resolve) => lateSaves.push(() => resolve(send()))),
  );
  const formValues = (state: RootState) => selectTransferTemplateControls(state)?.map(({ value }) => value);
  // In order: the busy line, the party who does not answer, and the agent's own Cancel. After each
  // one the form is opened again and must still be filled in.
  const attempts = [
    () => forward(agent, 'BLIND', people.elena),
    () => forward(agent, 'CONTROLLED_START', people.jonas),
    () => agent.host.cancelTransfer$.next(undefined),
  ];
  // The first label matches no control and drops out of the form. The other two land on their own
  // controls, although they are written in another order than the template lists them.
  for (const [label, value] of Object.entries({ 'Field that has gone': 'x', Notes: 'Wants', 'Customer number': '7' }))
    agent.dispatch(callTransferActions.saveTransferControl({ label, value }));
  // Written a second time under the same label, so this value has to replace 'Wants'.
  agent.dispatch(callTransferActions.saveTransferControl({ label: 'Notes', value: 'Wants an offer' }));
  for (const attempt of attempts) {
    agent.dispatch(informationOf(agent));
    attempt();
    await expectBackOnCall(agent);
    await openTransfer(agent);
    // The first control was never written in and stays undefined; the values come back through the
    // merge in getTransferTemplate.
    expect(agent.select(formValues)).toEqual([undefined, '7', 'Wants an offer']);
  }
  // All three saves finish now, while a newly opened form is showing; their success must not clear
  // or change it.
  for (const save of lateSaves) save();
  const saved = () => agent.actions.filter(callTransferActions.setInboundDataSaveSucceeded.match).length;
  await agent.expect(saved).toBe(attempts.length);
  expect(agent.select(formValues)).toEqual([undefined, '7', 'Wants an offer']);

  await stage.service.control('hang-up');
  await expectWrapUp(agent);
  await answerCall(stage, agent);
  // Not awaited, so that the form can be seen before its template arrives. Set-up clears the
  // former customer's data first, which gives an empty list at once and three blank controls after
  // loading.
  const opening = openTransfer(agent);
  expect(agent.select(formValues)).toEqual([]);
  await opening;
  expect(agent.select(formValues)).toEqual([undefined, undefined, undefined]);
});

test('an unattended queue is marked; from another the call comes back with its information', async () => {
  const agent = await choosingAgent();
  // Nobody is logged on to this queue, so the call stays with the agent: the destination is
  // marked, the view remains open and no toast appears.
  forwardTo(agent, 'Returns');
  await agent.expect(() => agent.actions.some(callDestinationsActions.setDestinationAsUnattended.match)).toBe(true);
  expect(agent.select(selectSelectedAutomatedDestination)).toMatchObject({ totalLoggedOn: 0 });
  expect(agent.select(selectToast)).toBeUndefined();
  expect(agent.select(selectActiveTab)).toBe(AgentRoute.Transfer);

  const { callId } = agent.select(selectFirstCaller);
  // Built before the forward, because onSuccess may run when the call is no longer the agent's.
  const save = informationOf(agent);
  forwardTo(agent, 'Sales', () => agent.dispatch(save));
  await expectWrapUp(agent);
  // Once available, the agent is offered the same call from the queue it was sent to. The
  // information is there before the call is picked up, and the call id has not changed.
  agent.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
  await agent.expect(selectTransferInfoData).toEqual(fields);
  await stage.service.control('pick-up');
  await agent.expect(selectFirstCallMode).toBe(CallMode.Active);
  expect(agent.select(selectFirstCaller)).toMatchObject({ callId, queue: 'Sales' });
});

describe('the agent is told, and is back on the call', () => {
  // Each case names a direction and an act that goes wrong. The shared test then expects a red
  // toast and a return to the call, so an act whose failure does not end the transfer has to
  // cancel it itself.
  const cases: Record<string, [direction: string, (agent: TestAgent) => unknown]> = {
    'when a blind transfer finds the line busy': ['inbound', (agent) => forward(agent, 'BLIND', people.elena)],
    'when the consulted party does not answer': [
      'inbound',
      (agent) => forward(agent, 'CONTROLLED_START', people.jonas),
    ],
    'when the consulted party has gone before the hand-over': [
      'inbound',
      async (agent) => {
        await consult(agent);
        // Or the hubs would tell before the agent asks.
        await stage.service.control('outage', { area: 'hubs', kind: 'down' });
        await stage.service.control('hang-up', { who: 'colleague' });
        agent.host.completeTransfer$.next(undefined);
      },
    ],
    'when the information for the next agent is not saved': [
      'inbound',
      async (agent) => {
        await whileRefused(stage, async () => {
          agent.dispatch(informationOf(agent));
          // Awaited inside whileRefused, so that the refusal lasts until the save has failed.
          await agent.expect(selectToast).toMatchObject({ text: expect.stringContaining('could not be saved') });
        });
        // A failed save leaves the transfer view open, so the agent cancels to get back to the
        // call.
        agent.host.cancelTransfer$.next(undefined);
      },
    ],
    'when an outbound call is refused its IVR': [
      'outbound',
      (agent) =>
        whileRefused(stage, async () => {
          forwardTo(agent, 'Card payment');
          await agent.expect(selectToast).toBeDefined();
        }),
    ],
  };
  test.each(Object.entries(cases))('%s', async (_name, [direction, act]) => {
    const agent = await choosingAgent(direction);
    await act(agent);
    await agent.expect(selectToast).toMatchObject({ type: 'red' });
    await expectBackOnCall(agent);
  });
});

describe('cancelled before the backend has begun', () => {
  // Requests are held for up to 60 seconds, which lets Cancel come before the backend has acted;
  // letRequestsGo ends the wait early.
  const holdRequests = () => stage.service.control('outage', { area: 'proxy', kind: 'slow', seconds: 60 });
  const letRequestsGo = () => stage.service.control('outage', { kind: 'off' });

  test.each([
    ['stays with the caller', false],
    ['finds the caller on hold as before', true],
  ])('a consultation is dropped once it is dialled, and the agent %s', async (_name, isOnHold) => {
    const agent = await choosingAgent();
    if (isOnHold) agent.dispatch(callStateActions.toggleHoldRequested(true));
    // The hold has to be answered before the requests are slowed down, or it would hang together
    // with the forward.
    await agent.expect((state) => selectCallState(state).firstCall.isOnHold.isLoading).toBe(false);
    await letRing();
    await holdRequests();
    forward(agent, 'CONTROLLED_START');
    agent.host.cancelTransfer$.next(undefined);
    // The agent is back at once, without waiting for the forward's answer.
    await agent.expect(selectFirstCallMode).toBe(CallMode.Active);
    expect(agent.select(selectIsShowSpinner)).toBe(false);
    // Marks where the release begins, so that only what happens after it is searched below.
    const before = agent.actions.length;
    await letRequestsGo();
    // Waits for the late dialling to show in the log. Checked earlier, both sides could agree
    // simply because nothing had happened yet.
    await agent
      .expect(() => agent.logged('info').filter((text) => text === '[OutboundDialingProgress]').length)
      .toBe(2);
    await expectAgreement(stage, agent);
    expect(await latestCall(stage)).toMatchObject({ stage: 'active', talk: { isOnHold } });
    // The consultation that is dialled late must not pull the agent back into a warm transfer.
    expect(agent.actions.slice(before).some(callStateActions.setWarmTransferMode.match)).toBe(false);
  });

  test('a call that is handed over blind goes, and nothing said otherwise', async () => {
    const agent = await choosingAgent();
    await holdRequests();
    forward(agent, 'BLIND');
    agent.host.cancelTransfer$.next(undefined);
    // A blind forward is already a hand-over, which cancelTransfer leaves alone, so the mode is
    // still the one from before.
    expect(agent.select(selectFirstCallMode)).toBe(CallMode.TransferSelecting);
    await letRequestsGo();
    await agent.expect(selectFirstCallMode).toBe(CallMode.Ending);
  });
});

test('a refused hand-over leaves the consultation; an abort that fails is sent until it is taken', async () => {
  const agent = await choosingAgent();
  await consult(agent);
  await whileRefused(stage, async () => {
    agent.host.completeTransfer$.next(undefined);
    await agent.expect(selectToast).toBeDefined();
    // completeWarmTransfer only passes the forward on, so the refusal shows as a toast and the
    // consulted party stays on the line.
    expect(agent.select(selectFirstCallMode)).toBe(CallMode.TransferDialling);
    agent.host.cancelTransfer$.next(undefined);
    // The refusal lasts until dropUnseenParty has failed as well. The second call can then go only
    // through a further attempt, made after requests are accepted again.
    await expect.poll(() => agent.logged('error'), afterEnding).toContain('Error in dropUnseenParty');
  });
  await expectBackOnCall(agent);
});

test('a consultation that is cancelled while it rings holds the caller, and does not wipe the next', async () => {
  const agent = await choosingAgent();
  await letRing();
  forward(agent, 'CONTROLLED_START');
  await agent.expect(selectFirstCallMode).toBe(CallMode.TransferDialling);
  // The old view has to be gone first, or the later openTransfer would take it for the new one.
  await agent.expect(selectActiveTab).not.toBe(AgentRoute.Transfer);
  agent.host.cancelTransfer$.next(undefined);
  await agent.expect(selectSecondCall).toMatchObject({ mode: SecondCallMode.SecondCallCancelled });
  // The second call was ringing and not on hold, so endSecondCall asks for the caller to be held.
  await expect.poll(() => latestCall(stage)).toMatchObject({ talk: { isOnHold: true } });

  // The answer comes when the former consultation's three seconds are over.
  await stage.service.control('call-settings', { ringMs: 3200 });
  await openTransfer(agent);
  forward(agent, 'CONTROLLED_START');
  await expect.poll(() => agent.select(selectSecondCall).isAnswered, afterEnding).toBe(true);
  // The first endSecondCall must have stopped after its wait; its setOnCall would have taken the
  // agent out of this consultation.
  expect(agent.select(selectFirstCallMode)).toBe(CallMode.TransferDialling);
  expect(agent.select(selectToast)).toBeUndefined();
  await expectAgreement(stage, agent);
});

describe('the caller hangs up, and the next call works', () => {
  // Each step takes the agent to another stage of the transfer before the caller hangs up. The
  // first does nothing, because choosingAgent has already opened the view.
  const steps: Record<string, (agent: TestAgent) => Promise<unknown>> = {
    'while the agent chooses': async () => {},
    async 'while the consulted party rings'(agent) {
      await letRing();
      forward(agent, 'CONTROLLED_START');
      await agent.expect(selectFirstCallMode).toBe(CallMode.TransferDialling);
    },
    'in a consultation': consult,
    // Only the first call's return to Active is awaited, so the hang-up can come while
    // endSecondCall is still waiting for the dropped call.
    async 'just after a consultation was cancelled'(agent) {
      await consult(agent);
      agent.host.cancelTransfer$.next(undefined);
      await agent.expect(selectFirstCallMode).toBe(CallMode.Active);
    },
  };
  test.each(Object.entries(steps))('%s', async (_name, reach) => {
    const agent = await choosingAgent();
    await reach(agent);
    await stage.service.control('hang-up');
    await agent.expect(selectFirstCallMode).toBe(CallMode.Ending);
    // Counted once the call is ending, because the step with the cancelled consultation dispatches
    // a rightful backToCall before that.
    const before = agent.actions.length;
    // This Cancel comes too late: the mode is Ending, so it may neither return to the call nor ask
    // for an abort.
    agent.host.cancelTransfer$.next(undefined);
    await expectWrapUp(agent);
    // Either of these actions would put the agent back on a call that is over.
    const revivals: string[] = [callStateActions.backToCall.type, callStateActions.setOnCall.type];
    expect(agent.actions.slice(before).filter(({ type }) => revivals.includes(type))).toEqual([]);
    // State left over from the transfer would show here, as the same agent takes another call.
    await expectNextCallToWork(stage, agent);
  });
});
