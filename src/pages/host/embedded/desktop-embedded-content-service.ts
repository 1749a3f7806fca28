/*
 * Runs each content in a guest element of its own and reports how its loading went.
 * `attachContent` builds the element, sets its navigation rules, puts it in the page and stores it
 * under its id in the base class; from then on the base class finds it by id to show, hide,
 * message or destroy it. `destroy` there calls `hide` and then `close` here. A map of click
 * watches, keyed by the same ids, takes the focus from a shown content when the user clicks
 * elsewhere.
 */
import { Injectable, inject } from '@angular/core';
import { filter, fromEvent, map, merge, type Observable, type Subscription, share, take } from 'rxjs';
import { beginsWithAddress } from '#shared/addresses/begins-with-address';
import { withoutQuery } from '#shared/addresses/without-query';
import { ShellCommands, WebViewCommands } from '#shared/channels/names';
import type { GuestElement } from '#shell/guest-element';
import { BridgeChannelAdapter } from '../../common/bridge/bridge-channel-adapter';
import type { EmbeddedContentOptions, EmbeddedContentOptionsBuilder } from './embedded-content-options';
import { type EmbeddedContentHandle, EmbeddedContentService } from './embedded-content-service';
import { createWebView, loadContent, loadFailures, webViewEvents } from './web-view';

/** Shows each content in a web view of the desktop shell, which the main process guards. */
@Injectable({ providedIn: 'root' })
export class DesktopEmbeddedContentService extends EmbeddedContentService<GuestElement> {
  private readonly bridge = inject(BridgeChannelAdapter);
  /**
   * At most one watch for each id, present only while the content is shown.
   */
  private readonly focusWatches = new Map<string, Subscription>();

  attachContent(builder: EmbeddedContentOptionsBuilder): Observable<EmbeddedContentHandle> {
    const options = builder.build();
    const { id, url, partitionName } = options;
    const element = createWebView(options);
    // The listeners are in place before the element enters the page, so that they hear its first
    // navigation.
    this.applyNavigationRules(element, options);
    const loaded$ = loadContent(element, options);

    // Sent ahead of the append, so the message is on its way before the element can start on its
    // `src`.
    this.bridge.send(WebViewCommands.AllowWebViewUrl, url);
    document.body.append(element);
    const src = withoutQuery(element.getAttribute('src') ?? '');
    this.logger.info('create content started', src, element.getAttribute('autotest-selector'));

    // The feed starts here, but messages aren't replayed: whoever subscribes to `message$` later
    // misses the earlier ones.
    const message$ = this.store(
      element,
      webViewEvents(element, 'guest-message').pipe(
        map(({ detail: { channel, args, origin } }) => ({ type: channel, body: args[0], origin })),
      ),
    );

    // Runs after the first load, so a content that never loads registers no partition.
    const succeed = (): EmbeddedContentHandle => {
      this.logger.info('create content completed');
      if (options.shouldClearCookiesOnLogout && partitionName) {
        this.bridge.send(WebViewCommands.RegisterCleanablePartition, partitionName);
      }
      const willNavigate$ = webViewEvents(element, 'will-navigate').pipe(map(({ detail }) => detail.url));
      const crashed$ = webViewEvents(element, 'crashed').pipe(map(() => {}));
      return { created: true, id, willNavigate$, crashed$, message$ };
    };
    // `destroy` runs before the handle is emitted, so the id is already free when the caller hears
    // of the failure. The shortened `url` must follow the spread to replace the full one.
    const fail = (failure: { url: string }): EmbeddedContentHandle => {
      this.logger.error('error while init webview', { ...failure, url: withoutQuery(failure.url) });
      this.destroy(id);
      return { created: false };
    };
    // An error page also finishes loading, and by then the id may be that of a second attempt.
    const isLive = () => this.elementOf(id) === element;
    // `filter` stands before `take`, so an event of a replaced element doesn't use up the single
    // outcome. Each branch has its own `take`, which lets a failure follow a success. Sharing
    // keeps `succeed` and `fail` from running once per concurrent subscriber.
    return merge(
      loaded$.pipe(filter(isLive), take(1), map(succeed)),
      loadFailures(element).pipe(filter(isLive), take(1), map(fail)),
    ).pipe(share());
  }

  override show(id: string, anchor: Element, observed?: Element): void {
    // `show` may be called again for a new anchor; without this the former watch would go on with
    // nobody able to end it.
    this.endFocusWatch(id);
    const element = this.elementOf(id);
    if (element) {
      // The path of the event names the element also when the click landed deeper inside it.
      const elsewhere$ = fromEvent(document, 'mouseup').pipe(filter((up) => !up.composedPath().includes(element)));
      this.focusWatches.set(
        id,
        elsewhere$.subscribe(() => element.blur()),
      );
    }
    super.show(id, anchor, observed);
  }

  /**
   * `destroy` in the base class calls this too, which is how the watch of a destroyed content
   * ends.
   */
  override hide(id: string): void {
    this.endFocusWatch(id);
    super.hide(id);
  }

  protected sendTo(element: GuestElement, type: string, payload: unknown): void {
    element.send(type, payload);
  }

  /**
   * Nobody awaits this, and the id is already forgotten, so errors end in the log and the element
   * is removed on every path. `wasClosed` is true without a question to the main process when not
   * graceful, its answer when graceful, and undefined when the attempt threw.
   */
  protected async close(element: GuestElement): Promise<void> {
    const { id: webviewId, pageId } = element;
    const isGraceful = element.getAttribute('data-graceful-close') === 'true';
    this.logger.info(`destroying webview with ID ${webviewId}, webContentsId: ${pageId}. GracefulClose: ${isGraceful}`);
    let wasClosed: boolean | undefined;
    try {
      if (!isGraceful) element.stop();
      wasClosed = !isGraceful || (await this.bridge.invoke(WebViewCommands.CloseWebView, pageId));
    } catch (error) {
      this.logger.error('failed to destroy webview', { webviewId, error });
    }
    element.remove();
    this.logger.info('removed webview', { webviewId, wasClosed });
  }

  private applyNavigationRules(element: GuestElement, options: EmbeddedContentOptions): void {
    const { label, allowedUrls, allowInsecureNavigation } = options;
    // `pageId` is read when the event comes, not when the rules are set.
    element.addEventListener('navigation-completed', () =>
      this.bridge.send(WebViewCommands.RegisterWebView, {
        label,
        webContentsId: element.pageId,
        allowInsecureNavigation,
      }),
    );
    // An empty list allows everything. With a list, an address matching no entry is stopped; it
    // opens outside if the user asked for it, and otherwise is dropped.
    element.addEventListener('will-navigate', (event) => {
      const { url, byUser } = event.detail;
      if (allowedUrls.length === 0 || allowedUrls.some((prefix) => beginsWithAddress(url, prefix))) return;
      event.preventDefault();
      if (!byUser) return;
      this.bridge
        .invoke(ShellCommands.OpenExternal, url)
        .catch((error) => this.logger.warn('failed to open a link of a webview', error));
    });
    element.addEventListener('navigation-started', ({ detail: { inPlace, url } }) =>
      this.bridge.send(WebViewCommands.UnregisterWebView, { isInPlace: inPlace, url }),
    );
  }

  /**
   * Does nothing for an id without a watch, so callers needn't check.
   */
  private endFocusWatch(id: string): void {
    this.focusWatches.get(id)?.unsubscribe();
    this.focusWatches.delete(id);
  }
}
