/*
 * Runs the chat workers against a simulated contact centre. The tests start an agent, steer the
 * centre through its controls, dispatch actions and compare three views: the agent's store, the
 * calls to the host, and what the centre itself holds. Failures come from outages set at the
 * centre, from replaced answers, or from a mocked fetch or WebSocket. Outcomes arrive later than
 * the dispatch, so the checks poll, and a check that nothing has changed first waits for a sign
 * that the event was handled. Tests with long waits fake the timeouts and move the time on
 * themselves.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import type { ControlValues } from '../../../../../service/controls/controls';
import { ChatSessionApi } from '../../../backend';
import {
  AgentRoute,
  AgentStatus,
  AgentStatusPresets,
  BackendErrorCode,
  type ChatEntry,
  type ChatMessageItem,
  ChatTab,
  ConcurrentChats,
  makeChatMessage,
  requireSessionId,
} from '../../../model';
import {
  chatsActions as actions,
  agentStatusActions,
  availablePayload,
  busyDiallingOutPayload,
  CLASSIFICATION_NOT_SAVED,
  classificationActions,
  type RootState,
  selectChat,
  selectChatActiveTab,
  selectChatHistories,
  selectChatMessages,
  selectChats,
  selectChatUserLeftTime,
  selectCurrentStatusName,
  selectError,
  selectIsChatClassificationEnabled,
  selectIsConnectionError,
  selectIsMultiAgentChat,
  selectNewChatsAllowed,
  selectPreDefinedMessagesForQueue,
  selectToast,
} from '../../../state';
import { answerInstead } from '../../../testing/answer-instead';
import { startAgent, useContactCenter } from '../../../testing/start-agent';
import { startChatting } from '../../../testing/start-chatting';
import { clearSession } from '../../session';

const stage = useContactCenter();
/**
 * The service is looked up at each call, not once while the module loads.
 */
const control: typeof stage.service.control = (...args) => stage.service.control(...args);
/**
 * The chats as the centre sees them. Whether a line was delivered, and how often, is checked here,
 * because the agent's store shows only what the agent believes.
 */
const held = async () => (await stage.center()).chats;

test('a chat arrives with a notice, makes the agent busy, and brings all that belongs to it', async () => {
  const { agent, arrive } = await startChatting(stage);
  const id = await arrive({ customer: 'Maya Castellanos', inquiry: 'Where is my order?' });

  await agent.expect(selectCurrentStatusName).toBe(AgentStatus.BusyChatting);
  expect(agent.host.navigate).toHaveBeenLastCalledWith('chatview');
  expect(agent.select((state) => selectChat(state, id)?.contactDetails.value)).toMatchObject({
    displayName: 'Maya Castellanos',
    extraFields: [{ name: 'Order number' }, { name: 'Voucher code', value: '' }],
  });
  const canned = agent.select((state) => selectPreDefinedMessagesForQueue(state, 'Website chat'));
  expect(canned.map(({ groupName, messages }) => [groupName, messages[0]?.messageTitle])).toEqual([
    ['Billing', 'Ask for the invoice number'],
    ['Greetings', 'Goodbye'],
  ]);

  await control('customer-says', { text: 'Hello?' });
  // The first notice carries the inquiry alone. The later one has the customer's name in front,
  // which is the sender that notifyOfMessage resolves.
  await expect
    .poll(() => agent.host.addNewMessageToChat.mock.calls.map(([{ text }]) => text))
    .toEqual(['Where is my order?', 'Maya Castellanos: Hello?']);

  // The second chat is there for the next check: the canned messages were requested once, so its
  // arrival has not fetched them again.
  await arrive();
  expect((await stage.center()).requests.filter((request) => request.endsWith('/canned'))).toHaveLength(1);
  expect(agent.logged('error')).toEqual([]);
});

// Each row names a kind of chat and the place where its earlier lines must end up. toMatchObject
// ignores properties that are not listed but insists on the length of an array, so the SMS row
// also says that there are exactly two lines.
test.each([
  ['sms', { smsHistory: [{ isAgent: false }, { isAgent: true, deliveryType: 'sent' }] }],
  [
    'after-chatbot',
    { chatbotHistory: [{ type: 'Bot' }, { message: 'I was charged twice.' }, { message: '' }, { type: 'Bot' }] },
  ],
  ['from-colleague', { chatHistory: [{ displayName: 'Mei Nakamura' }, { isAgent: false }, { isAgent: true }] }],
] as const)('a chat of the kind %s brings its history', async (kind, histories) => {
  const { agent, arrive } = await startChatting(stage);
  const id = await arrive({ kind });
  await agent.expect((state) => selectChatHistories(state, id)).toMatchObject(histories);
  // Of these three kinds, only a chat handed over by a colleague starts in whisper mode.
  expect(agent.select((state) => selectChat(state, id)?.chatContent.whisperMode)).toBe(kind === 'from-colleague');
});

test('only web addresses pop up, and without an opener', async () => {
  // With noopener a browser returns null from window.open too, so the mock answers like the real
  // one.
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  onTestFinished(() => open.mockRestore());
  const { agent, arrive } = await startChatting(stage);
  // The script, the local file and the bare word are each refused with one logged error, which
  // makes three. Only the https address may reach window.open.
  for (const screenPop of ['javascript:alert(1)', 'file:///etc/passwd', 'crm', 'https://crm.example/7'])
    await arrive({ screenPop });
  await expect.poll(() => agent.logged('error')).toHaveLength(3);
  await expect.poll(() => open.mock.calls).toEqual([['https://crm.example/7', '_blank', 'noopener,noreferrer']]);
});

