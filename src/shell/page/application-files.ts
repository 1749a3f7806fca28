import { readFile } from 'node:fs/promises';
import { type ApplicationOrigin, contentTypeOf } from '../session/application-origin';
import type { PausedRequest } from './paused-request';

/** Answers one window's requests to the application origin: only its top page's, and only while that is ours. */
export class ApplicationFiles {
  private openedPage?: string;
  private topIsOurs = false;

  constructor(private readonly origin: ApplicationOrigin) {}

  /** The main process is about to load an application page. False when there is none for the address. */
  open(url: string): boolean {
    this.openedPage = this.origin.fileOf(url) ?? this.openedPage;
    return this.openedPage !== undefined;
  }

  /** The top page has this address, or will have in a moment. */
  topIs(url: string): void {
    this.topIsOurs = this.origin.has(url);
  }

  async answer(request: PausedRequest, from: 'main process' | 'top page' | 'frame'): Promise<void> {
    const isPage = request.details.resourceType === 'Document';
    if (from === 'frame' || (from === 'top page' && !this.topIsOurs)) {
      request.fail(isPage && from === 'top page' ? 'Aborted' : 'AccessDenied');
      return;
    }
    // A route that the page made with `pushState` names no file.
    const file = this.origin.fileOf(request.url) ?? (isPage ? this.openedPage : undefined);
    const body = file && (await readFile(file).catch(() => undefined));
    if (isPage) this.topIs(request.url);
    if (body) request.fulfill(200, { 'Content-Type': contentTypeOf(file), 'Content-Length': `${body.length}` }, body);
    else request.fulfill(404, { 'Content-Type': 'text/plain' }, Buffer.from('Not found'));
  }
}
