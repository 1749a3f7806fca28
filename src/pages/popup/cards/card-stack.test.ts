import { expect, it } from 'vitest';
import type { AppNotification } from '#shared/channels/types';
import { afterRecord } from './card-stack';

const call = (callID: string, displayName = callID, type = 'voice:incoming-call-received') => ({
  type,
  payload: { call: { callID, displayName } },
});
const update = (callID: string, name: string) => call(callID, name, 'voice:incoming-call-notification-updated');
const ended = (id: string) => ({ type: 'voice:call-ended', payload: id });
const chat = (id: string) => ({ type: 'chat:chat-message', payload: { conversationId: id, displayName: id } });
const text = (title: string) => ({ type: 'notifications:app-text-message', payload: { title } });
const queue = (type: string, id: string, displayName = id) => ({
  type: `contactCenterAgent${type}`,
  payload: { id, displayName },
});

it.each<[string, AppNotification[], string[]]>([
  ['calls stand before the texts, in their order', [chat('a'), call('b'), call('c')], ['b', 'c', 'a']],
  ['an update renames its call', [call('a'), call('b'), update('a', 'Amara')], ['Amara', 'b']],
  ['an update that comes after the end brings no call back', [call('a'), ended('a'), update('a', 'Amara')], []],
  ['the end of a call leaves a chat of the same id', [call('a'), chat('a'), ended('a')], ['a']],
  ['a queue call ends like any other', [queue('Call:incoming-call-received', 'a'), ended('a')], []],
  [
    'a queue chat and its messages share a card',
    [queue('Chat:incoming-chat', 'a'), queue('Chat:incoming-chat-message', 'a', 'Maya')],
    ['Maya'],
  ],
  ['equal texts keep a card each', [text('a'), text('a')], ['a', 'a']],
  ['a host page that starts anew drops the calls', [call('a'), chat('b'), { type: 'ipc:initialized' }], ['b']],
])('%s', (_name, records, names) => {
  expect(records.reduce(afterRecord, []).map(({ name }) => name)).toEqual(names);
});
