import type { Page } from './page';
import type { ShellWindow } from './window';

export interface MessageEvent {
  readonly page: Page;
  readonly window: ShellWindow;
}

export type MessageListener = (event: MessageEvent, ...args: unknown[]) => void;

/**
 * What pages say to the main process. Arguments come from outside, hence `unknown`. Undefined, dates, bytes, maps,
 * sets and errors arrive whole. All of this may be used before `app.ready()`.
 */
export interface Messages {
  on(channel: string, listener: MessageListener): void;
  off(channel: string, listener: MessageListener): void;
  /** Replies to `invoke`; one handler a channel. A throw, or a missing handler, rejects the page's promise. */
  handle(channel: string, handler: (event: MessageEvent, ...args: unknown[]) => unknown): void;
  /** Replies to `ask`. The page stands still meanwhile. */
  answer(channel: string, handler: (event: MessageEvent) => unknown): void;
  /** Calls the channel's listeners from inside the main process. There is no sender, so they get no arguments. */
  emit(channel: string): void;
  /** Removes the channel's listeners and its handler. */
  removeAll(channel: string): void;
}