test('a burst of keys is one start and one stop of typing in each chat; a whisper goes as a whisper', async () => {
  const { agent, arrive } = await startChatting(stage);
  const chatId = await arrive();
  const other = await arrive();
  const sent = async (chat = 0) => (await held())[chat]?.fromAgent.map(({ type, content }) => `${type} ${content}`);
  // The first key notes the agent as typing before its request goes out. The other four find that
  // note and send nothing, so five keys make one signal.
  for (let key = 0; key < 5; key++) agent.dispatch(actions.sendAgentIsTypingRequested(chatId));
  await expect.poll(sent).toEqual(['SYSTEM <!C1!>']);
  // This key falls into the typing of the burst. It may put off the stop, but it must not bring a
  // second start.
  agent.dispatch(actions.sendAgentIsTypingRequested(chatId));
  // The mode has to be set before the line is dispatched, because the worker takes the whisper
  // mark from the stored message and not from the one in the action.
  agent.dispatch(actions.setWhisperMode({ chatId, value: true }));
  agent.dispatch(actions.sendMessageToChat({ chatId, message: makeChatMessage('sent', 'Psst') }));
  agent.dispatch(actions.sendAgentIsTypingRequested(other));
  // The stop comes four seconds after the last key, so the whisper overtakes it, and the usual
  // time for polling would be too short. The key in the other chat must not swallow the stop of
  // this one.
  await expect.poll(sent, { timeout: 10_000 }).toEqual(['SYSTEM <!C1!>', 'WHISPER Psst', 'SYSTEM <!C2!>']);
  await expect.poll(() => sent(1)).toEqual(['SYSTEM <!C1!>', 'SYSTEM <!C2!>']);
});

test('neither a later line nor the end of the chat overtakes a slow line', async () => {
  const { agent, arrive } = await startChatting(stage);
  const chatId = await arrive();
  // The real function is kept before the spy replaces it. Otherwise the mock would call itself.
  const { fetch } = globalThis;
  const network = vi.spyOn(globalThis, 'fetch').mockImplementation(async (address, request) => {
    // Lines with "Slow" in them are held back for 200 ms and the others go at once. If lines did
    // not take turns, "Quick answer" would reach the centre before "Slow hello".
    if (String(request?.body).includes('Slow')) await new Promise((resolve) => setTimeout(resolve, 200));
    return fetch(address, request);
  });
  onTestFinished(() => network.mockRestore());

  const lines = ['Slow hello', 'Quick answer', 'Slow goodbye'];
  for (const line of lines)
    agent.dispatch(actions.sendMessageToChat({ chatId, message: makeChatMessage('sent', line) }));
  // The end is requested while the three lines are still on their way. endChatSession has to wait
  // for the outcome of each, or the centre would close the chat before "Slow goodbye".
  agent.dispatch(actions.agentEndsChat({ chatId }));
  await agent.expect(selectChats).toEqual([]);
  expect((await held())[0]?.fromAgent.map(({ content }) => content)).toEqual(lines);
});

test('the end of a chat waits as long as the request of its last line lasts', async () => {
  const { agent, arrive } = await startChatting(stage);
  const chatId = await arrive();
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  // The pattern covers POST only, so the line is delayed but the DELETE that ends the chat is not.
  // An end that went out too early would therefore show as a chat without its line.
  answerInstead(new RegExp(`^POST .*${chatId}`), async (_request, send) => {
    await new Promise((resolve) => setTimeout(resolve, 50_000));
    return send();
  });
  agent.dispatch(actions.sendMessageToChat({ chatId, message: makeChatMessage('sent', 'Goodbye') }));
  agent.dispatch(actions.agentEndsChat({ chatId }));
  // Each poll moves the time on by 10 seconds. The line needs 50, so the fifth poll is the
  // earliest that can find the chat ended.
  const laterHeld = () => vi.advanceTimersByTimeAsync(10_000).then(held);
  await expect.poll(laterHeld).toMatchObject([{ state: 'ended', fromAgent: [{ content: 'Goodbye' }] }]);
});

test('lines that are said during a short cut appear once, in order', async () => {
  const { agent, arrive } = await startChatting(stage);
  const id = await arrive();
  await control('customer-says', { text: 'Before' });
  await agent.expect((state) => selectChatMessages(state, id)).toHaveLength(1);
  // Only the hubs are cut. The test waits until the agent has noticed, so that the next lines are
  // surely said without a connection.
  await control('outage', { kind: 'down', area: 'hubs' });
  await agent.expect(selectIsConnectionError).toBe(true);
  // The count turns the text into "During 1" and "During 2". Both have to be fetched after the
  // cut, while "Before", which the agent already has, must not appear again.
  await control('customer-says', { text: 'During', count: 2 });
  await control('outage', { kind: 'off' });
  await expect.poll(() => agent.select(selectIsConnectionError), { timeout: 10_000 }).toBe(false);
  await control('customer-says', { text: 'After' });
  await agent
    .expect((state) => selectChatMessages(state, id).map(({ content }) => content))
    .toEqual(['Before', 'During 1', 'During 2', 'After']);
});

