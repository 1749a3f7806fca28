/*
 * Cuts the connection to the hubs at awkward moments and checks that agent and service agree again
 * afterwards. Each case brings a call or chat into some state, takes the hubs down, lets something
 * happen meanwhile, and brings them back. The outcome is compared on both sides, and then a
 * further call or chat must work, so that nothing left over from the cut goes unnoticed. All of it
 * runs for each kind of cut, with one service shared through the stage.
 */
import { signalR } from 'signalr-no-jquery';
import { beforeEach, describe, expect, test } from 'vitest';
import type { ControlValues } from '../../../service/controls/controls';
import { AgentStatus, CallMode, makeChatMessage, SignalRConnectionStatus } from '../model';
import {
  agentStatusActions,
  availablePayload,
  chatsActions,
  type RootState,
  selectChatHistories,
  selectChatMessages,
  selectChatUserLeftTime,
  selectConferenceParticipantCount,
  selectCurrentStatusName,
  selectFirstCallId,
  selectFirstCallMode,
  selectIsConnectionError,
  selectProspectiveParticipant,
  selectSignalRStatus,
} from '../state';
import {
  addColleague,
  afterEnding,
  answerCall,
  consult,
  dialOut,
  expectAgreement,
  expectNextCallToWork,
  latestCall,
  ringAgent,
} from '../testing/calls';
import { startAgent, type TestAgent, useContactCenter } from '../testing/start-agent';
import { startChatting } from '../testing/start-chatting';

const stage = useContactCenter();
// In milliseconds. It shortens the wait before the client tries to reconnect.
signalR.fn.reconnectDelay = 100;

const selectIsConnected = (state: RootState) => selectSignalRStatus(state).status === SignalRConnectionStatus.connected;

/** After a short one the hubs take the connection up again. After a long one they have forgotten it. */
const cuts = {
  'cut for 2 s': {},
  'cut for 40 s': { disconnectSeconds: 1, reconnectMs: 50 },
  restarted: {},
} as const satisfies Record<string, ControlValues<'center-settings'>>;

/**
 * Runs the step while the hubs are down, and returns once the agent is connected again and shows
 * no connection error.
 */
async function duringCut(agent: TestAgent, cut: keyof typeof cuts, step: () => unknown) {
  await stage.service.control('outage', { kind: 'down', area: 'hubs' });
  // The agent must have noticed the cut before the step, or the step could still be heard over the
  // old connection.
  await agent.expect(selectIsConnected).toBe(false);
  await step();
  // The hubs may come back only after the client has given up the old connection and begun a new
  // one. Otherwise this would be no different from the short cut.
  if (cut === 'cut for 40 s')
    await agent.expect(() => agent.logged('info')).toContain('Reconnecting to the SignalR server');
  // The restart has to happen while the hubs are still unreachable, so that the agent never meets
  // the old ones again.
  if (cut === 'restarted') await stage.service.control('restart-hubs');
  await stage.service.control('outage', { kind: 'off', area: 'hubs' });
  await agent.expect(selectIsConnected).toBe(true);
  await agent.expect(selectIsConnectionError).toBe(false);
}

type Stage = 'none' | 'ringing' | 'active';
/**
 * In order: the title, what to set up before the cut, what happens during it, and the stage of the
 * call expected afterwards.
 */
type Case = [string, (agent: TestAgent) => Promise<unknown>, (agent: TestAgent) => unknown, Stage];

/**
 * A mode that is not listed counts as active, so OnConference gives 'active'. No mode at all gives
 * 'none'.
 */
const stages: Partial<Record<CallMode, Stage>> = {
  [CallMode.Ringing]: 'ringing',
  [CallMode.Dialing]: 'ringing',
  [CallMode.IncomingCallback]: 'ringing',
  [CallMode.Ended]: 'none',
};

/** Screen and service say the same of the call and the agent's status. */
async function expectSameCall(agent: TestAgent, expected: Stage) {
  // Both sides are brought to the same form, a stage and a status. A latest call that has ended is
  // neither ringing nor active, so the service's side gives 'none', as a missing call does.
  const differences = async () => {
    const mode = agent.select(selectFirstCallMode);
    const call = await latestCall(stage);
    return {
      here: [mode ? (stages[mode] ?? 'active') : 'none', agent.select(selectCurrentStatusName)],
      there: [
        ['ringing', 'active'].find((one) => one === call?.stage) ?? 'none',
        (await agent.session())?.state.status,
      ],
    };
  };
  // The first poll settles the stages and asks only that each status is a string. Whether the two
  // statuses are equal is polled separately, with both sides fetched anew at each try.
  const status = expect.any(String);
  await expect.poll(differences, afterEnding).toEqual({ here: [expected, status], there: [expected, status] });
  await expect
    .poll(async () => {
      const { here, there } = await differences();
      return here[1] === there[1];
    })
    .toBe(true);
  if (expected === 'active') await expectAgreement(stage, agent);
}

