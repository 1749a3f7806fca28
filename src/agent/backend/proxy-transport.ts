import { throwErrorResponse } from './error-response';

/** A request that is never answered would keep the agent waiting for ever. */
const patienceMs = 60_000;

export interface ProxyRequest {
  method: string;
  path: string;
  headers: Record<string, string | undefined>;
  body?: unknown;
  keepalive?: boolean;
  /** How long a phone may ring before the answer comes. */
  ringMs?: number;
}

export class ProxyHttpTransport {
  baseUrl = '';
  supportCors = false;

  async send({ method, path, headers, body, keepalive, ringMs = 0 }: ProxyRequest): Promise<Response> {
    const allHeaders = { ...headers, 'x-forwarded-domain': this.supportCors ? location.hostname : undefined };
    const response = await fetch(this.baseUrl + path, {
      method,
      headers: Object.entries(allHeaders).filter((header): header is [string, string] => header[1] !== undefined),
      // The backend takes a missing value, but refuses `null`, which some of its own answers hold.
      body: JSON.stringify(body, (_name, value) => value ?? undefined),
      credentials: this.supportCors ? 'include' : 'same-origin',
      // The addresses hold the session id, and the browser's cache is a file.
      cache: 'no-store',
      keepalive,
      signal: AbortSignal.timeout(patienceMs + ringMs),
    });
    return response.status >= 400 ? throwErrorResponse(response) : response;
  }
}