test('two colleagues are invited, one comes, writes and leaves; after the customer has left, a line is undelivered', async () => {
  const { agent, arrive } = await startChatting(stage);
  const chatId = await arrive();
  const messages = () => agent.select((state) => selectChatMessages(state, chatId));
  // Two invitations run side by side and end differently: the one for Theo fails with a toast, the
  // one for Mei leaves a line. Neither outcome may suppress the other.
  agent.dispatch(actions.inviteAgentToChat({ chatId, invitedAgentId: 'theo', agentName: 'Theo Marchand' }));
  agent.dispatch(actions.inviteAgentToChat({ chatId, invitedAgentId: 'mei', agentName: 'Mei Nakamura' }));
  await agent.expect(selectToast).toMatchObject({ type: 'red', text: expect.stringContaining('not be added') });
  await agent.expect((state) => selectIsMultiAgentChat(state, chatId)).toBe(true);
  // The notice of the invitation and a whisper are in place before the colleague speaks. Waiting
  // for both fixes the order of the four lines below.
  await agent.expect(messages).toHaveLength(2);
  await control('customer-says', { who: 'colleague', text: 'Good day' });
  await control('customer-leaves', { who: 'colleague' });
  await agent.expect(messages).toMatchObject([
    { deliveryType: 'youInvitedAgent', content: 'Mei Nakamura' },
    { messageType: 'WHISPER', isAgent: true },
    { content: 'Good day', displayName: 'Mei Nakamura', isAgent: true },
    { deliveryType: 'agentLeft', content: 'Mei Nakamura' },
  ]);
  // A colleague's leave adds a line but must not set the time at which the customer left.
  expect(agent.select((state) => selectChatUserLeftTime(state, chatId))).toBeUndefined();

  await control('customer-leaves');
  await agent.expect((state) => selectChatUserLeftTime(state, chatId)).toBeDefined();
  agent.dispatch(actions.sendMessageToChat({ chatId, message: makeChatMessage('sent', 'Too late') }));
  // The request itself succeeds, for the backend accepts the line. That nobody received it shows
  // only afterwards, as an error on the last message, so both are checked.
  await agent.expect(() => agent.actions.some(actions.setSendingMessageSucceeded.match)).toBe(true);
  await agent.expect((state) => selectChat(state, chatId)?.chatContent.lastMessage?.isError).toBe(true);
});

// In the first row the backend carries the invitation out and only its answer is lost. In the
// second the request never gets there. The worker sees an error both times and can tell them apart
// only by the list of participants.
test.each([
  ['lost', { deliveryType: 'youInvitedAgent' }],
  ['down', { type: 'red' }],
] as const)('an invitation without an answer (%s) is told as it went', async (kind, told) => {
  const { agent, arrive } = await startChatting(stage);
  const chatId = await arrive();
  await control('outage', { kind, area: 'proxy' });
  agent.dispatch(actions.inviteAgentToChat({ chatId, invitedAgentId: 'mei', agentName: 'Mei Nakamura' }));
  await expect.poll(() => agent.logged('error')).toContain('Error in inviteAgentToChat');
  // As long as the outage lasts, the list cannot be read either. A toast now would be a guess, and
  // wrong in the first row.
  expect(agent.select(selectToast)).toBeUndefined();
  await control('outage', { kind: 'off' });
  // Returns the line about the invitation if there is one, else the toast, so that one check
  // serves both rows.
  const outcome = (state: RootState) =>
    selectChatMessages(state, chatId).find(({ deliveryType }) => deliveryType === 'youInvitedAgent') ??
    selectToast(state);
  await expect.poll(() => agent.select(outcome), { timeout: 10_000 }).toMatchObject(told);
});

test('a colleague whom somebody else has invited is known by the first line', async () => {
  const { agent, arrive } = await startChatting(stage);
  const chatId = await arrive();
  // The call goes past the store, so no action tells this agent of the invitation. The display
  // name expected below can only come from the list that meetStranger fetches.
  await ChatSessionApi.inviteAgentToChat(chatId, requireSessionId(), 'mei');
  await control('customer-says', { who: 'colleague', text: 'Good day' });
  await agent
    .expect((state) => selectChatMessages(state, chatId))
    .toMatchObject([{ content: 'Good day', displayName: 'Mei Nakamura', isAgent: true }]);
});

test('a chat whose acknowledgement was lost stays, and goes on when it is offered again', async () => {
  const { agent } = await startChatting(stage);
  // The session has to be at rest before the socket is tampered with, since just one frame is
  // swallowed below and it should be the acknowledgement.
  await expect.poll(async () => (await agent.session())?.state.status).toBe(AgentStatus.Available);
  // Applies to the next frame alone. Later ones go through the real method again.
  const network = vi.spyOn(WebSocket.prototype, 'send').mockImplementationOnce(() => {});
  onTestFinished(() => network.mockRestore());
  await control('queue-chat');
  await agent.expect((state) => selectChats(state)[0]?.chatContent.chatHistory).toEqual([]);
  await expect.poll(async () => (await agent.session())?.state.status).toBe(AgentStatus.BusyChatting);
  await control('restart-hubs');
  // Without the acknowledgement the centre takes the chat as not accepted, and after the restart
  // it waits in the queue. The agent's side still shows it and stays busy.
  await expect.poll(held).toMatchObject([{ state: 'waiting' }]);
  await expect.poll(agent.session, { timeout: 10_000 }).toMatchObject({ isRegistered: true });
  await control('customer-says', { text: 'Anybody there?' });
  expect(agent.select(selectCurrentStatusName)).toBe(AgentStatus.BusyChatting);

  // Becoming available makes the centre offer the waiting chat again. The status must then return
  // to chatting by itself.
  agent.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
  await expect.poll(held).toMatchObject([{ state: 'active' }]);
  await expect.poll(async () => (await agent.session())?.state.status).toBe(AgentStatus.BusyChatting);
  const lines = () => agent.select(selectChats).flatMap(({ chatContent }) => chatContent.messages);
  await agent.expect(lines).toMatchObject([{ content: 'Anybody there?' }]);
  // The chat was offered twice but added once. A second addition could have replaced the
  // conversation that the agent already had.
  expect(agent.actions.filter(actions.addChat.match)).toHaveLength(1);
});

