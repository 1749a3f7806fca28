/*
 * Checks what becomes of an agent's call when news about it is lost, late or contradictory. A test
 * brings a call into some state, lets it move on while the hubs are down, slow or overruled by the
 * phone, and then compares the store with what the simulated backend knows. The tests share one
 * stage, while each starts its own agent. Replaced globals such as fetch and the timers are put
 * back through onTestFinished.
 */
import { signalR } from 'signalr-no-jquery';
import { expect, onTestFinished, test, vi } from 'vitest';
import { AgentStatus, CallMode } from '../../model';
import {
  callStateActions as actions,
  agentStatusActions,
  availablePayload,
  selectCurrentStatusName,
  selectFirstCallId,
  selectFirstCallMode,
  selectHasLiveCall,
  signalRStatusActions,
} from '../../state';
import {
  afterEnding,
  answerCall,
  dialOut,
  expectNextCallToWork,
  expectWrapUp,
  latestCall,
  ringAgent,
} from '../../testing/calls';
import { answerWith } from '../../testing/other-answers';
import { startAgent, type TestAgent, useContactCenter } from '../../testing/start-agent';

const stage = useContactCenter();
// signalR waits this many milliseconds before it reconnects, so a restart costs a test little
// time.
signalR.fn.reconnectDelay = 100;
const hangUp = () => stage.service.control('hang-up');
const pickUp = () => stage.service.control('pick-up');

/** The hubs forget what they had to say meanwhile. */
async function restartHubs(agent: TestAgent, meanwhile?: () => Promise<unknown>) {
  // The recorded actions keep earlier registrations too, so only a count above the one taken
  // before the cut proves that the client is back.
  const registrations = () => agent.actions.filter(signalRStatusActions.clientRegistered.match).length;
  const before = registrations();
  await stage.service.control('outage', { kind: 'down', area: 'hubs' });
  // Has to run between the outage and the restart, or its news would still reach the agent.
  await meanwhile?.();
  await stage.service.control('restart-hubs');
  await stage.service.control('outage', { kind: 'off', area: 'hubs' });
  await expect.poll(registrations, { timeout: 10_000 }).toBeGreaterThan(before);
}

/**
 * endCall takes this refusal as proof that the call is over. As an answer about the members it
 * must prove nothing.
 */
const refusal = { code: 'CALLER_HUNG_UP_OR_INVALID_CALL_ID', message: 'CallerHungUpOrInvalidCallId' };

/** What the backend may say of a call that is no conference. */
const lists = [
  () => Response.json({ data: [] }),
  () => Response.json({}),
  () => Response.json({ data: [{ memberId: '7', orgName: 'The agent', destinationNumber: '4711' }] }),
  () => Response.json({ data: refusal }, { status: 409 }),
  () => new Response('<html>', { status: 404 }),
  () => new Response('<html>'),
];

/** Answers the question for who is on the call, until it gives nothing. */
function answerForBackend(respond: () => Response | undefined) {
  // Taken before the spy is in place, otherwise a request that is passed on would call the mock
  // again without end.
  const { fetch } = globalThis;
  let questions = 0;
  const network = vi.spyOn(globalThis, 'fetch').mockImplementation(async (address, request) => {
    if (!String(address).includes('/api/conf/')) return fetch(address, request);
    questions++;
    // Undefined lets the question through to the simulated backend, but it has been counted all
    // the same.
    return respond() ?? fetch(address, request);
  });
  onTestFinished(() => void network.mockRestore());
  return () => questions;
}

async function dial(agent: TestAgent) {
  // The callee takes a minute to answer, which keeps the call in dialling while the hubs are cut.
  await stage.service.control('call-settings', { callee: 'answers', ringMs: 60_000 });
  await dialOut(agent);
}

