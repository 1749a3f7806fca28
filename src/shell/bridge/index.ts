/** The shell as a bridge script sees it. */

export type BridgeListener = (event: { readonly channel: string }, ...args: unknown[]) => void;

export interface Bridge {
  /**
   * Makes an object a global of the page, before any of the page's scripts runs. Functions and getters stay live and
   * run on this side; other values are copied. A page's function always arrives as the same function.
   */
  publish(name: string, object: object): void;

  on(channel: string, listener: BridgeListener): void;
  once(channel: string, listener: BridgeListener): void;
  off(channel: string, listener: BridgeListener): void;

  /** One-way, in order. Throws for a value that can't be copied. */
  send(channel: string, ...args: unknown[]): void;
  /** A request to the channel's handler in the main process. */
  invoke(channel: string, ...args: unknown[]): Promise<unknown>;
  /** A synchronous query. The page stands still until the main process has answered. */
  ask(channel: string): unknown;

  /**
   * A guest has this in place of the three above, and its listeners hear the embedding page. Messages keep their order
   * and wait while that page is behind. Throws once 8 million characters wait.
   */
  sendToHost(channel: string, ...args: unknown[]): void;
}

// The shell runs a bridge script in a scope that holds this name.
declare const shellBridge: Bridge;

export const bridge = shellBridge;