test('a line that came before the history stands in the conversation alone', async () => {
  const { agent } = await startChatting(stage);
  await expect.poll(async () => (await agent.session())?.state.status).toBe(AgentStatus.Available);
  // The proxy is slowed while the hubs are not, so the customer's line overtakes the history.
  await control('outage', { kind: 'slow', area: 'proxy' });
  const { id: chatId = '' } = await control('queue-chat', { kind: 'from-colleague' });
  await expect.poll(async () => (await held())[0]?.state).toBe('active');
  await control('customer-says', { text: 'The one from last month.' });
  // The empty object accepts whatever the first message is. What matters is that the received line
  // stands second, in the conversation.
  await agent.expect((state) => selectChatMessages(state, chatId)).toMatchObject([{}, { deliveryType: 'received' }]);
  await control('outage', { kind: 'off' });
  // A chat of this kind has three earlier lines. A fourth would be the line just said, shown a
  // second time as history.
  await agent.expect((state) => selectChatHistories(state, chatId)?.chatHistory).toHaveLength(3);
});

test('a customer who leaves before the participants are known has left', async () => {
  const { agent } = await startChatting(stage);
  await expect.poll(async () => (await agent.session())?.state.status).toBe(AgentStatus.Available);
  // With the proxy failing, the participants cannot be fetched. handleLeave then finds no list and
  // falls back on the rule that a new chat begins with the customer alone.
  await control('outage', { kind: '500', area: 'proxy' });
  const { id: chatId = '' } = await control('queue-chat');
  await agent.expect(selectChats).toHaveLength(1);
  await control('customer-leaves');
  await agent.expect((state) => selectChatUserLeftTime(state, chatId)).toBeDefined();
});

test('each chat is classified by its own settings, and the last one to close brings the chosen status', async () => {
  const { agent, arrive } = await startChatting(stage);
  const first = await arrive();
  // The setting changes between the two arrivals. The first chat must keep the one it came with.
  await control('classification', { mode: 'DISABLED' });
  const second = await arrive();
  const isClassified = (id: string) => agent.select((state) => selectIsChatClassificationEnabled(state, id));
  expect([first, second].map(isClassified)).toEqual([true, false]);

  agent.dispatch(actions.setConcurrentChats(ConcurrentChats.Stopped));
  await agent.expect(selectNewChatsAllowed).toBe(false);
  // This third chat is never taken: new chats are stopped when it is queued, and the agent goes on
  // a break afterwards. It accounts for the last "waiting" below.
  await control('queue-chat');

  const status = AgentStatusPresets.BUSY_ON_BREAK;
  agent.dispatch(actions.updateDisposition({ chatId: first, data: { mainSubject: 'Complaint', claimNumber: '7' } }));
  // The status is chosen with the first chat, but a second one is still open. It must not take
  // effect yet, so the agent is still chatting after this.
  agent.dispatch(actions.saveDispositionRequested({ chatId: first, status }));
  await agent.expect(selectChats).toHaveLength(1);
  expect(agent.select(selectCurrentStatusName)).toBe(AgentStatus.BusyChatting);
  // The claim number entered above does not arrive with this subject, while the subject itself
  // goes into the reason for the supervisor.
  expect((await stage.center()).classifications).toMatchObject([
    { id: first, disposition: { claimNumber: '', notes: '', flagToSupervisorReason: '** Complaint' } },
  ]);

  agent.dispatch(actions.agentEndsChat({ chatId: second, status }));
  await agent.expect(selectCurrentStatusName).toBe(AgentStatus.BusyOnBreak);
  // Leaving the last chat lifts the stop without a click by the agent, because leaveAfterLastChat
  // resets the concurrent chats before it changes the status.
  await agent.expect(selectNewChatsAllowed).toBe(true);
  expect(agent.host.navigate).toHaveBeenLastCalledWith('monitoring');
  expect((await held()).map(({ state }) => state)).toEqual(['ended', 'ended', 'waiting']);
});

test('chats that were stopped come again after the last one, though the first request for that fails', async () => {
  const { agent, arrive } = await startChatting(stage);
  const chatId = await arrive();
  agent.dispatch(actions.setConcurrentChats(ConcurrentChats.Stopped));
  await agent.expect(selectNewChatsAllowed).toBe(false);
  // The outage hits the end of the chat and the request for new chats alike. The toast expected
  // below is the one about new chats, which is shown later.
  await control('outage', { kind: '500', area: 'proxy' });
  agent.dispatch(actions.agentEndsChat({ chatId }));
  await agent.expect(() => agent.logged('error')).toContain('Error in setConcurrentChats');
  await agent.expect(selectToast).toMatchObject({ type: 'red', key: 'allowNewChatFailed' });
  await control('outage', { kind: 'off' });
  // Another chat can arrive only if the request to allow new ones was repeated and got through. An
  // empty text is what a withdrawn toast leaves.
  await arrive();
  expect(agent.select(selectToast)?.text).toBe('');
});

