import { EventEmitter } from 'node:events';
import { Subscription } from 'rxjs';
import { afterEach, beforeEach, expect, expectTypeOf, onTestFinished, test, vi } from 'vitest';
import { ofBusType } from '#shared/channels/of-bus-type';
import type { IpcRenderer } from '#shared/channels/preloaded-api';
import type { MessageChannel } from '#shared/channels/types';
import { IpcLogProcessor } from '#shared/logging/ipc-log-processor';
import type { MainWindowService } from '../window/main-window-service';
import { popupRights } from '../window/window-rights';
import { channels } from './channels';
import { allRights, grantRights } from './sender-rights';

const listeners = new EventEmitter();
const handlers = new Map<string, (...args: unknown[]) => unknown>();
vi.mock('#shell', () => ({
  messages: {
    on: (channel: string, listener: () => void) => listeners.on(channel, listener),
    off: (channel: string, listener: () => void) => listeners.off(channel, listener),
    emit: (channel: string) => listeners.emit(channel),
    removeAll: (channel: string) => listeners.removeAllListeners(channel),
    handle: (channel: string, handler: () => unknown) => handlers.set(channel, handler),
  },
}));

const sender = { page: { send() {} } };
const popup = { page: { send() {} } };
grantRights(sender.page, allRights);
grantRights(popup.page, popupRights);
const bus = 'notifications:app-notification';
const huge = 'x'.repeat(9_000_000);
const cyclic: Record<string, unknown> = {};
cyclic.self = cyclic;

let reports: unknown[];
let subscriptions: Subscription;
beforeEach(() => {
  reports = [];
  subscriptions = new Subscription();
  subscriptions.add(channels.malformed$.subscribe((report) => reports.push(report)));
});
afterEach(() => subscriptions.unsubscribe());

function deliveredToTwo(channel: MessageChannel, args: unknown[], from = sender): unknown[] {
  const delivered: unknown[] = [];
  subscriptions.add(channels.on(channel, (_event, ...values) => delivered.push(values)));
  subscriptions.add(channels.stream(channel).subscribe((values) => delivered.push(values)));
  listeners.emit(channel, from, ...args);
  return delivered;
}

test.each<[MessageChannel, unknown[]]>([
  ['window:close', []],
  ['window:close', [{ windowId: '12' }]],
  ['window:set-position', [{ windowId: 0, args: { x: -10, y: 20 } }]],
  ['storage:setItems', [[['a', '1']]]],
  ['logger-service:log', [4, 'text', cyclic, null]],
  ['notification-window:serviceEvent', [{ type: 'window-state-update', payload: { show: false } }]],
  [bus, [{ type: 'voice:incoming-call-received', payload: { call: { callID: '1', from: 'Ann' } } }]],
  [bus, [{ type: 'voice:incoming-call-received', payload: { call: { callID: 1, displayName: null } } }]],
  [bus, [{ type: 'ipc:initialized' }]],
  [bus, [{ type: 'constructor', payload: 1 }]],
])('delivers on %s unchanged (%#)', (channel, args) => {
  expect(deliveredToTwo(channel, args)).toEqual([args, args]);
  expect(reports).toEqual([]);
});

test.each<[MessageChannel, unknown[]]>([
  ['window:close', [['private']]],
  ['window:set-size', [{ args: { width: Number.NaN, height: 1 } }]],
  ['window:set-position', []],
  ['storage:setItem', ['key', { private: true }]],
  ['storage:setItems', [[['private']]]],
  ['storage:removeItem', ['private'.repeat(1000)]],
  ['logger:send-message', [5, 'private']],
  ['logger:send-message', ['debug', 'private']],
  ['logger:set-options', [{ detailed: true, level: 'private', logKeepingTime: '7d' }, false]],
  ['logger-service:log', [1, 'private', { nested: new Map([[1, huge]]) }]],
  ['app:register-protocol', [['..\\private']]],
  ['notification-window:serviceEvent', [{ type: 'window-state-update', payload: { show: true } }]],
  [bus, [null]],
  [bus, [{ type: 'voice:missed-calls', payload: 'private' }]],
  [bus, [{ type: 'voice:incoming-call-received' }]],
  [bus, [{ type: 'authentication:on-authenticating', payload: { isLogin: true, redirectUrl: 'file:///private' } }]],
])('drops a malformed message on %s and reports it once, without its contents (%#)', (channel, args) => {
  expect(deliveredToTwo(channel, args)).toEqual([]);
  expect(reports).toEqual([{ channel, problem: expect.not.stringContaining('private') }]);
});

