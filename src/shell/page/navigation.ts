import type { PageEvents } from '../api/page';
import type { Target } from '../browser/connection';
import { browserSchemes } from '../common/browser-schemes';
import type { Emitter } from '../emitter';
import type { ApplicationOrigin } from '../session/application-origin';
import { takeScheme } from '../session/schemes';
import { ApplicationFiles } from './application-files';
import { aborted, errorCode } from './load-errors';
import type { PageLink } from './page-link';
import type { PausedRequest } from './paused-request';

/** A load that the main process asked for. */
interface Load {
  url: string;
  headers?: Record<string, string>;
  isRequested: boolean;
  endedAtScheme: boolean;
  /** The documents that have come since it began. */
  loaderIds: Set<string>;
  whenStopped?(): void;
  abort?(error: Error): void;
}

/** Where a page is and where it may go. Addresses are the browser's here, and the main process's in every event. */
export class Navigation {
  /** A navigation has begun and has not asked the old document yet whether it may. */
  isStarting = false;
  private shownUrl = '';
  private isLoading = false;
  private frameId = '';
  private load?: Load;
  /** What will-navigate has allowed already, and the browser is about to request. */
  private allowedUrl?: string;
  private readonly files: ApplicationFiles;

  constructor(
    private readonly origin: ApplicationOrigin,
    private readonly events: Emitter<PageEvents>,
    private readonly link: PageLink,
    private readonly loaded: () => void,
  ) {
    this.files = new ApplicationFiles(origin);
  }

  get url(): string {
    return this.origin.fromShown(this.shownUrl);
  }

  attach(target: Target, frameId: string): Promise<unknown> {
    this.frameId = frameId;
    this.followTop(target);
    this.reportDocuments(target);
    return target.send('Network.enable', { maxTotalBufferSize: 0, maxResourceBufferSize: 0, maxPostDataSize: 0 });
  }

  async go(target: Target, address: string, headers?: Record<string, string>): Promise<void> {
    if (!URL.canParse(address)) throw new Error('net::ERR_INVALID_URL');
    const url = this.origin.toShown(new URL(address).href);
    if (url.startsWith('file:')) throw new Error('net::ERR_ACCESS_DENIED');
    if (this.origin.has(url) && !this.files.open(url)) throw new Error('net::ERR_FILE_NOT_FOUND');
    if (!browserSchemes.test(url)) throw new Error('net::ERR_UNKNOWN_URL_SCHEME');

    this.abort();
    const load: Load = { url, headers, isRequested: false, endedAtScheme: false, loaderIds: new Set() };
    this.load = load;
    void this.link.tell({ type: 'allow-unload' });
    try {
      const { errorText, loaderId } = await target.send('Page.navigate', { url });
      if (load.endedAtScheme) return;
      if (errorText || this.load !== load) throw new Error(errorText ?? aborted);
      if (!loaderId) return;
      // Not the load event: a page that navigates while it loads never has one.
      await new Promise<void>((resolve, reject) => {
        load.abort = reject;
        load.whenStopped = () => load.loaderIds.has(loaderId) && resolve();
        if (!this.isLoading) load.whenStopped();
      });
      // Or "back" would lead to the blank page that every window starts with.
      target.send('Page.resetNavigationHistory').catch(() => {});
    } finally {
      if (this.load === load) this.load = undefined;
    }
  }

  /** Fails the load that is under way. */
  abort(): void {
    this.load?.abort?.(new Error(aborted));
    this.load = undefined;
  }

  /** Decides about a jump of the page or of one of its frames. A scheme's handler is called here. */
  mayNavigate(url: string, fromTop: boolean): boolean {
    if (fromTop) this.isStarting = false;
    if (fromTop && !this.events.raise('will-navigate', this.origin.fromShown(url))) return false;
    if (!browserSchemes.test(url)) {
      takeScheme(url);
      return false;
    }
    this.allowedUrl = url;
    return true;
  }

