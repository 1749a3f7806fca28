import { throwErrorResponse } from './error-response';

export interface ProxyRequest {
  method: string;
  path: string;
  headers: Record<string, string | undefined>;
  body?: unknown;
  keepalive?: boolean;
}

export class ProxyHttpTransport {
  baseUrl = '';
  supportCors = false;

  async send({ method, path, headers, body, keepalive }: ProxyRequest): Promise<Response> {
    const allHeaders = { ...headers, 'x-forwarded-domain': this.supportCors ? location.hostname : undefined };
    const response = await fetch(this.baseUrl + path, {
      method,
      headers: Object.entries(allHeaders).filter((header): header is [string, string] => header[1] !== undefined),
      body: JSON.stringify(body),
      credentials: this.supportCors ? 'include' : 'same-origin',
      // The addresses hold the session id, and the browser's cache is a file.
      cache: 'no-store',
      keepalive,
    });
    return response.status >= 400 ? throwErrorResponse(response) : response;
  }
}
