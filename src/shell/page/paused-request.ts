import type { Protocol } from 'devtools-protocol';
import type { Target } from '../browser/connection';

// The browser forgets a request whose page has moved on, and then refuses every answer to it.
const unlessForgotten = () => {};

function headerList(headers: Record<string, string>): Protocol.Fetch.HeaderEntry[] {
  return Object.entries(headers).map(([name, value]) => ({ name, value }));
}

/** Has the browser hold what the shell answers itself, and every document's request and response. */
export function pauseRequests(target: Target, applicationOrigin: string, queryUrl: string): Promise<unknown> {
  return target.send('Fetch.enable', {
    patterns: [
      { urlPattern: `${applicationOrigin}/*` },
      { urlPattern: queryUrl },
      { resourceType: 'Document' },
      { resourceType: 'Document', requestStage: 'Response' },
    ],
  });
}

/** A request that the browser holds, before it is sent or with its response, until it is told what to do. */
export class PausedRequest {
  constructor(
    private readonly target: Target,
    readonly details: Protocol.Fetch.RequestPausedEvent,
  ) {}

  get url(): string {
    return this.details.request.url + (this.details.request.urlFragment ?? '');
  }

  get hasResponse(): boolean {
    return this.details.responseStatusCode !== undefined || this.details.responseErrorReason !== undefined;
  }

  /** Where the response redirects to. */
  get location(): string | undefined {
    const { responseStatusCode = 0, responseHeaders = [] } = this.details;
    const value = responseHeaders.find(({ name }) => name.toLowerCase() === 'location')?.value;
    const isRedirect = responseStatusCode >= 300 && responseStatusCode < 400;
    return isRedirect && value && URL.canParse(value, this.url) ? new URL(value, this.url).href : undefined;
  }

  proceed(moreHeaders?: Record<string, string>): void {
    const { requestId, request } = this.details;
    const headers = moreHeaders && headerList({ ...request.headers, ...moreHeaders });
    this.target.send('Fetch.continueRequest', { requestId, headers }).catch(unlessForgotten);
  }

  /** "Aborted" leaves the old page standing. */
  fail(errorReason: 'Aborted' | 'AccessDenied' | 'Failed'): void {
    this.target.send('Fetch.failRequest', { requestId: this.details.requestId, errorReason }).catch(unlessForgotten);
  }

  /** The browser heeds other headers only in a response that is made anew, so this waits for the whole body. */
  async replaceHeaders(responseHeaders: Protocol.Fetch.HeaderEntry[]): Promise<void> {
    const { requestId, responseStatusCode: responseCode = 200 } = this.details;
    try {
      const { body, base64Encoded } = await this.target.send('Fetch.getResponseBody', { requestId });
      const encoded = base64Encoded ? body : Buffer.from(body).toString('base64');
      await this.target.send('Fetch.fulfillRequest', { requestId, responseCode, responseHeaders, body: encoded });
    } catch {
      this.fail('Failed');
    }
  }

  fulfill(responseCode: number, headers: Record<string, string>, body: Buffer): void {
    this.target
      .send('Fetch.fulfillRequest', {
        requestId: this.details.requestId,
        responseCode,
        responseHeaders: headerList(headers),
        body: body.toString('base64'),
      })
      .catch(unlessForgotten);
  }
}
