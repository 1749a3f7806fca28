/*
 * Creates and steers the guests that the elements of a page ask for. Orders from an element come
 * in through `obey`, and notices go back over the page's link under the same element number.
 * Meanwhile the browser reports new frames to `start`, which connects each held frame to its guest
 * by frame id. A guest leaves the map when it is destroyed.
 */
import type { GuestAttributes, GuestSettings } from '../api/guest';
import type { Browser } from '../browser/browser';
import type { Target } from '../browser/connection';
import type { GuestNotice, GuestOrder, GuestRequest } from '../common/guest-wire';
import { encode } from '../common/values';
import type { PageLink } from '../page/page-link';
import type { ShellPage } from '../page/shell-page';
import { GuestPage } from './guest-page';

/** The guests of one window's page, by the number of their element in its present document. */
export class EmbeddedGuests {
  private readonly guests = new Map<number, GuestPage>();
  /**
   * An order to attach names no frame, so the guest gets the one attached last. The order must
   * therefore arrive before another frame is attached.
   */
  private latestFrameId = '';

  constructor(
    private readonly browser: Browser,
    private readonly page: ShellPage,
    private readonly link: PageLink,
    private readonly target: Target,
  ) {}

  /** Holds every frame that gets a process of its own, until a guest's scripts are in place. */
  start(): Promise<unknown> {
    const { target, browser } = this;
    target.on('Page.frameAttached', ({ frameId }) => (this.latestFrameId = frameId));
    target.on('Target.attachedToTarget', ({ sessionId, targetInfo }) => {
      const frame = browser.connection.target(sessionId);
      // Must come before the frame is let go, or the guest's scripts could miss the start of its
      // document. A frame that belongs to no guest is let go as well, since it is held too.
      this.inFrame(targetInfo.targetId)?.attach(frame);
      frame.send('Runtime.runIfWaitingForDebugger').catch(() => {});
    });
    // The listeners above are in place first, so no frame is reported unheard.
    return Promise.all([
      target.send('Target.setAutoAttach', {
        autoAttach: true,
        waitForDebuggerOnStart: true,
        flatten: true,
        filter: [{ type: 'iframe' }],
      }),
      // To the browser a guest is a third party.
      browser.control.evaluate('chrome.privacy.websites.thirdPartyCookiesAllowed.set({ value: true })'),
    ]);
  }

  inFrame(frameId: string): GuestPage | undefined {
    return [...this.guests.values()].find((guest) => guest.embedding.frameId === frameId);
  }

  /**
   * Except for "attach", an order for an element without a guest does nothing.
   */
  obey(element: number, order: GuestOrder): unknown {
    const guest = this.guests.get(element);
    switch (order.type) {
      case 'attach':
        return this.attach(element, order.request);
      case 'load': {
        // Returns the order's number so that the element can tell which load ended. A failure
        // travels as text in the notice and doesn't reject.
        const ended = (failure?: string) => this.notify(element, { type: 'load-ended', number: order.number, failure });
        return guest?.load(order.url, order).then(
          () => ended(),
          ({ message }: Error) => ended(message),
        );
      }
      case 'stop':
        return guest?.stop();
      case 'send':
        return guest?.send(order.channel, ...order.args);
      case 'remove':
        return guest?.dispose();
    }
  }

  /** The document that embedded them is gone. */
  disposeAll(): void {
    for (const guest of [...this.guests.values()]) guest.dispose();
  }

  private attach(element: number, { preferences, ...request }: GuestRequest): void {
    const settings: GuestSettings = { preferences };
    const attributes: GuestAttributes = { ...request };
    // Listeners get the very objects from which the guest is made, so they can still change them.
    // If one prevents the default, no guest is made, and the element hears of a failed load and
    // then of the closing.
    if (!this.page.raise('will-attach-webview', settings, attributes)) {
      const detail = { url: request.src, description: 'net::ERR_BLOCKED_BY_CLIENT' };
      void this.notify(element, { type: 'event', name: 'load-failed', detail });
      void this.notify(element, { type: 'closed' });
      return;
    }

    // The next document counts its elements from the start.
    const notify = async (notice: GuestNotice) => !guest.destroyed && this.notify(element, notice);
    // The frame's id is copied now, because the next frame to be attached overwrites the field.
    const { page, target, latestFrameId: frameId } = this;
    const guest: GuestPage = new GuestPage({ page, target, frameId, notify }, settings, attributes);
    this.guests.set(element, guest);
    guest.once('destroyed', () => this.guests.delete(element));
    // Sent before the application hears of the guest and before the load starts, so the notice of
    // the page's id goes out ahead of those about loading.
    void notify({ type: 'attached', pageId: guest.id });
    page.raise('did-attach-webview', guest);
    // The element hears of a failure as an event.
    guest.load(request.src).catch(() => {});
  }

  private notify(element: number, notice: GuestNotice): Promise<unknown> {
    return this.link.tell({ type: 'guest-notice', element, notice: encode(notice) });
  }
}
