import { getCookie, getSessionId } from '../../model';
import { getStore, selectAppMode, selectEmailLanguage } from '../../state';

export enum HttpHeaderName {
  AcceptLanguage = 'Accept-Language',
  Authorization = 'Authorization',
  XClientHeader = 'X-Client-Header',
  XRequestID = 'X-Request-ID',
  XCorrelationID = 'X-Correlation-ID',
  ContentType = 'Content-Type',
}

/** A request that is never answered would keep the agent waiting for ever. */
const patienceMs = 60_000;
const slowestBytesPerMs = 10;

type HeaderRecord = Record<string, string>;

export function correlationIdHeader(id: string = crypto.randomUUID()): HeaderRecord {
  return { [HttpHeaderName.XCorrelationID]: id };
}

/** Anything but 2xx fails with the answer itself. */
export function succeeded(answer: Response): Response {
  if (!answer.ok) throw answer;
  return answer;
}

/** Nothing for a failure that is no answer, and for a body that is no JSON. */
export async function bodyOf(failure: unknown): Promise<unknown> {
  return failure instanceof Response
    ? failure
        .clone()
        .json()
        .catch(() => undefined)
    : undefined;
}

/** A page comes from something on the way, with any status: the service has said nothing. */
async function fromService(answer: Response): Promise<Response> {
  if (/^\s*</.test(await answer.clone().text())) throw new Error('A web page came in place of an answer.');
  return answer;
}

export class EmailHttpProvider {
  constructor(private readonly baseUrl: string) {}

  /** Looked up for every request, so that a new session's address holds at once and none follows a sign-out. */
  static getInstance(baseUrlCookie: string): EmailHttpProvider {
    const baseUrl = getCookie(baseUrlCookie);
    if (!baseUrl) throw new Error('The session has no e-mail services.');
    return new EmailHttpProvider(baseUrl);
  }

  getFullUrl(path: string): string {
    return `${this.baseUrl.replace(/\/$/, '')}/${path.replace(/^\//, '')}`;
  }

  getHeaders(extra?: HeaderRecord): HeaderRecord {
    const state = getStore()?.getState();
    if (!state) throw new Error('The session has ended.');
    return {
      [HttpHeaderName.AcceptLanguage]: selectEmailLanguage(state),
      [HttpHeaderName.Authorization]: getSessionId() ?? '',
      [HttpHeaderName.ContentType]: 'application/json;charset=UTF-8',
      [HttpHeaderName.XClientHeader]: selectAppMode(state) ?? '',
      [HttpHeaderName.XRequestID]: crypto.randomUUID(),
      ...correlationIdHeader(),
      ...extra,
    };
  }

  async sendRequest(method: string, { url, body, headers }: { url: string; body?: unknown; headers?: HeaderRecord }) {
    const content = JSON.stringify(body);
    const signal = AbortSignal.timeout(patienceMs + Math.ceil((content?.length ?? 0) / slowestBytesPerMs));
    const request = { method, headers: this.getHeaders(headers), body: content, signal };
    // A cached answer would be written to disk, with the customer's e-mail and the addresses' credentials in it.
    return succeeded(await fromService(await fetch(this.getFullUrl(url), { ...request, cache: 'no-store' })));
  }
}