// Each row gives a way to begin, the mode that must outlast every cut, and the stage the backend
// must still report.
test.each([
  ['ringing', (agent: TestAgent) => ringAgent(stage, agent), CallMode.Ringing, 'ringing'],
  [
    'a ringing callback',
    (agent) => ringAgent(stage, agent, { kind: 'callback' }),
    CallMode.IncomingCallback,
    'ringing',
  ],
  ['dialled', dial, CallMode.Dialing, 'ringing'],
  ['answered', (agent) => answerCall(stage, agent), CallMode.Active, 'active'],
] as [string, (agent: TestAgent) => Promise<unknown>, CallMode, string][])(
  'after a cut a call that is %s stays whatever the backend lists, and a button ends what is over',
  async (_name, begin, mode, there) => {
    const agent = await startAgent(stage);
    await begin(agent);
    let respond = lists[0];
    const questions = answerForBackend(() => respond?.());
    // The loop assigns the outer variable, which the mock reads at each question, so one spy
    // serves all the answers in turn.
    for (respond of lists) {
      const before = questions();
      await restartHubs(agent);
      // catchUpWithCall asks only while a call is unanswered. Waiting for a question about an
      // active call would time out.
      if (mode !== CallMode.Active) await expect.poll(questions).toBeGreaterThan(before);
    }
    expect(agent.select(selectFirstCallMode)).toBe(mode);
    expect(await latestCall(stage)).toMatchObject({ stage: there });

    // The hang-up is lost in the cut, so the mode still stands and it takes the button to clear
    // the call.
    await restartHubs(agent, hangUp);
    expect(agent.select(selectFirstCallMode)).toBe(mode);
    agent.host.endCallRequested$.next(agent.select(selectFirstCallId) ?? '');
    await agent.expect(selectHasLiveCall).toBe(false);
    agent.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
    await expectNextCallToWork(stage, agent);
  },
);

test('a call that was picked up during a cut shows it once the phone says so, or a list that may be late', async () => {
  const agent = await startAgent(stage);
  const [noList] = lists;
  let respond: typeof noList | undefined = noList;
  const questions = answerForBackend(() => respond?.());
  await ringAgent(stage, agent);
  await restartHubs(agent, pickUp);
  // A second question shows that an empty list settles nothing: catchUpWithCall pauses and asks
  // again.
  await expect.poll(questions, { timeout: 3000 }).toBeGreaterThan(1);
  expect(agent.select(selectFirstCallMode)).toBe(CallMode.Ringing);
  // From now on the backend's own list comes through. Once it names the caller, the offer is
  // settled as successful and the call turns active.
  respond = undefined;
  await expect.poll(() => agent.select(selectFirstCallMode), afterEnding).toBe(CallMode.Active);
  await hangUp();
  await agent.expect(selectHasLiveCall).toBe(false);

  // The phone's word counts for more than a list, and nothing ends before the phone says so.
  await expect.poll(() => agent.select(selectFirstCallMode), afterEnding).toBe(CallMode.Ended);
  await ringAgent(stage, agent);
  // As soon as the phone has said anything, catchUpWithCall no longer asks for the list, so the
  // count of questions must stand still although the call was picked up.
  agent.dispatch(actions.setOnPhone('ringing'));
  const before = questions();
  await restartHubs(agent, pickUp);
  expect([questions(), agent.select(selectFirstCallMode)]).toEqual([before, CallMode.Ringing]);
  agent.dispatch(actions.setOnPhone('answered'));
  await expect.poll(() => agent.select(selectFirstCallMode), afterEnding).toBe(CallMode.Active);
  expect(agent.select(selectCurrentStatusName)).toBe(AgentStatus.BusyOnCall);
});

test.each([
  ['the phone says that it is over', hangUp, async (agent: TestAgent) => agent.dispatch(actions.setOnPhone('over'))],
  ['the caller hangs up, whom nobody here saw answered', pickUp, hangUp],
])('a call that rang before a cut goes when %s', async (_name, meanwhile, step) => {
  const agent = await startAgent(stage);
  // An empty list keeps the agent from learning of the pickup, so the second row really ends a
  // call that still looks unanswered.
  answerForBackend(() => Response.json({ data: [] }));
  await ringAgent(stage, agent);
  await restartHubs(agent, meanwhile);
  expect(agent.select(selectFirstCallMode)).toBe(CallMode.Ringing);
  await step(agent);
  // The mode becomes undefined and not Ended, because an unanswered call is forgotten without a
  // wrap-up.
  await expect.poll(() => agent.select(selectFirstCallMode), afterEnding).toBeUndefined();
  await expectNextCallToWork(stage, agent);
});

test.each([
  ['dialled', dial],
  ['answered', (agent: TestAgent) => answerCall(stage, agent)],
])('a call that is %s goes when the backend has taken its end, but a cut swallows the news', async (_name, begin) => {
  const agent = await startAgent(stage);
  await begin(agent);
  await restartHubs(agent, async () => {
    agent.host.endCallRequested$.next(agent.select(selectFirstCallId) ?? '');
    // The hubs may return only after the backend has ended the call, or the news could still
    // arrive over the new connection.
    await expect.poll(() => latestCall(stage)).toMatchObject({ stage: 'ended' });
  });
  // With no "endOfCall" to come, endCall waits 5000 ms and then starts the ending itself.
  await expect.poll(() => agent.select(selectHasLiveCall), afterEnding).toBe(false);
  agent.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
  await expectNextCallToWork(stage, agent);
});

