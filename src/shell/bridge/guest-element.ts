/** The shell as a page that may embed guests sees it. Types only: the shell defines the element in such a page. */
import type { GuestNews } from '../common/guest-wire';

export type GuestElementEvents = { [Name in keyof GuestNews]: CustomEvent<GuestNews[Name]> };

/**
 * `<shell-guest>` shows a foreign page, from when it enters the document until it leaves. The main process may refuse
 * it, which is a "load-failed". Its attributes are read once, as it enters:
 *
 * | attribute            |                                                                       |
 * | -------------------- | --------------------------------------------------------------------- |
 * | `src`                | the first address: http, https or the empty page "data:text/html,"    |
 * | `partition`          | the name under which `session.clearPartition` finds what it stores    |
 * | `allowpopups`        | the main process hears which windows it wants to open                 |
 * | `aria-label`         | its name for assistive technology                                     |
 * | `preferences`        | a text for the main process                                           |
 * | `disablewebsecurity` | only recorded                                                         |
 */
export interface GuestElement extends HTMLElement {
  /** The guest's id in the main process; 0 until it is attached. */
  readonly pageId: number;
  /** Rejects with the browser's text, such as "net::ERR_CONNECTION_REFUSED". */
  load(url: string, options?: { headers?: Record<string, string> }): Promise<void>;
  stop(): void;
  /** Waits until the guest's scripts have run. Throws for a value that can't be copied. */
  send(channel: string, ...args: unknown[]): void;

  addEventListener<Name extends keyof GuestElementEvents>(
    name: Name,
    listener: (event: GuestElementEvents[Name]) => void,
    options?: AddEventListenerOptions,
  ): void;
  addEventListener(...listening: Parameters<HTMLElement['addEventListener']>): void;
}

declare global {
  interface HTMLElementTagNameMap {
    'shell-guest': GuestElement;
  }
}