/**
 * Gives a function to run later, so a service command can stand in the table as a step. The agent
 * handed to it is ignored.
 */
const control =
  (...args: Parameters<typeof stage.service.control>) =>
  () =>
    stage.service.control(...args);
const hangUp = control('hang-up');
const hangUpColleague = control('hang-up', { who: 'colleague' });
const letAnswer = control('call-settings', { callee: 'answers', ringMs: 30 });
/**
 * Half a second of ringing instead of 30 ms leaves time to act before the other side answers.
 */
const letRing = control('call-settings', { callee: 'answers', ringMs: 500 });

const ringing = (agent: TestAgent) => ringAgent(stage, agent);
const callback = (agent: TestAgent) => ringAgent(stage, agent, { kind: 'callback' });
const onCall = (agent: TestAgent) => answerCall(stage, agent);

async function dialling(agent: TestAgent) {
  await letRing();
  await dialOut(agent);
}

/**
 * Goes through the host's stream, as a button outside the view would. Without a call the id is an
 * empty string.
 */
const pressEnd = (agent: TestAgent) => agent.host.endCallRequested$.next(agent.select(selectFirstCallId) ?? '');

/** The second time, the service no longer has the call. */
async function endAnsweredTwice(agent: TestAgent) {
  // The service is asked here, because the agent can't hear of the answer while the hubs are down.
  await expect.poll(() => latestCall(stage)).toMatchObject({ stage: 'active' });
  pressEnd(agent);
  await expect.poll(() => latestCall(stage)).toMatchObject({ stage: 'ended' });
  pressEnd(agent);
  // The call must have left the agent's side before the status is set back to available.
  await agent.expect(selectFirstCallMode).toBeUndefined();
  agent.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
}

async function consultAndCancel(agent: TestAgent) {
  await letRing();
  await consult(agent);
  // The cancellation has to meet a second call that exists but is still unanswered.
  await expect.poll(() => latestCall(stage)).toMatchObject({ talk: { second: { isAnswered: false } } });
  agent.host.cancelTransfer$.next(undefined);
}

async function consulting(agent: TestAgent) {
  await onCall(agent);
  await consult(agent);
  await agent.expect(({ callState }) => callState.secondCall.isAnswered).toBe(true);
}

/**
 * Ends with the colleague on the line and prepared, but not yet joined. That is the point from
 * which joining is tested.
 */
async function adding(agent: TestAgent) {
  await onCall(agent);
  addColleague(agent);
  await agent.expect(({ callState }) => callState.secondCall.isAnswered).toBe(true);
  await agent.expect(selectProspectiveParticipant).toMatchObject({ isPrepared: { value: true } });
}

const join = (agent: TestAgent) => agent.host.completeConference$.next(undefined);

async function inConference(agent: TestAgent) {
  await adding(agent);
  join(agent);
  // The agent, the caller and the colleague.
  await agent.expect(selectConferenceParticipantCount).toBe(3);
}

/** Nothing but the hubs tells of the answer, and only to a connection that they take up again. */
const answeredUnheard: Case = [
  'while the agent ends a dialled call that was answered',
  dialling,
  endAnsweredTwice,
  'none',
];

/**
 * Ids and times are left out, so conversations can be compared by direction and text alone.
 */
type Line = [deliveryType: string, content: string];

/** The conversation, from the first line that the agent was there for. */
const linesOf = (agent: TestAgent, chatId: string): Line[] =>
  agent
    .select((state) => selectChatMessages(state, chatId))
    .map(({ deliveryType, content }) => [deliveryType, content]);