test('a call that one phone has missed comes back when the agent picks up another', async () => {
  const agent = await startAgent(stage);
  const callId = await ringAgent(stage, agent);
  // This does not mark the call as ended, so when it is dropped its caller is remembered as
  // awaited, and a later pickup can bring it back.
  agent.dispatch(actions.setOnPhone('over'));
  await restartHubs(agent);
  await expect.poll(() => agent.select(selectFirstCallMode), afterEnding).toBeUndefined();
  await pickUp();
  await agent.expect(selectFirstCallMode).toBe(CallMode.Active);
  // The same id shows that the old call returned and no new one was made.
  expect(agent.select(selectFirstCallId)).toBe(callId);
  expect(agent.select(selectCurrentStatusName)).toBe(AgentStatus.BusyOnCall);
});

test('a call that the phone has missed goes on when it is offered again at once', async () => {
  const agent = await startAgent(stage);
  const callId = await ringAgent(stage, agent);
  // Faked only once the call rings, so that the setup before it runs in real time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  // In the first round the phone rings again within the 3000 ms wait, and the call is kept. In the
  // second it stays over, and the call goes. The order matters, since the second round leaves no
  // call.
  for (const [last, mode] of [
    ['ringing', CallMode.Ringing],
    ['over', undefined],
  ] as const) {
    agent.dispatch(actions.setOnPhone('over'));
    agent.dispatch(actions.setCallEnding(callId));
    agent.dispatch(actions.setOnPhone(last));
    await vi.advanceTimersByTimeAsync(3000);
    expect(agent.select(selectFirstCallMode)).toBe(mode);
  }
});

test('a call that is picked up after its end was pressed goes on, though the backend had taken that', async () => {
  const agent = await startAgent(stage);
  const callId = await ringAgent(stage, agent);
  // The end gets an empty success in place of the backend's own answer, so the call lives on there
  // and can still be picked up.
  answerWith(() => Response.json({}), /api\/call\//);
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  agent.dispatch(actions.endCallRequested(callId));
  // The 5000 ms that endCall waits for news start after this action, so the pickup falls within
  // them.
  await vi.waitUntil(() => agent.actions.some(actions.endCallSucceeded.match));
  await pickUp();
  await vi.waitUntil(() => agent.select(selectCurrentStatusName) === AgentStatus.BusyOnCall);
  // Lets that wait run out: endCall must then return without ending the call that was picked up.
  await vi.advanceTimersByTimeAsync(5000);
  expect(agent.select(selectFirstCallMode)).toBe(CallMode.Active);
});

test('late news of a call that has ended holds up neither the next one nor its own return', async () => {
  const agent = await startAgent(stage);
  const callId = await answerCall(stage, agent);
  // A delay of 60 seconds holds the news back until the first call has been wrapped up and
  // cleared.
  await stage.service.control('outage', { kind: 'slow', area: 'hubs', seconds: 60 });
  agent.host.endCallRequested$.next(callId);
  await expect.poll(() => agent.select(selectHasLiveCall), afterEnding).toBe(false);
  await expectWrapUp(agent);
  agent.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
  await agent.expect(selectFirstCallId).toBeUndefined();
  await stage.service.control('outage', { kind: 'off' });
  await expectNextCallToWork(stage, agent);

  // This is the second call, still there after expectNextCallToWork. The names are capitalised
  // because they go into the hub news as they stand.
  const CallId = agent.select(selectFirstCallId);
  const SessionId = (await agent.session())?.id;
  const send = (event: string, news: object) =>
    stage.service.control('hub-event', { hub: 'AgentHub', event, arguments: JSON.stringify([news]) });
  agent.host.endCall$.next(CallId ?? '');
  await expectWrapUp(agent);
  await send('endCallTransfer', { Success: true });
  await send('endOfCall', { CallId });
  // Waiting for the second logged line makes sure that the late news was handled before the
  // wrap-ups are counted.
  await agent.expect(() => agent.logged('info').filter((text) => text.startsWith('[endOfCall]'))).toHaveLength(2);
  // startWrapUp puts this action once for each of the two calls. A third would mean that late news
  // had started another wrap-up.
  expect(agent.actions.filter(actions.setEndCall.match)).toHaveLength(2);

  agent.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
  // Offers the ended call again under its old id, which must ring like a new one.
  await send('beginCallTransfer', { SessionId, CallId });
  await agent.expect(selectFirstCallMode).toBe(CallMode.Ringing);
  await send('endCallTransfer', { Success: true });
  await agent.expect(selectFirstCallMode).toBe(CallMode.Active);
});
