/*
 * Sends REST calls to the client proxy and unpacks the JSON envelopes that come back. The address
 * and the CORS switch sit on one module-level transport, not on the singleton, so the first
 * getInstance call must bring a config before a request can go out. The verb methods turn the
 * header record into wire headers, send the request, and let unwrap read the envelope and store a
 * session cookie found in it. A file POST is the exception: its raw response goes straight to the
 * caller.
 */
import { type ProxyEnvelope, proxyFilePrefix, proxyPrefix } from '#shared/contact-center/proxy';
import { isDevelopmentOrigin, pageGlobals, sessionCookieNames, setCookie } from '../model';
import { ProxyHttpTransport } from './proxy-transport';
import type { HeaderRecord } from './session-headers';

export interface GatewayConfig {
  /** Scheme and host. */
  clientProxyUrl: string;
  clientProxyPort: number | string;
}

export interface GatewayRequest {
  /** The backend's path, with its query. */
  url: string;
  headers?: HeaderRecord;
  /** The body. */
  options?: unknown;
  /**
   * Selects the file prefix for the path; in a POST it also makes the raw response the result,
   * with no envelope read.
   */
  isFile?: boolean;
  /** Of a sign-in exchange, whose session cookie is not the agent's. */
  isAuth?: boolean;
  /** The request may outlive the page. */
  keepalive?: boolean;
  /**
   * Added to the transport's limit of 60 seconds, so 30,000 lets a POST wait 90 seconds.
   */
  ringMs?: number;
}

const transport = new ProxyHttpTransport();

const proxyPath = (url: string, isFile?: boolean) => (isFile ? proxyFilePrefix : proxyPrefix) + url;

/**
 * Cookie stays among the others, but browsers drop that header from a fetch, so the value arrives
 * only through the Session header that get and post add.
 */
const allHeaders = ({ contentType, ...others }: HeaderRecord = {}) => ({ ...others, 'Content-Type': contentType });

/**
 * PUT and DELETE carry just these two headers; authorization and the correlation id are left out.
 */
const sessionOnly = ({ contentType, Cookie }: HeaderRecord = {}) => ({ Session: Cookie, 'Content-Type': contentType });

async function unwrap<Data>(response: Response, url: string, isAuth = false): Promise<ProxyEnvelope<Data>> {
  const envelope: ProxyEnvelope<Data> = await response.json();
  const { headers } = envelope;
  if (headers && isDevelopmentOrigin()) pageGlobals.lastRequest = { api: url, requestId: headers['X-Request-ID'] };
  // The last match wins, and its attributes are cut off: 'SESSION=a; Path=/' followed by
  // 'JSESSIONID=b; HttpOnly' gives 'JSESSIONID=b', name included.
  const cookie = headers?.['set-cookie']?.findLast((text) => /^(JSESSIONID|SESSION)/.test(text))?.split(';')[0];
  if (cookie && !isAuth) setCookie(sessionCookieNames.appSession, cookie);
  return envelope;
}

/** Every REST call goes through it to the client proxy. */
export class AppManager {
  private static instance?: AppManager;

  /**
   * Refuses undefined alone: null, 0 and an empty string pass.
   */
  static validateParams(message?: string, ...params: unknown[]): void {
    if (!message || params.length === 0) {
      throw new Error('To guard against undefined params, provide an error message and some params');
    }
    if (params.includes(undefined)) throw new Error(message);
  }

  static reset(): void {
    AppManager.instance = undefined;
  }

  /**
   * Once an instance exists, a config passed here is ignored; reset must come first for another
   * address to take effect.
   */
  static getInstance(config?: GatewayConfig): AppManager {
    if (AppManager.instance) return AppManager.instance;
    if (!config) throw new Error('You must supply a config the first time you get an instance of AppManager');
    transport.baseUrl = `${config.clientProxyUrl}:${config.clientProxyPort}`;
    AppManager.instance = new AppManager();
    return AppManager.instance;
  }

  getBaseUrl(): string {
    return transport.baseUrl;
  }

  enableCors(): void {
    transport.supportCors = true;
  }

  async get<Data>({ url, headers, isFile, isAuth }: GatewayRequest): Promise<ProxyEnvelope<Data>> {
    const sent = { ...allHeaders(headers), Session: headers?.Cookie };
    return unwrap(await transport.send({ method: 'GET', path: proxyPath(url, isFile), headers: sent }), url, isAuth);
  }

  post(request: GatewayRequest & { isFile: true }): Promise<Response>;
  post<Data>(request: GatewayRequest): Promise<ProxyEnvelope<Data>>;
  async post({ url, headers, options: body, isFile, ringMs }: GatewayRequest): Promise<Response | ProxyEnvelope> {
    // A missing cookie arrives from buildSessionHeaders as an empty string. Turning it into
    // undefined makes the transport leave the header out instead of sending it empty.
    const sent = { ...allHeaders(headers), Session: headers?.Cookie || undefined };
    const response = await transport.send({
      method: 'POST',
      path: proxyPath(url, isFile),
      headers: sent,
      body,
      ringMs,
    });
    return isFile ? response : unwrap(response, url);
  }

  async put<Data>({ url, headers, options: body }: GatewayRequest): Promise<ProxyEnvelope<Data>> {
    return unwrap(
      await transport.send({ method: 'PUT', path: proxyPath(url), headers: sessionOnly(headers), body }),
      url,
    );
  }

  async delete<Data>({ url, headers, options: body, keepalive }: GatewayRequest): Promise<ProxyEnvelope<Data>> {
    const request = { method: 'DELETE', path: proxyPath(url), headers: sessionOnly(headers), body, keepalive };
    return unwrap(await transport.send(request), url);
  }
}