test.each<[MessageChannel, unknown[], number]>([
  ['notification-window:serviceEvent', [{ type: 'notifications:answer-call', payload: 1 }], 2],
  ['notification-window:serviceEvent', [{ type: 'authentication:auth-code', payload: {} }], 0],
  [bus, [{ type: 'notifications:show-app' }], 0],
  ['storage:setItem', ['key', 'value'], 0],
  ['window:destroy', [{ windowId: 1 }], 0],
  ['app:register-protocol', [['tel']], 0],
])('the popup sends on %s only what it may, and a page without rights nothing (%#)', (channel, args, deliveries) => {
  expect(deliveredToTwo(channel, args, popup)).toHaveLength(deliveries);
  expect(deliveredToTwo(channel, args, { page: { send() {} } })).toEqual([]);
  expect(reports).toHaveLength(deliveries ? 1 : 2);
});

test("a page's overlong log entry arrives cut", () => {
  const send = vi.fn();
  new IpcLogProcessor({ send }).log(1, { label: 'Page', message: huge, data: [] });
  const [channel, ...args] = send.mock.calls[0] ?? [];
  expect(deliveredToTwo(channel, args)[0]).toEqual([1, expect.stringMatching(/^Page;x+…$/)]);
});

test('a malformed request fails without reaching its handler', () => {
  channels.handle('preload:window-id-by-title', (_event, title) => [title]);
  const request = (title: unknown, from = sender) => handlers.get('preload:window-id-by-title')?.(from, title);
  expect(() => request(1)).toThrow('Malformed request on "preload:window-id-by-title"');
  expect(() => request('a', popup)).toThrow('may not use this channel');
  expect(request('a')).toEqual(['a']);
});

test('a channel can be listened to again after its listeners were removed', () => {
  const removed = vi.fn();
  channels.on('storage:clear', removed);
  channels.removeAll('storage:clear');
  expect(deliveredToTwo('storage:clear', [])).toHaveLength(2);
  expect(removed).not.toHaveBeenCalled();
});

test('a page cannot raise an event of the main process', () => {
  const listener = vi.fn();
  subscriptions.add(channels.event('platform::show-active-window').subscribe(listener));
  listeners.emit('platform::show-active-window', sender);
  channels.emit('platform::show-active-window');
  expect(listener).toHaveBeenCalledOnce();
});

test('the type check refuses what the declaration does not say', () => {
  expectTypeOf((page: IpcRenderer) => {
    page.send('window:close');
    page.send('logger-service:log', 1, 'text', {}, 2);
    page.on('window:state-changed', (_event, state) => expectTypeOf(state.maximized).toBeBoolean());
    expectTypeOf(page.invoke('window:is-focused')).resolves.toBeBoolean();
    // @ts-expect-error a missing argument
    page.send('storage:setItem', 'key');
    // @ts-expect-error the wrong direction
    page.send('shortcuts:pressed', 'F');
    // @ts-expect-error the wrong reply
    channels.handle('network:connection-state', () => 'maybe');
  }).toBeFunction();
  expectTypeOf((service: MainWindowService) => {
    // @ts-expect-error a misspelt type
    service.notify('logger:logs-rotate');
  }).toBeFunction();
  expectTypeOf(ofBusType('voice:missed-calls', 'chat:unread-chats'))
    .returns.toHaveProperty('forEach')
    .parameter(0)
    .parameter(0)
    .toHaveProperty('payload')
    .toBeNumber();
});

test('a page that floods the log is cut short for the rest of the minute, with one line about it', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const remote = { page: { send() {} } };
  grantRights(remote.page, { channels: [bus], busTypes: ['meeting:error'], logged: [bus] });
  let heard = 0;
  subscriptions.add(channels.on(bus, () => heard++));
  const flood = (type: string, count: number) => {
    for (let index = 0; index < count; index++) listeners.emit(bus, remote, { type, payload: ['x'] });
  };
  flood('meeting:error', 5000);
  flood('storage:private', 5000);
  expect(heard).toBe(1000);
  vi.advanceTimersByTime(60_000);
  expect(reports).toEqual([{ channel: 'all', problem: expect.stringContaining('9000 messages were left out') }]);
  flood('meeting:error', 1);
  expect(heard).toBe(1001);
});