  /** Takes every request to the application origin, and every document's request and response. */
  decide(request: PausedRequest): void {
    const { frameId, resourceType, redirectedRequestId } = request.details;
    const isTop = frameId === this.frameId;
    if (request.hasResponse) {
      this.decideResponse(request, isTop);
      return;
    }

    let ownLoad: Load | undefined;
    if (isTop && resourceType === 'Document' && !redirectedRequestId) {
      this.isStarting = false;
      if (this.load?.isRequested === false && this.load.url === request.url) ownLoad = this.load;
      // The page's script doesn't see every jump: not those that a foreign frame starts, or a dropped file.
      const isAllowed = ownLoad || request.url === this.allowedUrl || this.mayNavigate(request.url, true);
      this.allowedUrl = undefined;
      if (ownLoad) ownLoad.isRequested = true;
      if (!isAllowed) {
        request.fail('Aborted');
        return;
      }
    }

    if (isTop && resourceType === 'Document' && redirectedRequestId && !this.mayRedirect(request.url)) {
      request.fail('Aborted');
    } else if (!this.origin.has(request.url)) request.proceed(ownLoad?.headers);
    else void this.files.answer(request, ownLoad ? 'main process' : isTop ? 'top page' : 'frame');
  }

  private mayRedirect(url: string): boolean {
    return this.events.raise('will-redirect', this.origin.fromShown(url));
  }

  private decideResponse(request: PausedRequest, isTop: boolean): void {
    const { location } = request;
    if (location && !browserSchemes.test(location)) {
      const load = isTop ? this.load : undefined;
      request.fail('Aborted');
      const isTaken = (!isTop || this.mayRedirect(location)) && takeScheme(location);
      if (load) load.endedAtScheme = isTaken;
      return;
    }
    // Its first requests may come before the news that it is there.
    if (isTop && !location) this.files.topIs(request.url);
    request.proceed();
  }

  private followTop(target: Target): void {
    let hasNewDocument = false;
    target.on('Page.frameStartedNavigating', ({ frameId, navigationType }) => {
      if (frameId !== this.frameId || /sameDocument/i.test(navigationType)) return;
      this.isStarting = true;
      this.link.hold();
    });
    target.on('Page.frameRequestedNavigation', ({ frameId, disposition }) => {
      if (frameId === this.frameId && disposition === 'currentTab') this.isStarting = true;
    });
    target.on('Page.navigatedWithinDocument', ({ frameId, url }) => {
      if (frameId === this.frameId) this.shownUrl = url;
    });
    target.on('Page.frameNavigated', ({ frame }) => {
      if (frame.id !== this.frameId) return;
      this.shownUrl = frame.unreachableUrl ?? frame.url + (frame.urlFragment ?? '');
      this.files.topIs(this.shownUrl);
      this.isStarting = false;
      this.isLoading = true;
      this.load?.loaderIds.add(frame.loaderId);
      hasNewDocument = !frame.unreachableUrl;
    });
    target.on('Page.frameStoppedLoading', ({ frameId }) => {
      if (frameId !== this.frameId) return;
      this.files.topIs(this.shownUrl);
      this.isStarting = false;
      this.isLoading = false;
      this.link.release();
      this.load?.whenStopped?.();
      if (hasNewDocument) this.loaded();
      hasNewDocument = false;
    });
  }

  /** A document's request has the id of its loader. */
  private reportDocuments(target: Target): void {
    const requests = new Map<string, { loaderId: string; url: string; status?: number; statusText?: string }>();
    const frameOf = (loaderId: string) => [...requests].find(([, request]) => request.loaderId === loaderId);

    target.on('Network.requestWillBeSent', ({ type, frameId, loaderId, request }) => {
      if (type !== 'Document' || !frameId) return;
      requests.set(frameId, { loaderId, url: request.url + (request.urlFragment ?? '') });
    });
    target.on('Network.responseReceived', ({ requestId, response: { status, statusText } }) => {
      const [, request] = frameOf(requestId) ?? [];
      if (request) Object.assign(request, { status, statusText });
    });
    target.on('Network.loadingFailed', ({ requestId, errorText }) => {
      const [frameId, request] = frameOf(requestId) ?? [];
      if (!request) return;
      const url = this.origin.fromShown(request.url);
      this.events.raise('did-fail-load', errorCode(errorText), errorText, url, frameId === this.frameId);
    });
    target.on('Page.frameDetached', ({ frameId }) => requests.delete(frameId));
    target.on('Page.frameNavigated', ({ frame }) => {
      if (frame.id !== this.frameId || frame.unreachableUrl) return;
      const [, request] = frameOf(frame.loaderId) ?? [];
      this.events.raise('did-navigate', this.url, request?.status ?? -1, request?.statusText ?? '');
    });
  }
}
