/*
 * Defines the `shell-guest` element, which holds a sandboxed frame for a foreign page. Entering
 * the document opens a connection and sends the attributes as an attach request; from then on the
 * methods send orders, and notices come back as DOM events or settle loads. Leaving the document
 * or a `closed` notice ends the connection, and entering again makes a new one.
 */
import type { ConnectGuest, GuestNotice, GuestOrder } from '../common/guest-wire';
import type { GuestElement } from './guest-element';

const style =
  ':host { display: block; overflow: clip } iframe { display: block; width: 100%; height: 100%; border: 0 }';

/** No windows, no dialogs, and no say about the window's own page. */
const sandbox = 'allow-scripts allow-same-origin allow-forms allow-downloads';

/** Runs among the page's own scripts. The shadow root also keeps the frame out of `top.frames`, and so from others. */
export function defineGuestElement(connect: ConnectGuest): void {
  class ShellGuest extends HTMLElement implements Pick<GuestElement, 'pageId' | 'load' | 'stop' | 'send'> {
    pageId = 0;
    readonly #root = this.attachShadow({ mode: 'closed' });
    readonly #frame = document.createElement('iframe');
    /**
     * Loads under way, by number, so that each `load-ended` settles its own promise in whatever
     * order they end.
     */
    readonly #loads = new Map<number, (failure?: string) => void>();
    #lastLoad = 0;
    #order?: (order: GuestOrder) => void;

    constructor() {
      super();
      const sheet = new CSSStyleSheet();
      sheet.replaceSync(style);
      this.#root.adoptedStyleSheets = [sheet];
      // Set before the frame enters the document, because a sandbox applies from the next
      // navigation on.
      this.#frame.setAttribute('sandbox', sandbox);
    }

    connectedCallback(): void {
      this.#frame.title = this.ariaLabel ?? '';
      this.#root.append(this.#frame);
      this.#order = connect((notice) => this.#hear(notice));
      this.#order({
        type: 'attach',
        request: {
          src: this.getAttribute('src') ?? '',
          partition: this.getAttribute('partition') ?? '',
          preferences: this.getAttribute('preferences') ?? '',
          allowPopups: this.hasAttribute('allowpopups'),
          disableWebSecurity: this.hasAttribute('disablewebsecurity'),
        },
      });
    }

    disconnectedCallback(): void {
      this.#end();
    }

    load(url: string, { headers }: { headers?: Record<string, string> } = {}): Promise<void> {
      return new Promise((resolve, reject) => {
        // Inside the executor a throw becomes a rejection, so callers handle one kind of failure.
        if (!this.#order) throw new Error('The element has no guest');
        const number = ++this.#lastLoad;
        // No failure text means success.
        this.#loads.set(number, (failure) => (failure ? reject(new Error(failure)) : resolve()));
        this.#order({ type: 'load', number, url, headers });
      });
    }

    stop(): void {
      this.#order?.({ type: 'stop' });
    }

    send(channel: string, ...args: unknown[]): void {
      this.#order?.({ type: 'send', channel, args });
    }

    override focus(): void {
      this.#frame.focus({ preventScroll: true });
    }

    override blur(): void {
      this.#frame.blur();
    }

    #hear(notice: GuestNotice): boolean {
      switch (notice.type) {
        case 'event':
          // False when a listener called `preventDefault`; this answer goes back through the
          // connection. The other notices return true.
          return this.dispatchEvent(new CustomEvent(notice.name, { detail: notice.detail, cancelable: true }));
        case 'messages':
          for (const detail of notice.messages) this.dispatchEvent(new CustomEvent('guest-message', { detail }));
          break;
        case 'attached':
          this.pageId = notice.pageId;
          break;
        case 'load-ended':
          // A number that is no longer known, as after `#end`, is ignored.
          this.#loads.get(notice.number)?.(notice.failure);
          this.#loads.delete(notice.number);
          break;
        case 'closed':
          this.#end();
      }
      return true;
    }

    #end(): void {
      // May run twice, first for `closed` and then as the element leaves; by then there is no
      // order to send and no load to settle.
      this.#order?.({ type: 'remove' });
      this.#order = undefined;
      this.#frame.remove();
      // Nobody may be left waiting, since no `load-ended` can settle these any more.
      for (const settle of this.#loads.values()) settle('net::ERR_ABORTED');
      this.#loads.clear();
    }
  }

  customElements.define('shell-guest', ShellGuest);
}
