import type { Target } from '../browser/connection';
import { aborted } from '../page/load-errors';
import type { PausedRequest } from '../page/paused-request';
import type { ApplicationOrigin } from '../session/application-origin';
import { allowFraming, forbidsFraming } from './framing-headers';

/** It has no scripts, and so does no harm in the process of the embedding page, where the browser may put it. */
const emptyPage = 'data:text/html,';

export interface NavigationListener {
  mayLeave(url: string): Promise<boolean>;
  started(url: string, inPlace: boolean): void;
  completed(url: string, status: number, statusText: string): void;
  finished(): void;
  failed(url: string, description: string): void;
}

interface Load {
  url: string;
  headers?: Record<string, string>;
  isRequested: boolean;
  hasDocument: boolean;
  end(failure?: string): void;
}

/**
 * Where a guest is and where it may go. Its frame starts out in the target of the embedding page, and gets one of its
 * own with its first document, so both are followed.
 */
export class GuestNavigation {
  url = '';
  private load?: Load;
  private current?: { url: string; loaderId: string; status: number; statusText: string; isStopped?: boolean };
  private loadingIn?: Target;
  /** What will-navigate has allowed already, and the browser is about to request. */
  private allowedUrl?: string;

  constructor(
    private readonly frameId: string,
    private readonly origin: ApplicationOrigin,
    private readonly listener: NavigationListener,
  ) {}

  follow(target: Target, until: AbortSignal): void {
    const { listener } = this;
    target.listen('Page.frameStartedNavigating', until, ({ frameId, url, loaderId, navigationType }) => {
      if (frameId !== this.frameId || /sameDocument/i.test(navigationType)) return;
      if (loaderId === this.current?.loaderId) return;
      this.current = { url, loaderId, status: 200, statusText: '' };
      listener.started(url, false);
    });
    target.listen('Page.navigatedWithinDocument', until, ({ frameId, url }) => {
      if (frameId !== this.frameId) return;
      this.url = url;
      listener.started(url, true);
    });
    target.listen('Page.frameNavigated', until, ({ frame }) => {
      if (frame.id !== this.frameId || frame.loaderId !== this.current?.loaderId) return;
      this.url = frame.unreachableUrl ?? frame.url + (frame.urlFragment ?? '');
      this.loadingIn = frame.unreachableUrl ? undefined : target;
      if (frame.unreachableUrl) return;
      if (this.load) this.load.hasDocument = true;
      listener.completed(this.url, this.current.status, this.current.statusText);
    });
    target.listen('Page.frameStoppedLoading', until, ({ frameId }) => {
      if (frameId !== this.frameId || target !== this.loadingIn) return;
      this.loadingIn = undefined;
      listener.finished();
      if (this.load?.hasDocument) this.load.end();
    });
    // A document's request has the id of its loader.
    target.listen('Network.loadingFailed', until, ({ requestId, errorText }) => {
      if (requestId === this.current?.loaderId && errorText !== aborted) this.fail(this.current.url, errorText);
    });
  }

  go(embedder: Target, address: string, headers?: Record<string, string>): Promise<void> {
    this.abort();
    return new Promise((resolve, reject) => {
      const url = URL.canParse(address) ? new URL(address).href : address;
      const end = (failure?: string) => {
        this.load = undefined;
        if (failure) reject(new Error(failure));
        else resolve();
      };
      const load: Load = { url, headers, isRequested: false, hasDocument: false, end };
      const fail = (description?: string) => description && this.load === load && this.fail(url, description);
      this.load = load;
      if (url !== emptyPage && !this.isWebAddress(url)) {
        fail('net::ERR_ACCESS_DENIED');
        return;
      }
      embedder.send('Page.navigate', { url, frameId: this.frameId }).then(
        ({ errorText, loaderId }) => (errorText || loaderId || this.load !== load ? fail(errorText) : end()),
        () => fail(aborted),
      );
    });
  }

  /** Ends the load that is under way. A response that is still awaited will be dropped. */
  stop(): void {
    if (this.current) this.current.isStopped = true;
    this.abort();
  }

  abort(): void {
    this.load?.end(aborted);
  }

  crashed(): void {
    if (this.load) this.fail(this.load.url, aborted);
  }

  /** Decides about a jump that the guest or the user began. */
  async mayNavigate(url: string): Promise<boolean> {
    const isAllowed = !this.origin.has(url) && (await this.listener.mayLeave(url)) && this.isWebAddress(url);
    if (isAllowed) this.allowedUrl = url;
    return isAllowed;
  }

  /** Takes the request and the response of every document, also of the guest's own frames. */
  async decide(request: PausedRequest): Promise<void> {
    const { frameId, redirectedRequestId } = request.details;
    const isGuest = frameId === this.frameId;
    if (!this.isWebAddress(request.location ?? request.url)) return request.fail('Aborted');
    if (isGuest && request.hasResponse) return this.decideResponse(request);
    if (!isGuest || redirectedRequestId) return request.proceed();

    const { load, allowedUrl } = this;
    this.allowedUrl = undefined;
    if (load?.isRequested === false && load.url === request.url) {
      load.isRequested = true;
      return request.proceed(load.headers);
    }
    // The guest's script doesn't see every jump: not those that a foreign frame starts, or a step back.
    if (request.url === allowedUrl || (await this.listener.mayLeave(request.url))) request.proceed();
    else request.fail('Aborted');
  }

  private async decideResponse(request: PausedRequest): Promise<void> {
    const { responseStatusCode: status, responseStatusText = '', responseHeaders = [] } = request.details;
    if (this.current?.isStopped) return request.fail('Aborted');
    if (request.location || !status) return request.proceed();
    if (this.current) Object.assign(this.current, { status, statusText: responseStatusText });
    if (forbidsFraming(responseHeaders)) await request.replaceHeaders(allowFraming(responseHeaders));
    else request.proceed();
  }

  private isWebAddress(url: string): boolean {
    return /^https?:/.test(url) && !this.origin.has(url);
  }

  private fail(url: string, description: string): void {
    // The same failure may come both as an answer and as an event.
    this.current = undefined;
    this.loadingIn = undefined;
    this.listener.failed(url, description);
    this.load?.end(description);
  }
}