// Object.keys gives plain strings, so the cast restores the names that index the settings.
describe.each(Object.keys(cuts) as (keyof typeof cuts)[])('hubs that are %s', (cut) => {
  beforeEach(async () => {
    // The settings are made before a test starts its agent, and answering is set back to quick
    // after cases that let it ring longer.
    await stage.service.control('center-settings', cuts[cut]);
    await letAnswer();
  });

  // An empty step means that the cut itself is the test. The case of the unheard answer joins only
  // for the short cut, since it needs hubs that take the old connection up again.
  test.each<Case>([
    ['while a call rings', ringing, () => {}, 'ringing'],
    ['while the caller gives up', ringing, hangUp, 'none'],
    ['while the agent picks up', ringing, control('pick-up'), 'active'],
    ['while the caller hangs up', onCall, hangUp, 'none'],
    ['while a dialled party answers', dialling, () => {}, 'active'],
    ['while a dialled party declines', dialling, hangUp, 'none'],
    ['while a callback is taken', callback, control('pick-up'), 'active'],
    ['while a callback is given up', callback, hangUp, 'none'],
    ['while a consultation begins', onCall, consult, 'active'],
    ['while a consultation is cancelled', onCall, consultAndCancel, 'active'],
    ['in a consultation', consulting, () => {}, 'active'],
    ['while the caller hangs up on a consultation', consulting, hangUp, 'none'],
    ['while a call is handed over', consulting, (agent) => agent.host.completeTransfer$.next(undefined), 'none'],
    ['while a colleague is added', onCall, addColleague, 'active'],
    ['while a colleague joins', adding, join, 'active'],
    ['while the caller hangs up on a conference', inConference, hangUp, 'none'],
    ['while a colleague hangs up on a conference', inConference, hangUpColleague, 'active'],
    ...(cut === 'cut for 2 s' ? [answeredUnheard] : []),
  ])('%s', async (_case, arrange, step, expected) => {
    const agent = await startAgent(stage);
    await arrange(agent);
    await duringCut(agent, cut, () => step(agent));
    // Hubs that have forgotten it never say that the call is over. A button leads out.
    if (expected === 'none' && cut !== 'cut for 2 s') pressEnd(agent);
    await expectSameCall(agent, expected);

    // A call that was meant to survive is ended now, with the hubs back, and the agent must hear
    // of that in the usual way.
    if (expected !== 'none') await hangUp();
    await expectSameCall(agent, 'none');
    agent.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
    // Agreement on 'none' alone would not show that the agent can still be reached.
    await expectNextCallToWork(stage, agent);
  });

  // The same word is used three times on purpose: received before the cut, then sent and received
  // during it. Joining the lines by text alone would lose one of them, and taking up everything
  // again would double one. Exactly four lines are expected, in order.
  test.each(['web', 'sms'] as const)('while a customer writes in a chat (%s) and leaves', async (kind) => {
    const { agent, arrive } = await startChatting(stage);
    const chatId = await arrive({ kind });
    const say = (text: string) => stage.service.control('customer-says', { text });
    const answer = (text: string) =>
      agent.dispatch(chatsActions.sendMessageToChat({ chatId, message: makeChatMessage('sent', text) }));
    await say('Yes');
    // The first line must have arrived before the cut, so that it is already known when the
    // conversation is brought up to date.
    await agent.expect(() => linesOf(agent, chatId)).toHaveLength(1);
    await duringCut(agent, cut, async () => {
      answer('Yes');
      // Each message is awaited before the next, which keeps their order certain.
      for (const text of ['Yes', 'Are you there?']) await say(text);
      await stage.service.control('customer-leaves');
    });
    const received = (text: string): Line => ['received', text];
    await agent
      .expect(() => linesOf(agent, chatId))
      .toEqual([received('Yes'), ['sent', 'Yes'], received('Yes'), received('Are you there?')]);
    // Nothing but the hubs tells of it.
    if (cut === 'cut for 2 s') await agent.expect((state) => selectChatUserLeftTime(state, chatId)).toBeDefined();
    // Lines of the running chat must not show up again as history. A history that is missing
    // counts as empty.
    const { chatHistory = [], smsHistory = [] } = agent.select((state) => selectChatHistories(state, chatId)) ?? {};
    expect([...chatHistory, ...smsHistory].filter(({ content }) => content === 'Yes')).toEqual([]);

    agent.dispatch(chatsActions.agentEndsChat({ chatId }));
    // Ending the chat must make the agent available at the service, since the next chat is to
    // arrive right after.
    await expect.poll(agent.session).toMatchObject({ state: { status: AgentStatus.Available } });
    await arrive();
  });
});
