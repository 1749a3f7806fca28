import { filter, map, Observable, Subject, type Subscription, share } from 'rxjs';
import type { GenericSchema } from 'valibot';
import { channelDeclarations } from '#shared/channels/declarations/index';
import type {
  Answer,
  EventChannel,
  MessageArguments,
  MessageChannel,
  PushArguments,
  PushChannel,
  QueryChannel,
  Reply,
  RequestArguments,
  RequestChannel,
} from '#shared/channels/types';
import { jsonStringifySafe } from '#shared/logging/format-log-entry';
import {
  type EventSource,
  type MessageEvent,
  type MessageListener,
  messages,
  type Page,
  type PageEvents,
} from '#shell';
import { findProblem } from './find-problem';
import { LogAllowance } from './log-allowance';
import { findRefusal, isLimited } from './sender-rights';

interface Arrival {
  /** Absent for an event from inside the main process. */
  event?: MessageEvent;
  args: unknown[];
}

const malformed = new Subject<{ channel: string; problem: string }>();

/** One listener a channel, so that a message is checked and reported once, however many subscribe. */
const checkedArrivals = new Map<string, Observable<Arrival>>();

function arrivals(channel: string): Observable<Arrival> {
  return new Observable((subscriber) => {
    const listener: MessageListener = (event, ...args) => subscriber.next({ event, args });
    messages.on(channel, listener);
    return () => messages.off(channel, listener);
  });
}

const allowances = new WeakMap<Page, LogAllowance>();

function mayBeLogged(page: Page, args: unknown[]): boolean {
  const report = (leftOut: number) =>
    malformed.next({ channel: 'all', problem: `page ${page.id} logs too much: ${leftOut} messages were left out` });
  const allowance = allowances.get(page) ?? new LogAllowance(report);
  allowances.set(page, allowance);
  return allowance.take(jsonStringifySafe(args).length);
}

/** The one place where what a page sends is checked. @returns The problem, which it has reported. */
function check({ page }: MessageEvent, channel: string, args: unknown[], declared?: GenericSchema): string | undefined {
  const problem = findRefusal(page, channel, args) ?? (declared && findProblem(declared, args));
  if (isLimited(page, channel, !!problem) && !mayBeLogged(page, args)) return 'too much for the log';
  if (problem) malformed.next({ channel, problem });
  return problem;
}

function wellFormedArrivals(channel: MessageChannel): Observable<Arrival> {
  const checked =
    checkedArrivals.get(channel) ??
    arrivals(channel).pipe(
      filter(({ event, args }) => !!event && !check(event, channel, args, channelDeclarations[channel].message)),
      share(),
    );
  checkedArrivals.set(channel, checked);
  return checked;
}

/**
 * The main process's end of the channels. What reaches a listener or a handler has the declared form and comes from
 * a page that may send it: any other message is dropped, any other request rejects. Listeners are subscriptions, so a
 * quit ends them.
 */
export const channels = {
  /** What was dropped or rejected, for the log. Never holds a message's contents. */
  malformed$: malformed.asObservable(),

  /** Reports what a page or a guest sends that the shell can't even read. */
  watch(page: EventSource<Pick<PageEvents, 'malformed-message'>>): void {
    page.on('malformed-message', (_event, channel) =>
      malformed.next({ channel: channel.slice(0, 100), problem: "it can't be read" }),
    );
  },

  on<Channel extends MessageChannel>(
    channel: Channel,
    listener: (event: MessageEvent, ...args: MessageArguments<Channel>) => void,
  ): Subscription {
    return wellFormedArrivals(channel).subscribe(({ event, args }) =>
      listener(event as MessageEvent, ...(args as MessageArguments<Channel>)),
    );
  },

  /** The arguments of each message, as a list. */
  stream<Channel extends MessageChannel>(channel: Channel): Observable<MessageArguments<Channel>> {
    return wellFormedArrivals(channel).pipe(map(({ args }) => args as MessageArguments<Channel>));
  },

  handle<Channel extends RequestChannel>(
    channel: Channel,
    handler: (event: MessageEvent, ...args: RequestArguments<Channel>) => Reply<Channel> | Promise<Reply<Channel>>,
  ): void {
    messages.handle(channel, (event, ...args) => {
      const problem = check(event, channel, args, channelDeclarations[channel].request);
      if (!problem) return handler(event, ...(args as RequestArguments<Channel>));
      throw new Error(`Malformed request on "${channel}": ${problem}`);
    });
  },

  answer<Channel extends QueryChannel>(channel: Channel, handler: (event: MessageEvent) => Answer<Channel>): void {
    messages.answer(channel, (event) => {
      const problem = check(event, channel, []);
      if (!problem) return handler(event);
      throw new Error(`Malformed query on "${channel}": ${problem}`);
    });
  },

  push<Channel extends PushChannel>(page: Pick<Page, 'send'>, channel: Channel, ...args: PushArguments<Channel>): void {
    page.send(channel, ...args);
  },

  emit(channel: EventChannel): void {
    messages.emit(channel);
  },

  /** Hears `emit`, and no page that sends on the same channel. */
  event(channel: EventChannel): Observable<unknown> {
    return arrivals(channel).pipe(filter(({ event }) => !event?.page));
  },

  /** Removes the channel's handler and all its listeners. */
  removeAll(channel: MessageChannel | RequestChannel | QueryChannel | EventChannel): void {
    checkedArrivals.delete(channel);
    messages.removeAll(channel);
  },
};
