/*
 * Checks that a chat or an e-mail survives answers that do not settle what has happened, such as
 * empty lists, bare 404s and HTML pages. Each test brings an agent into the work, has
 * answerInstead replace the answers to matching requests, and checks that the work is still held.
 * It then lets the work finish normally, which shows that the agent is not stuck.
 */
import { expect, test } from 'vitest';
import { AgentStatus } from '../model';
import {
  agentStatusActions,
  availablePayload,
  chatsActions,
  emailActions,
  type Operation,
  selectChatMessages,
  selectChats,
  selectChatUserLeftTime,
  selectCurrentStatusName,
  selectIsEmailBusy,
  selectIsEmailEnabled,
  selectMailId,
  selectReplyEmail,
  selectSendToQueue,
  selectToast,
} from '../state';
import { answerInstead } from '../testing/answer-instead';
import { startAgent, useContactCenter } from '../testing/start-agent';
import { startChatting } from '../testing/start-chatting';

const stage = useContactCenter();

/**
 * Gives a function because the body of a Response can be read only once, so each request needs a
 * fresh one.
 */
const json = (status: number, body: unknown) => () => Response.json(body, { status });
/**
 * The body is HTML and can not be parsed as JSON, unlike unknownRecord, which has the same status
 * 404 but names a code.
 */
const page = (status: number) => () => new Response('<html><h1>Not found</h1></html>', { status });
const unknownRecord = json(404, { data: { code: 'RECORD_NOT_FOUND' } });
const colleague = { participantType: 'Agent', username: 'Mei', displayName: 'Mei', joinedDateUtc: '' };

test.each<[string, RegExp, () => Response]>([
  ['no history', /\/history\?/, json(200, { data: { archivedChatMessages: [] } })],
  ['a refused history', /\/history\?/, unknownRecord],
  ['a gateway’s page for a history', /\/history\?/, page(404)],
  ['no participants', /\/participants/, json(200, { data: { participants: [] } })],
  ['a late list of participants', /\/participants/, json(200, { data: { participants: [colleague] } })],
  ['refused participants', /\/participants/, unknownRecord],
  ['a gateway’s page for participants', /\/participants/, page(404)],
])('a chat outlasts a cut that is followed by %s', async (_name, request, answer) => {
  const { agent, arrive } = await startChatting(stage);
  const chatId = await arrive();
  await agent.expect(selectCurrentStatusName).toBe(AgentStatus.BusyChatting);
  // Marks the place in the list of actions, so the earlier change to BusyChatting is not counted
  // below.
  const before = agent.actions.length;
  let answers = 0;
  answerInstead(request, () => {
    answers++;
    return answer();
  });
  await stage.service.control('restart-hubs');
  // Waits until the client has asked again and got the replaced answer; without this the checks
  // could pass before it had any effect.
  await expect.poll(() => answers, { timeout: 10_000 }).toBeGreaterThan(0);
  await stage.service.control('customer-says', { text: 'Still here' });
  // toMatchObject also compares the length of an array, so this is the one message and there is no
  // duplicate.
  await agent.expect((state) => selectChatMessages(state, chatId)).toMatchObject([{ content: 'Still here' }]);
  // Neither an empty list, a refusal nor a list that names only the colleague may count as the
  // customer leaving.
  expect(agent.select((state) => selectChatUserLeftTime(state, chatId))).toBeUndefined();
  expect(agent.actions.slice(before).filter(agentStatusActions.setAgentStatus.match)).toEqual([]);

  // A real departure must still be noticed, and once the chat is ended a new one must reach the
  // agent.
  await stage.service.control('customer-leaves');
  await agent.expect((state) => selectChatUserLeftTime(state, chatId)).toBeDefined();
  agent.dispatch(chatsActions.agentEndsChat({ chatId }));
  await agent.expect(selectChats).toEqual([]);
  await stage.service.control('queue-chat');
  await agent.expect(selectChats).toHaveLength(1);
});

/**
 * Brings an agent to an open e-mail that is ready for work, and adds helpers bound to that e-mail.
 * The agent becomes available before the e-mail is queued, and the function returns only when it
 * is selected and nothing is running.
 */
