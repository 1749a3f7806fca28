/*
 * Checks the chat reducers through their results: each test lists actions, runs them with
 * stateAfter and looks at the state that comes out. The helpers build the actions that recur, and
 * contentOfA opens chat A before the others, so A is the selected chat with its content tab active
 * unless a test changes that. The order of the actions matters in these tests, since several are
 * about what arrives first.
 */
import type { Action } from '@reduxjs/toolkit';
import { expect, test } from 'vitest';
import { ChatTab, ChatType, makeChatMessage } from '../model';
import { stateAfter } from '../testing/state-after';
import { chatsActions as chats, selectChat } from '.';

/**
 * The chat began 90 seconds ago. Cutting off the Z leaves a time without a zone, which the
 * duration test needs to show that it is read as UTC.
 */
const open = (id: string) =>
  chats.addChat({
    id,
    isNewChat: true,
    chatStartTimestamp: new Date(Date.now() - 90_000).toISOString().replace('Z', ''),
    whisperMode: false,
    messages: [],
    unreadMessages: 0,
    composer: { userIsTyping: false },
    activeTab: ChatTab.CONTENT,
    invitation: { isLoading: false },
    agentIsTyping: { value: false },
  });
const receive = (chatId: string, text: string) =>
  chats.messageReceivedToChat({ chatId, message: makeChatMessage('received', text, 'TEXT', '+1555') });
const send = (text: string) => chats.sendMessageToChat({ chatId: 'A', message: makeChatMessage('sent', text) });
const contentOfA = (...actions: Action[]) => selectChat(stateAfter(open('A'), ...actions), 'A')?.chatContent;

test('the first chat is selected, and again when the selected one ends, but not when another does', () => {
  const opened = [open('A'), open('B'), open('C')];
  expect(stateAfter(...opened).chats.selectedChatId).toBe('A');
  // Selecting an id that no chat has leaves C selected.
  expect(stateAfter(...opened, chats.selectChat('C'), chats.selectChat('gone')).chats.selectedChatId).toBe('C');
  // Ending B leaves C selected; ending C falls back to A, the first chat that remains.
  const selectedAfterEndOf = (chatId: string) =>
    stateAfter(...opened, chats.selectChat('C'), chats.setEndChatSucceeded({ chatId })).chats.selectedChatId;
  expect([selectedAfterEndOf('B'), selectedAfterEndOf('C')]).toEqual(['C', 'A']);
});

// The count stays at 0 only when A is selected and shows its content tab. The last message is
// updated in all three cases.
test.each([
  ['in view', [], 0],
  ['on its classification tab', [chats.setActiveTab({ chatId: 'A', tab: ChatTab.CLASSIFICATION })], 1],
  ['behind another', [open('B'), chats.selectChat('B')], 1],
])('a message to a chat %s', (_case, actions, unreadMessages) => {
  expect(contentOfA(...actions, receive('A', 'Hello'))).toMatchObject({
    unreadMessages,
    lastMessage: { content: 'Hello' },
  });
});

// Loading the details brings in an inquiry. A chat behind another ends at 1 though no message was
// received, and one with three waiting lines stays at 3 instead of going to 4.
test.each([
  ['in view', [], 0],
  ['behind another', [chats.selectChat('B')], 1],
  ['with three new lines', [chats.selectChat('B'), ...['1', '2', '3'].map((text) => receive('A', text))], 3],
])('the details of a chat %s change no count', (_case, actions, unreadMessages) => {
  const loaded = chats.setContactDetailsSucceeded({ id: 'A', details: { inquiry: 'Hello?' } });
  expect(contentOfA(open('B'), ...actions, loaded)).toMatchObject({ unreadMessages });
});

// The error names only the text, not a message id, so two equal messages can be told apart only by
// their order.
test('a delivery error marks only the later of two equal messages', () => {
  const content = contentOfA(send('Hi'), send('Hi'), chats.setDeliveryError({ chatId: 'A', messageContent: 'Hi' }));
  expect(content?.messages.map(({ isError }) => !!isError)).toEqual([false, true]);
});

test('the first SMS is shown once, as the inquiry', () => {
  // The inquiry has spaces around it and the received message has none, yet they must count as the
  // same text. The message then leaves the list and remains as the inquiry.
  const details = { chatType: ChatType.SMS, phoneNumber: '+1555', inquiry: ' Where is it? ' };
  const content = contentOfA(receive('A', 'Where is it?'), chats.setContactDetailsSucceeded({ id: 'A', details }));
  expect(content).toMatchObject({
    messages: [],
    inquiryMessage: { content: 'Where is it?' },
    lastMessage: { deliveryType: 'inquiry' },
  });
});

test('a typing colleague is not taken for the customer', () => {
  const participants = [
    { participantType: 'Visitor', username: 'v', active: true },
    { participantType: 'Agent', username: 'a', active: true },
  ];
  // Without a user name the typing is put down to the customer, hence the last true.
  const typing = (userName?: string) =>
    contentOfA(
      chats.addParticipantsInfoToChat({ chatId: 'A', participants }),
      chats.setChatTypingStatus({ chatId: 'A', userName, isTyping: true }),
    )?.composer.userIsTyping;
  expect([typing('a'), typing('v'), typing()]).toEqual([false, true, true]);
});

test('a colleague who wrote before the participants were known is not taken for the customer', () => {
  const lineOf = (sender: string) =>
    chats.messageReceivedToChat({ chatId: 'A', message: makeChatMessage('received', 'Hello', 'NORMAL', sender) });
  const participants = [
    { participantType: 'Visitor', username: 'v', active: true },
    { participantType: 'Agent', username: 'a', displayName: 'Mei', active: true },
  ];
  // Both lines arrive while no participants are stored, so storing them has to go back over the
  // messages already there and set isAgent and the display name.
  const content = contentOfA(lineOf('v'), lineOf('a'), chats.addParticipantsInfoToChat({ chatId: 'A', participants }));
  expect(content?.messages).toMatchObject([{ isAgent: false }, { isAgent: true, displayName: 'Mei' }]);
});

test('the duration counts from a start in UTC, and goes with its chat', () => {
  const ticked = [open('A'), chats.updateChatDuration('A'), chats.updateChatDuration('A')];
  // A precision of -1 allows a difference of less than 5 seconds, so a slow run still passes. Two
  // ticks must leave one timer, not two.
  expect(stateAfter(...ticked).chats.timers).toEqual([{ chatId: 'A', duration: expect.closeTo(90, -1) }]);
  expect(
    stateAfter(...ticked, chats.setEndChatFailed({ chatId: 'A' }), chats.updateChatDuration('A')).chats.timers,
  ).toEqual([]);
});