test('a chat that comes during an outage is announced, and can be classified after it, whatever is open', async () => {
  const { agent } = await startChatting(stage);
  await expect.poll(async () => (await agent.session())?.state.status).toBe(AgentStatus.Available);
  await control('outage', { kind: '500', area: 'proxy' });
  const { id: chatId = '' } = await control('queue-chat');
  await agent.expect(() => agent.logged('error')).toContain('Error in getClassification');
  // No details could be fetched, so the notice names nobody and says only that a chat has come.
  await expect.poll(() => agent.host.addNewMessageToChat.mock.calls).toMatchObject([[{ text: 'Incoming chat' }]]);
  await control('outage', { kind: 'off' });
  // No tab is opened in this test. The settings must come by a repeated request and not because
  // the agent looks at the classification.
  const settings = () => agent.select((state) => selectChat(state, chatId)?.classification.settings);
  await expect.poll(settings, { timeout: 5000 }).toBeDefined();
});

test('a chat whose classification turns out to be off leads back to the conversation', async () => {
  await control('classification', { mode: 'DISABLED' });
  const { agent } = await startChatting(stage);
  // As long as the settings cannot be read, nobody knows that classification is off, and its tab
  // can be opened. The first request has to fail for the test to get there.
  const stop = answerInstead(/\/merged\//, () => Response.json({ data: {} }, { status: 500 }));
  const { id: chatId = '' } = await control('queue-chat');
  await agent.expect((state) => selectChat(state, chatId)).toBeDefined();
  agent.dispatch(actions.setActiveTab({ chatId, tab: ChatTab.CLASSIFICATION }));
  // From here on the real answer comes through. It says that classification is off, and the open
  // tab must give way to the conversation.
  stop();
  await agent.expect((state) => selectChatActiveTab(state, chatId)).toBe(ChatTab.CONTENT);
});

test('what the agent has written into a classification outlasts a second answer with its settings', async () => {
  const { agent } = await startChatting(stage);
  // Each request for the settings leaves its resolver here and hangs until the test calls it. That
  // makes the order of the answers certain.
  const answers: (() => void)[] = [];
  answerInstead(/\/merged\//, async (_request, send) => {
    await new Promise<void>((resolve) => answers.push(resolve));
    return send();
  });
  const { id: chatId = '' } = await control('queue-chat');
  await agent.expect(() => answers).toHaveLength(1);
  // Opening the tab asks for the settings again while the first request is still pending, so two
  // answers will come.
  agent.dispatch(actions.setActiveTab({ chatId, tab: ChatTab.CLASSIFICATION }));
  await agent.expect(() => answers).toHaveLength(2);
  const classification = () => agent.select((state) => selectChat(state, chatId)?.classification);
  answers[0]?.();
  await agent.expect(() => classification()?.settings).toBeDefined();
  agent.dispatch(actions.updateDisposition({ chatId, data: { notes: 'Mine' } }));
  answers[1]?.();
  const { queueLevelClassificationSucceeded } = classificationActions;
  // The notes are compared only after the second success has passed through the store. Earlier
  // they would still be intact even if that answer overwrote them.
  await agent.expect(() => agent.actions.filter(queueLevelClassificationSucceeded.match)).toHaveLength(2);
  expect(classification()?.dispositionData.notes).toBe('Mine');
});

