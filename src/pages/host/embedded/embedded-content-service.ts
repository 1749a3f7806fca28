import { inject } from '@angular/core';
import { filter, map, Observable, Subject, type Subscription, switchMap, take } from 'rxjs';
import { assertIsDefined } from '#shared/assertions/assert';
import { LoggerService } from '#shared/logging/logger-service';
import { createPrefixedLogger } from '#shared/logging/prefixed-logger';
import { EmbeddedContentOptionsBuilder, type EmbeddedContentSource } from './embedded-content-options';

export interface EmbeddedContentMessage {
  type: string;
  body: unknown;
  /** Of the document that sent it. A redirect can lead to any origin, whatever the allowed addresses. */
  origin: string;
}

export type EmbeddedContentHandle =
  | {
      created: true;
      id: string;
      /** Every address to which the page wants to go, also one that is not allowed. */
      willNavigate$: Observable<string>;
      crashed$: Observable<void>;
      message$: Observable<EmbeddedContentMessage>;
    }
  | { created: false };

interface EmbeddedContentItem<View> {
  element: View;
  message$: Subject<EmbeddedContentMessage>;
  feed: Subscription;
  resizeObserver?: ResizeObserver;
}

type Rectangle = Pick<DOMRect, 'top' | 'left' | 'width' | 'height'>;

/** Lays outside web pages over the plugins' placeholders, and carries messages both ways. */
export abstract class EmbeddedContentService<View extends HTMLElement> {
  protected readonly logger = createPrefixedLogger('[EmbeddedContentService]', inject(LoggerService));
  private readonly items = new Map<string, EmbeddedContentItem<View>>();

  /**
   * Loads a content, hidden. Subscribe at once and stay subscribed: a failure, which destroys the content, may also
   * follow a success. A page that never ends loading has no outcome.
   */
  abstract attachContent(builder: EmbeddedContentOptionsBuilder): Observable<EmbeddedContentHandle>;
  protected abstract sendTo(element: View, type: string, payload: unknown): void;
  protected abstract close(element: View): Promise<void>;

  createOptionsBuilder(source: EmbeddedContentSource): EmbeddedContentOptionsBuilder {
    return new EmbeddedContentOptionsBuilder(source);
  }

  /**
   * Keeps the content over the anchor while `observed` changes its size. When the anchor only moves, as by scrolling,
   * call `resize`.
   */
  show(id: string, anchor: Element, observed = anchor): void {
    const item = this.find(id);
    if (!item) return;
    const follow = () => this.resize(id, anchor.getBoundingClientRect());
    follow();
    item.resizeObserver?.disconnect();
    item.resizeObserver = new ResizeObserver(follow);
    item.resizeObserver.observe(observed);
    item.element.style.display = '';
    item.element.focus();
  }

  hide(id: string): void {
    const item = this.find(id);
    if (!item) return;
    item.element.style.display = 'none';
    item.resizeObserver?.disconnect();
    item.resizeObserver = undefined;
  }

  destroy(id: string): void {
    const item = this.find(id);
    if (!item) return;
    // A page that is slow to close must not cover the window meanwhile.
    this.hide(id);
    this.items.delete(id);
    item.feed.unsubscribe();
    item.message$.complete();
    void this.close(item.element);
  }

  /** @param rectangle In pixels of the viewport. */
  resize(id: string, rectangle: Rectangle): void {
    const style = this.find(id)?.element.style;
    for (const side of ['top', 'left', 'width', 'height'] as const) style?.setProperty(side, `${rectangle[side]}px`);
  }

  send(id: string, type: string, payload?: unknown): void {
    const item = this.find(id);
    if (item) this.sendTo(item.element, type, payload);
  }

  /** While subscribed, answers each message of a type under the same type. A newer message abandons the one before. */
  handleMessageChannelRequest(
    id: string,
    type: string,
    handler: (payload: unknown) => Observable<unknown>,
  ): Observable<void> {
    return this.bodies(id, type, "can't handle event: ").pipe(
      switchMap((body) => handler(body)),
      map((answer) => this.send(id, type, answer)),
    );
  }

  /** Sends when subscribed, and yields the page's next message of that type. */
  invokeMessageChannelRequest(id: string, type: string, payload?: unknown): Observable<unknown> {
    const answer$ = this.bodies(id, type, "can't invoke event: ").pipe(take(1));
    return new Observable((subscriber) => {
      subscriber.add(answer$.subscribe(subscriber));
      this.send(id, type, payload);
    });
  }

  /** @returns The content's messages from now until it is destroyed. */
  protected store(element: View, messages$: Observable<EmbeddedContentMessage>): Observable<EmbeddedContentMessage> {
    const message$ = new Subject<EmbeddedContentMessage>();
    this.items.set(element.id, { element, message$, feed: messages$.subscribe(message$) });
    return message$.asObservable();
  }

  /** Undefined once the content is destroyed. */
  protected elementOf(id: string): View | undefined {
    return this.items.get(id)?.element;
  }

  private bodies(id: string, type: string, failure: string): Observable<unknown> {
    const item = this.find(id);
    assertIsDefined(item, failure + type);
    return item.message$.pipe(
      filter((message) => message.type === type),
      map(({ body }) => body),
    );
  }

  private find(id: string): EmbeddedContentItem<View> | undefined {
    const item = this.items.get(id);
    if (!item) this.logger.debug(`Failed to get embedded content item by id ${id}`);
    return item;
  }
}
