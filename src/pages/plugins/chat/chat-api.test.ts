/*
 * Checks how ChatApi follows links, when it announces a message and how it merges events into its
 * list of conversations. Each test starts the API on a PluginStage of its own, then acts through
 * the protocol handler or through events of the service. Results are read from the mocked core
 * API, the records on the bus and the list itself.
 */
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { amara, PluginStage } from '../testing/plugin-stage';
import { ChatApi } from './chat-api';

// An undefined place means that the link is refused. "chat/.." fails because an id can't begin
// with a dot, "chatter" because only a slash, a query or a fragment may follow "chat".
test.each([
  ['chat', ['chat']],
  ['chat/', ['chat']],
  ['chat/amara', ['chat', 'amara']],
  ['chat/amara/?from=mail', ['chat', 'amara']],
  ['chat/..', undefined],
  ['chat/../settings', undefined],
  ['chatter', undefined],
  ['ststoken?code=1', undefined],
])('the link %s leads to %j', async (payload, place) => {
  const stage = new PluginStage();
  stage.start(ChatApi);
  const [registration] = stage.coreApi.protocolService.registerProtocols.mock.lastCall?.[0] ?? [];
  expect(await firstValueFrom(registration.handlePayload(payload))).toBe(place !== undefined);
  // For a refused link lastCall is undefined as well, which proves that nothing was opened.
  expect(stage.coreApi.locationService.navigateToPluginUrl.mock.lastCall).toEqual(place);
});

// The conversation is with amara in each case, so a message from robin counts as the user's own,
// although nothing tells the API who the user is.
test.each([
  ['from a colleague', 'amara', 'jonas', 1],
  ['in the conversation that the user is reading', 'amara', 'amara', 0],
  ['that the user wrote on another device', 'robin', undefined, 0],
])('notices for a message %s', (_, sender, watched, count) => {
  const stage = new PluginStage();
  stage.start(ChatApi).watchedConversation = watched;
  stage.signIn();
  const message = { id: 'm1', conversationId: 'amara', from: { ...amara, id: sender }, text: 'Hi', sentAt: '' };
  const conversation = { id: 'amara', with: amara, isCompanySms: false, unreadCount: 1, lastMessage: message };
  stage.events.next({ type: 'message', message, conversation });
  expect(stage.bus.filter(({ type }) => type === 'chat:chat-message')).toHaveLength(count);
});

test('a conversation that comes without its last message keeps it and its place, and gets a new one', () => {
  const stage = new PluginStage();
  const chat = stage.start(ChatApi);
  stage.signIn();
  const conversation = (id: string) => ({ id, with: { ...amara, id }, isCompanySms: false, unreadCount: 0 });
  const message = (conversationId: string, sentAt: string) => {
    return { id: sentAt, conversationId, from: { ...amara, id: conversationId }, text: sentAt, sentAt };
  };
  // The dates also serve as ids and texts of the messages, so the expected lists show the order
  // directly.
  const [first, second] = ['2026-01-02', '2026-01-01'];
  const items = [
    { ...conversation('a'), lastMessage: message('a', first) },
    { ...conversation('b'), lastMessage: message('b', second) },
    { ...conversation('new'), lastMessage: null },
  ];
  stage.answer('/conversations', { items });
  const shown = () => chat.conversations.value.map(({ id, lastMessage }) => [id, lastMessage?.text]);

  // This event carries no last message. Without the known one, "a" would count as having no time
  // and fall behind "b".
  stage.events.next({ type: 'conversation-read', conversation: conversation('a') });
  expect(shown()).toEqual([
    ['a', first],
    ['b', second],
    ['new', undefined],
  ]);
  // With neither sender nor partner given, the name in the notice can only come from the
  // conversation already in the list.
  const unsigned = { ...message('new', '2026-01-03'), from: null };
  stage.events.next({ type: 'message', message: unsigned, conversation: { ...conversation('new'), with: null } });
  expect(shown()).toEqual([
    ['new', '2026-01-03'],
    ['a', first],
    ['b', second],
  ]);
  const notice = stage.bus.find(({ type }) => type === 'chat:chat-message');
  expect(notice?.payload).toMatchObject({ conversationId: 'new', displayName: 'Amara Nwosu' });
});