// Each row gives the missing part, a kind of chat that has it, the pattern of the request that
// fetches it, and how to read it from the store.
test.each<[string, ControlValues<'queue-chat'>['kind'], RegExp, (chat: ChatEntry) => unknown]>([
  ['the question', 'web', /\/chat\/session\/[^/]+\/[^/]+$/, ({ chatContent }) => chatContent.inquiryMessage],
  ['the history', 'from-colleague', /\/history\?/, ({ chatContent }) => chatContent.chatHistory],
  ['earlier SMS', 'sms', /\/smsHistory\//, ({ chatContent }) => chatContent.smsHistory],
  ['the chatbot’s part', 'after-chatbot', /\/context$/, ({ externalChatContext }) => externalChatContext],
])('%s of a chat comes although the first request for it fails', async (_part, kind, request, read) => {
  const { agent } = await startChatting(stage);
  const stop = answerInstead(request, () => {
    // The replacement removes itself at its first use, so exactly one request fails and the next
    // one reaches the centre.
    stop();
    // The body is not JSON, so the client has to cope with an answer that it cannot parse as well
    // as with the status.
    return new Response('<html>', { status: 502 });
  });
  await control('queue-chat', { kind });
  await agent.expect(() => agent.logged('error').join()).toContain('Error in');
  const part = () => agent.select(selectChats).map(read);
  // expect.anything() accepts neither null nor undefined. The list around it also says that there
  // is just one chat.
  await expect.poll(part, { timeout: 5000 }).toEqual([expect.anything()]);
});

// The three backends say no in different ways: with a server error, with a successful answer that
// holds null, and with a 404.
test.each<[string, ControlValues<'queue-chat'>['kind'], RegExp, () => Response]>([
  ['chatbot', 'web', /\/context$/, () => Response.json({ data: {} }, { status: 500 })],
  ['history', 'from-colleague', /\/history\?/, () => Response.json({ data: null })],
  ['classification', 'web', /\/merged\//, () => Response.json({ data: {} }, { status: 404 })],
])('a backend that has no %s is not asked for it for ever', async (_part, kind, request, answer) => {
  const { agent } = await startChatting(stage);
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const answered = vi.fn(answer);
  answerInstead(request, answered);
  await control('queue-chat', { kind });
  await agent.expect(() => answered.mock.calls).toHaveLength(1);
  await vi.advanceTimersByTimeAsync(120_000);
  // Within the first two minutes some further tries are allowed, and their number is noted. In the
  // next two minutes it must not grow.
  const { length } = answered.mock.calls;
  await vi.advanceTimersByTimeAsync(120_000);
  expect(answered).toHaveBeenCalledTimes(length);
  expect(agent.select(selectChats)).toHaveLength(1);
});

test('what is said before the details come is shown once and stays the latest, and the chat is announced once', async () => {
  const { agent } = await startChatting(stage);
  await expect.poll(async () => (await agent.session())?.state.status).toBe(AgentStatus.Available);
  // Without the proxy the details cannot come, while the hubs still deliver the chat and the
  // customer's lines.
  await control('outage', { kind: 'down', area: 'proxy' });
  await control('queue-chat', { inquiry: 'Where is my order?' });
  const content = () => agent.select(selectChats)[0]?.chatContent;
  await agent.expect(() => agent.logged('error')).toContain('Error in fetchChatContactDetails');
  await control('customer-says', { text: 'Hello?' });
  await agent.expect(() => content()?.messages).toHaveLength(1);
  // With the hubs cut too, "Anybody there?" reaches the centre but not the agent. It has to be
  // found later in what the backend keeps.
  await control('outage', { kind: 'down', area: 'hubs' });
  await agent.expect(selectIsConnectionError).toBe(true);
  await control('customer-says', { text: 'Anybody there?' });
  // Only the outage of the proxy ends, so the details and the inquiry arrive first. The inquiry is
  // older than "Hello?" and must not take its place as the latest message.
  await control('outage', { kind: 'off', area: 'proxy' });
  await expect
    .poll(content, { timeout: 10_000 })
    .toMatchObject({ inquiryMessage: { content: 'Where is my order?' }, lastMessage: { content: 'Hello?' } });
  await control('outage', { kind: 'off', area: 'hubs' });

  const latest = { content: 'Anybody there?' };
  // After the reconnection the missed line joins the messages and becomes the latest. The history
  // stays empty, so neither line is shown there again.
  await expect
    .poll(content, { timeout: 10_000 })
    .toMatchObject({ chatHistory: [], messages: [{ content: 'Hello?' }, latest], lastMessage: latest });
  const notices = agent.host.addNewMessageToChat.mock.calls.map(([{ text }]) => text);
  // The first notice went out without a name when the details failed. Their late arrival must not
  // announce the chat again, so the only others are the two lines.
  expect(notices).toEqual(['Incoming chat', 'Hello?', 'Anybody there?']);
});

test.each([500, 429])(
  'a chat whose last line, classification and end get a %i closes, the agent is told, and all follow',
  async (status) => {
    const { agent, arrive } = await startChatting(stage);
    const chatId = await arrive();
    // With a second chat open the agent stays chatting, and the toast is not replaced by one about
    // allowing new chats.
    await arrive();
    // Each request to the proxy gets the status of the row, so the line, the classification and
    // the end fail together until stop is called.
    const stop = answerInstead(/\/proxy\//, () => Response.json({ data: {} }, { status }));
    agent.dispatch(actions.sendMessageToChat({ chatId, message: makeChatMessage('sent', 'Goodbye') }));
    agent.dispatch(actions.updateDisposition({ chatId, data: { notes: 'Mine' } }));
    agent.dispatch(actions.saveDispositionRequested({ chatId }));
    await agent.expect(selectChats).toHaveLength(1);
    expect(agent.select(selectToast)).toMatchObject({ type: 'red', text: expect.stringContaining('end') });
    await agent.expect(selectError).toMatchObject({ show: true, message: CLASSIFICATION_NOT_SAVED });
    stop();
    // The line must be in the ended chat, which means that it was repeated before the end.
    const ended = { id: chatId, state: 'ended', fromAgent: [{ content: 'Goodbye' }] };
    await expect.poll(held, { timeout: 5000 }).toMatchObject([ended, { state: 'active' }]);
    // The notice was shown without a time limit, so an empty text means that the repeated end has
    // withdrawn it.
    await agent.expect((state) => selectToast(state)?.text).toBe('');
    const classifications = async () => (await stage.center()).classifications;
    await expect
      .poll(classifications, { timeout: 5000 })
      .toMatchObject([{ id: chatId, disposition: { notes: 'Mine' } }]);
  },
);

// The rows place the failure differently: during the closing, when the end is already waiting for
// the line, or before it, while another tab covers the conversation.
test.each([
  ['while the chat closes', actions.saveDispositionRequested],
  ['while the agent classifies', actions.setActiveTab],
])('a last line that fails %s goes again, before the end', async (_when, { match }) => {
  const { agent, arrive } = await startChatting(stage);
  const chatId = await arrive();
  const { fetch } = globalThis;
  const network = vi.spyOn(globalThis, 'fetch').mockImplementation(async (address, request) => {
    if (!String(request?.body).includes('Goodbye')) return fetch(address, request);
    // The spy is removed first, so that only this one request fails and the repeated line goes
    // over the real network.
    network.mockRestore();
    // The request is held until the action of the row has been dispatched. Only then does it fail,
    // which puts the failure at the wanted moment.
    await agent.expect(() => agent.actions.some(match)).toBe(true);
    // A TypeError is what fetch throws when no answer came. It is no ErrorResponse, so the worker
    // looks into the history before it counts the line as failed.
    throw new TypeError('Failed to fetch');
  });
  onTestFinished(() => network.mockRestore());

  agent.dispatch(actions.sendMessageToChat({ chatId, message: makeChatMessage('sent', 'Goodbye') }));
  if (match === actions.setActiveTab.match) {
    agent.dispatch(actions.setActiveTab({ chatId, tab: ChatTab.CLASSIFICATION }));
    // In this row the line has to be marked as failed before the chat is saved. The closing then
    // finds it among the stored messages instead of waiting for it.
    await agent.expect((state) => selectChatMessages(state, chatId)).toMatchObject([{ isError: true }]);
  }
  agent.dispatch(actions.saveDispositionRequested({ chatId }));
  await expect.poll(held).toMatchObject([{ state: 'ended', fromAgent: [{ content: 'Goodbye' }] }]);
});

test.each(['the agent sends again', 'goes with the end of its chat'])(
  'a line whose answer was lost, and that %s, reaches the customer once',
  async (how) => {
    const { agent, arrive } = await startChatting(stage);
    const chatId = await arrive();
    const lines = () => agent.select((state) => selectChatMessages(state, chatId));
    const send = (line: ChatMessageItem) => agent.dispatch(actions.sendMessageToChat({ chatId, message: line }));
    // This "Yes" gets through. The equal line below can therefore not be recognised by its content
    // alone: the history holds two and the taken lines one, and that difference shows that it
    // arrived.
    send(makeChatMessage('sent', 'Yes'));
    await agent.expect(lines).toMatchObject([{ isLoading: false }]);

    // The centre receives the requests, but their answers are lost. Both lines are delivered and
    // still look failed to the agent.
    await control('outage', { kind: 'lost', area: 'proxy' });
    for (const text of ['Yes', 'Goodbye']) send(makeChatMessage('sent', text));
    const isClosing = how === 'goes with the end of its chat';
    if (isClosing) agent.dispatch(actions.agentEndsChat({ chatId }));
    await agent.expect(() => agent.actions.filter(actions.setSendingMessageFailed.match)).toHaveLength(2);
    await control('outage', { kind: 'off' });
    // Sending again means taking the failed line out and dispatching it under the same id, without
    // the error but with its other marks. The line that succeeded is skipped, and when the chat is
    // closing nothing is sent by hand.
    for (const { isError, ...line } of isClosing ? [] : lines()) {
      if (!isError) continue;
      agent.dispatch(actions.removeMessageFromChat({ chatId, messageId: line.id }));
      send(line);
    }
    await expect.poll(async () => (await held())[0]?.state).toBe(isClosing ? 'ended' : 'active');
    await agent.expect(() => lines().filter(({ isLoading }) => isLoading)).toEqual([]);
    // Two of "Yes" are right, as the agent said it twice. A third, or a second "Goodbye", would be
    // a repeated delivery.
    expect((await held())[0]?.fromAgent.map(({ content }) => content)).toEqual(['Yes', 'Yes', 'Goodbye']);
  },
);

test('the notice of an end that could not be saved goes once the chat is known to have ended', async () => {
  const { agent, arrive } = await startChatting(stage);
  const chatId = await arrive();
  // After the last one there are other notices.
  await arrive();
  // The centre ends the chat, but the agent never hears of it. The repeated end is told that the
  // record does not exist, which endAgain takes as a success.
  await control('outage', { kind: 'lost', area: 'proxy' });
  agent.dispatch(actions.agentEndsChat({ chatId }));
  await agent.expect(selectToast).toMatchObject({ key: 'chatEndNotSaved' });
  await control('outage', { kind: 'off' });
  await agent.expect((state) => selectToast(state)?.text).toBe('');
});

// A refusal is final, so the line is dropped. A line that times out is set aside for this try, so
// that the end can go out past it.
test.each([
  ['is refused', () => Response.json({ data: { code: BackendErrorCode.RECORD_NOT_FOUND } }, { status: 404 })],
  ['is never answered', () => Promise.reject(new DOMException('It took too long', 'TimeoutError'))],
])('a last line that %s does not keep the chat open', async (_how, answer) => {
  const { agent, arrive } = await startChatting(stage);
  const chatId = await arrive();
  await arrive();
  // Only the lines are hit, as they are sent by POST. The request that ends the chat reaches the
  // centre.
  answerInstead(new RegExp(`^POST .*${chatId}`), answer);
  agent.dispatch(actions.sendMessageToChat({ chatId, message: makeChatMessage('sent', 'Goodbye') }));
  agent.dispatch(actions.agentEndsChat({ chatId }));
  await agent.expect(selectToast).toMatchObject({ key: 'chatEndNotSaved' });
  await agent.expect((state) => selectToast(state)?.text).toBe('');
  expect(await held()).toMatchObject([{ id: chatId, state: 'ended' }, { state: 'active' }]);
});

/**
 * 429 is the HTTP status for too many requests.
 */
const turnedAway = (times: number) => Array<number>(times).fill(429);

// In the second row, the first two refusals meet the original sending and six more the repeated
// line. The 500 sets the count back to zero, so the next seven stay below the limit of eight, and
// the 0 lets "So long" through. That resets the count again, and after seven more refusals
// "Goodbye" goes out. In the first row the eighth refusal in a row lets the end go ahead without
// the lines.
test.each([
  ['do not keep the chat open', 'POST', turnedAway(1000), []],
  [
    'go out as soon as there is one, whatever comes between',
    'POST',
    [...turnedAway(8), 500, ...turnedAway(7), 0, ...turnedAway(7)],
    ['So long', 'Goodbye'],
  ],
  // The last one turned away is an end.
  ['go out before an end that has to wait too', 'POST|DELETE', turnedAway(31), ['So long', 'Goodbye']],
])('last lines for which the agent has no quota left %s', async (_outcome, methods, answers, received) => {
  const { agent, arrive } = await startChatting(stage);
  const chatId = await arrive();
  await arrive();
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  // The third row adds up as follows: two refusals for the original sending, eight for the
  // repeated line, then one for the end. From there each try costs two, one for the line and one
  // for the end, so the remaining 20 make ten tries. The last refusal falls on an end, and the
  // next try sends both lines first.
  answerInstead(new RegExp(`^(${methods}) .*${chatId}`), (_request, send) => {
    const status = answers.shift();
    // Both a 0 and an exhausted list let the request through to the centre.
    return status ? Response.json({ data: {} }, { status }) : send();
  });
  for (const text of ['So long', 'Goodbye'])
    agent.dispatch(actions.sendMessageToChat({ chatId, message: makeChatMessage('sent', text) }));
  agent.dispatch(actions.agentEndsChat({ chatId }));
  await agent.expect(selectToast).toMatchObject({ key: 'chatEndNotSaved' });
  const laterHeld = () => vi.advanceTimersByTimeAsync(15_000).then(held);
  const fromAgent = received.map((content) => ({ content }));
  // An empty list in fromAgent matches only an empty one, so the first row also proves that no
  // line was delivered.
  await expect.poll(laterHeld, { timeout: 8000 }).toMatchObject([{ id: chatId, state: 'ended', fromAgent }, {}]);
  await agent.expect((state) => selectToast(state)?.text).toBe('');
});

test('the notice of an end that could not be saved goes when the chat comes back', async () => {
  const { agent, arrive } = await startChatting(stage);
  const chatId = await arrive();
  await arrive();
  // This outage is not lifted in the test, so the end cannot get through. The notice can only go
  // because the chat has come back.
  await control('outage', { kind: '500', area: 'proxy' });
  agent.dispatch(actions.agentEndsChat({ chatId }));
  await agent.expect(selectToast).toMatchObject({ key: 'chatEndNotSaved' });
  // The hub offers the same chat again. Its presence in the store tells endAgain that the end is
  // no longer wanted.
  const offer = JSON.stringify([{ Id: chatId, StartDateUTC: '2026-01-05T09:00:00' }, true]);
  await control('hub-event', { hub: 'ChatHub', event: 'OpenChatSession', arguments: offer });
  await agent.expect((state) => selectToast(state)?.text).toBe('');
  expect(agent.select(selectChats)).toHaveLength(2);
});

test('a chat that the backend does not know ends without a word, and its late line changes nothing', async () => {
  const { agent } = await startChatting(stage);
  const send = (event: string, ...values: unknown[]) =>
    control('hub-event', { hub: 'ChatHub', event, arguments: JSON.stringify(values) });
  // The chat is made up at the hub and offered twice under one id. The second offer must not add a
  // second entry.
  for (const Id of ['lost', 'lost']) await send('OpenChatSession', { Id, StartDateUTC: '2026-01-05T09:00:00' }, true);
  await agent.expect(() => agent.logged('info').filter((line) => line.endsWith('created: lost'))).toHaveLength(2);
  await agent.expect(selectCurrentStatusName).toBe(AgentStatus.BusyChatting);
  expect(agent.select(selectChats)).toHaveLength(1);

  // The backend has no record of this chat. That counts as an ending, so the status changes and no
  // toast appears.
  agent.dispatch(actions.agentEndsChat({ chatId: 'lost', status: AgentStatusPresets.AVAILABLE }));
  await agent.expect(selectCurrentStatusName).toBe(AgentStatus.Available);
  await send('SendChatMessage', 'lost', { Content: 'Bye', MessageType: 'Normal' });
  // The late line has to pass through the store before the status and the toast are compared, or
  // the checks would prove nothing.
  await agent.expect(() => agent.actions.some(actions.messageReceivedToChat.match)).toBe(true);
  expect(agent.select(selectCurrentStatusName)).toBe(AgentStatus.Available);
  expect(agent.select(selectToast)?.text).toBeFalsy();
});

test('a chat that crosses a dial-out is shown after it, and its notice leads back to it', async () => {
  const agent = await startAgent(stage);
  // The agent is dialling out when the offer arrives. The chat is stored, but it must not take
  // over the screen yet.
  agent.dispatch(agentStatusActions.setAgentStatus(busyDiallingOutPayload()));
  const offer = [{ Id: 'crossing', StartDateUTC: '2026-01-05T09:00:00' }, true];
  await control('hub-event', { hub: 'ChatHub', event: 'OpenChatSession', arguments: JSON.stringify(offer) });
  await agent.expect(selectChats).toHaveLength(1);
  // Stands for a click on the notice. During the dial-out it leads nowhere, so the last navigation
  // is still the one from before.
  agent.host.selectChat$.next('crossing');
  expect(agent.host.navigate).toHaveBeenLastCalledWith('monitoring');

  agent.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
  await agent.expect(selectCurrentStatusName).toBe(AgentStatus.BusyChatting);
  // The agent is moved away first. Otherwise the last navigation might already be the one to the
  // chat, and the click would prove nothing.
  await agent.host.navigate(AgentRoute.Statistics);
  agent.host.selectChat$.next('crossing');
  expect(agent.host.navigate).toHaveBeenLastCalledWith('chatview');
});

test('the end of the session ends every chat', async () => {
  const { arrive } = await startChatting(stage);
  await arrive();
  await arrive();
  await clearSession();
  // The endings are counted by the requests that reached the centre: one DELETE for each of the
  // two chats.
  const endings = async () => (await stage.center()).requests.filter((line) => /^DELETE .*\/chat\//.test(line));
  await expect.poll(endings).toHaveLength(2);
});