async function withReply() {
  const agent = await startAgent(stage);
  await agent.expect(selectIsEmailEnabled).toBe(true);
  agent.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
  const { id: entityId = '' } = await stage.service.control('queue-email');
  const start = { isActive: true, entityId };
  const idle = () => agent.expect(selectIsEmailBusy).toBe(false);
  await agent.expect(selectMailId).toBe(entityId);
  await idle();
  // The action has to raise the busy flag as it is dispatched, since the poll ends at the first
  // false it sees.
  async function run(action: { type: string }) {
    agent.dispatch(action);
    await expect.poll(() => agent.select(selectIsEmailBusy), { timeout: 10_000 }).toBe(false);
  }
  // Fetched anew on each call, so mail() and outbox() show what the service holds at that moment
  // and not what the client believes.
  const email = async () => (await stage.center()).email;
  return {
    ...agent,
    start,
    run,
    toast: () => agent.select(selectToast)?.text,
    mail: async () => (await email()).mails.find(({ id }) => id === entityId)?.state,
    outbox: async () => (await email()).outbox,
  };
}

/**
 * 86,400,000 milliseconds are 24 hours, so the date lies one day after the start of the run.
 */
const dueDate = new Date(Date.now() + 86_400_000).toISOString();

// Crosses three ways to finish with three answers, which makes nine cases.
test.each(
  [
    ['a release', emailActions.setEmailReleasing],
    ['a suspension', (start: Operation) => emailActions.setEmailSuspending({ ...start, dueDate })],
    ['a hand-over', emailActions.sendEmailToQueue],
  ].flatMap(([name, finish]) =>
    (
      [
        ['nothing but 404', () => new Response(null, { status: 404 })],
        ['409 without a reason', json(409, { message: 'Conflict' })],
        ['a gateway’s page', page(404)],
      ] as const
    ).map(([answered, answer]) => ({
      name,
      finish: finish as (start: Operation) => { type: string },
      answered,
      answer,
    })),
  ),
)('an e-mail outlasts $name that is answered with $answered', async ({ finish, answer }) => {
  const agent = await withReply();
  await agent.run(emailActions.setEmailSendingToQueue(agent.start));
  // The hand-over needs a chosen queue. The step before has loaded the queues, and the first is
  // taken; the other two ways pass through the same steps.
  agent.dispatch(emailActions.setSelectedEmailQueue(agent.select(selectSendToQueue).queues?.[0]));
  const stop = answerInstead(/\/(releaseTo\w+|suspend)$/, answer);
  await agent.run(finish(agent.start));
  expect([agent.toast(), agent.select(selectMailId)]).toEqual([
    'Something went wrong. Try again later.',
    agent.start.entityId,
  ]);
  expect(agent.select(selectCurrentStatusName)).toBe(AgentStatus.BusyOnEmail);

  // With the normal answers back, the same action goes through, so the failed attempt has not
  // blocked a second one.
  stop();
  await agent.run(finish(agent.start));
  await agent.expect(selectCurrentStatusName).toBe(AgentStatus.Available);
  expect(await agent.mail()).not.toBe('active');
});

test.each([
  ['a page', page(404)],
  ['404', json(404, { message: 'No such route' })],
])('a reply is not taken for sent while a gateway answers everything with %s', async (_name, answer) => {
  const agent = await withReply();
  await agent.run(emailActions.setEmailReplying(agent.start));
  // The reply itself gets a 502 page and any other e-mail request the unclear answer, so no answer
  // tells whether the reply went out.
  const stop = answerInstead(/\/email\//, (request) => (request.endsWith('/reply') ? page(502)() : answer()));
  await agent.run(emailActions.setEmailReplySending(agent.start));
  expect([agent.toast(), await agent.outbox()]).toEqual(['Email not sent. Try again later.', []]);
  // The draft must still be there, because the second attempt starts from it.
  expect(agent.select(selectReplyEmail).draftId).toBeDefined();

  stop();
  await agent.run(emailActions.setEmailReplySending(agent.start));
  // Exactly one reply is in the outbox after both attempts.
  expect([agent.toast(), await agent.outbox()]).toMatchObject(['Email sent', [{ kind: 'reply' }]]);
});
