/*
 * Feeds the chat session API incomplete answers and failures through a scripted proxy, and checks
 * that gaps become defaults without losing the data around them. It also counts the requests made
 * when the participants can't be read.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { startScriptedProxy } from '../testing/scripted-proxy';
import { ChatSessionApi } from './chat-session-api';

test('a customer’s name and own fields are made of what was given', async () => {
  // Only the second field survives: the first has a name but no value, the third a null name. An
  // empty value is still text, so it counts.
  const data = { lastName: 'Aalto', cf1Name: 'Plan', cf2Name: 'Code', cf2Value: '', cf3Name: null, cf3Value: 'x' };
  await startScriptedProxy(() => ({ data }));
  expect(await ChatSessionApi.getChatCollectedUserInfo('chat', 'session')).toMatchObject({
    displayName: 'Aalto',
    extraFields: [{ name: 'Code', value: '' }],
  });
});

test('what the service leaves out hides nothing else that was said or prepared', async () => {
  // The rows cover a title without text, text without a title and both together, in an order that
  // sorting has to change.
  const titles = [
    { messageTitle: 'Z' },
    { messageTitle: null, messageText: 'Hi' },
    { messageTitle: 'A', messageText: 'a' },
  ];
  await startScriptedProxy(() => ({
    data: {
      botMessageList: [
        { senderType: 'Visitor', textMessage: null },
        { senderType: 'Bot', textMessage: 'Thanks' },
      ],
      archivedChatMessages: [
        { content: 'Hello', sender: null },
        { sender: { participantType: 'AGENT', username: null } },
      ],
      groups: [{ groupId: 2, groupName: 'B' }, { groupId: 1 }],
      messages: [1, 2].flatMap((groupId) => titles.map((message) => ({ groupId, ...message }))),
    },
  }));
  expect(await ChatSessionApi.getExternalChatSessionContext('session', 'chat')).toMatchObject({
    botMessageList: [{ message: '' }, { message: 'Thanks' }],
  });
  expect(await ChatSessionApi.getChatHistory('session', 'chat', '', '')).toMatchObject([
    { content: 'Hello', deliveryType: 'received' },
    { content: '', deliveryType: 'sent', sender: undefined },
  ]);
  const groups = await ChatSessionApi.getPreDefinedMessages('chat', 'session');
  // Group 1 has no name and is answered last, yet it sorts first because its name becomes an empty
  // text.
  expect(groups.map(({ groupName }) => groupName)).toEqual(['', 'B']);
  expect(groups[0]?.messages.map(({ messageTitle, messageText }) => [messageTitle, messageText])).toEqual([
    ['A', 'a'],
    ['Hi', 'Hi'],
    ['Z', ''],
  ]);
});

// With three failures the fourth request succeeds; with four the last error comes through, and its
// status 503 is the outcome.
test.each([
  [3, [{ username: 'maya', active: true }]],
  [4, 503],
])('the participants are asked for four times at most: %i failures', async (failures, outcome) => {
  // The real timer is kept before the spy takes its place; calling setTimeout inside the mock
  // would call the mock again.
  const later = setTimeout;
  // Only the 5000 ms retry wait is cut to 0; other timers keep their delay.
  const waits = vi
    .spyOn(globalThis, 'setTimeout')
    .mockImplementation((run, ms, ...values) => later(run, ms === 5000 ? 0 : ms, ...values));
  onTestFinished(() => waits.mockRestore());
  // The callback may read requests because it runs only once a request arrives, after the
  // assignment. The count includes the current request: with 3 failures, the fourth sees 4 > 3 and
  // gets the participants.
  const { requests } = await startScriptedProxy(() =>
    requests.length > failures ? { data: { participants: [{ username: 'maya' }] } } : { status: 503, data: {} },
  );
  expect(await ChatSessionApi.getChatParticipants('chat', 'session').catch(({ status }) => status)).toEqual(outcome);
  expect(requests).toHaveLength(4);
});
