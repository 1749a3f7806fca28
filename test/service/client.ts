/*
 * Helpers through which the service tests sign in, call endpoints and listen to events. `signIn`
 * runs the whole authorization code flow of `oauthClient` and returns the access token, which
 * `apiClient` and `openEvents` then present. Addresses come in two forms: `origin` is what the
 * service calls itself, `nodeOrigin` is where the requests are really sent, and the helpers
 * translate between them.
 */
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import * as oauth from 'oauth4webapi';
import { expect, onTestFinished } from 'vitest';
import { WebSocket } from 'ws';
import {
  type AnswerOf,
  type EndpointName,
  endpointPath,
  endpoints,
  type PathArgument,
} from '#shared/service-api/endpoints';
import { eventsPath } from '#shared/service-api/events';
import { scopes } from '#shared/service-api/scopes';
import { applicationOrigin } from '../../service/http/origins';
import { client } from '../../service/provider/client';
import { type LocalService, startService } from '../support/service';

export async function serviceForThisTest() {
  const service = await startService();
  // Registers with the running test, so this must be called from within one; the service is
  // stopped even when the test fails.
  onTestFinished(service.stop);
  return service;
}

/** A standard OAuth client, with just enough of a browser to get through the sign-in page. */
export async function oauthClient({ origin, nodeOrigin }: LocalService) {
  const cookies = new Map<string, string>();
  // Takes full addresses as well as the relative ones found in redirects. `origin` is cut off and
  // the remaining path resolved against `nodeOrigin`.
  const reach = (url: string, init?: object) => fetch(new URL(url.replace(origin, ''), nodeOrigin), init);
  const options = {
    [oauth.allowInsecureRequests]: true,
    // As the application's page would: the answer is of use only when its origin may read it.
    async [oauth.customFetch](url: string, init: { headers: Record<string, string> }) {
      const response = await reach(url, { ...init, headers: { ...init.headers, origin: applicationOrigin } });
      expect(response.headers.get('access-control-allow-origin')).toBe(applicationOrigin);
      return response;
    },
  };
  // Stays in the `origin` form, since discovery compares it with the issuer the service names.
  // Only the fetch below it goes to `nodeOrigin`.
  const issuer = new URL(`${origin}/user`);
  const server = await oauth.processDiscoveryResponse(issuer, await oauth.discoveryRequest(issuer, options));
  const self = { client_id: client.id };
  const proof = oauth.ClientSecretPost(client.secret);
  // One verifier per client: its hash goes into the authorization address and the verifier itself
  // into the exchange. They must belong together unless a test passes another on purpose.
  const verifier = oauth.generateRandomCodeVerifier();

  // Given parameters come last and replace the defaults. With another `state`, `exchange` would
  // reject the redirect, as it expects `my-state`.
  async function authorizationUrl(parameters: Record<string, string> = {}): Promise<string> {
    const query = new URLSearchParams({
      ...self,
      response_type: 'code',
      redirect_uri: client.redirectUri,
      scope: ['openid', 'profile', 'email', ...Object.values(scopes)].join(' '),
      state: 'my-state',
      code_challenge: createHash('sha256').update(verifier).digest('base64url'),
      code_challenge_method: 'S256',
      ...parameters,
    });
    return `${server.authorization_endpoint?.replace(nodeOrigin, origin)}?${query}`;
  }

  /** Follows redirects up to a page or to the application's scheme, and tells where it ended. */
  async function browse(url: string, form?: Record<string, string>): Promise<string> {
    if (url.startsWith(client.redirectUri)) return url;
    // Redirects are followed by hand, because each hop may set cookies that the next one needs and
    // `fetch` keeps none.
    const response = await reach(url, {
      redirect: 'manual',
      headers: { cookie: [...cookies.values()].join('; ') },
      ...(form && { method: 'POST', body: new URLSearchParams(form) }),
    });
    // Keeps only the part before the first semicolon, under its name: `a=1; Path=/` is stored as
    // `a=1` under `a`. A later cookie of that name replaces it.
    for (const [pair = ''] of response.headers.getSetCookie().map((cookie) => cookie.split(';'))) {
      cookies.set(pair.slice(0, pair.indexOf('=')), pair);
    }
    const next = response.headers.get('location');
    return next ? browse(next) : url;
  }

  // The inner `browse` ends at the sign-in page and gives its address, and the outer one posts the
  // form there. The password equals the login. Cookies are cleared first, so an earlier sign-in
  // cannot skip the page.
  async function redirectFor(login: string, parameters?: Record<string, string>): Promise<string> {
    cookies.clear();
    return browse(await browse(await authorizationUrl(parameters)), { login, password: login });
  }

  async function exchange(redirect: string, codeVerifier = verifier) {
    const answer = oauth.validateAuthResponse(server, self, new URL(redirect), 'my-state');
    const request = [server, self, proof, answer, client.redirectUri, codeVerifier, options] as const;
    return oauth.processAuthorizationCodeResponse(server, self, await oauth.authorizationCodeGrantRequest(...request));
  }

  async function refresh(token = '') {
    const response = await oauth.refreshTokenGrantRequest(server, self, proof, token, options);
    return oauth.processRefreshTokenResponse(server, self, response);
  }

  async function revoke(token = '') {
    await oauth.processRevocationResponse(await oauth.revocationRequest(server, self, proof, token, options));
  }

  return { authorizationUrl, browse, redirectFor, exchange, refresh, revoke };
}

export async function signIn(service: LocalService, login: string, parameters?: Record<string, string>) {
  const { exchange, redirectFor } = await oauthClient(service);
  return (await exchange(await redirectFor(login, parameters))).access_token;
}

export function apiClient({ nodeOrigin }: LocalService, token: string) {
  const send = (method: string, path: string, body?: object) =>
    fetch(nodeOrigin + path, {
      method,
      headers: { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' },
      body: body && JSON.stringify(body),
    });
  const request = <Name extends EndpointName>(name: Name, ...values: PathArgument<Name>) =>
    send(endpoints[name].method, endpointPath(name, ...values));

  // Insists on status 200 and gives the typed answer. Tests that expect a refusal use `request` or
  // `send`, which leave the status to them.
  async function ask<Name extends EndpointName>(name: Name, ...values: PathArgument<Name>): Promise<AnswerOf<Name>> {
    const response = await request(name, ...values);
    expect(response.status).toBe(200);
    return response.json();
  }

  return { send, request, ask };
}

/**
 * Opens the events socket and greets; `received` fills with the events, or with their text when that is no JSON.
 * Signs of life are left out.
 */
export async function openEvents({ port }: LocalService, accessToken: unknown, origin?: string) {
  const socket = new WebSocket(`ws://127.0.0.1:${port}${eventsPath}`, { origin });
  const received: unknown[] = [];
  socket.on('message', (data) => {
    // Plain text has no `type`, so it passes the check for `alive` and is kept as it is.
    const event = String(data).startsWith('{') ? JSON.parse(String(data)) : String(data);
    if (event.type !== 'alive') received.push(event);
  });
  // Listens from the start, so the close code is not missed however early the service hangs up.
  const closed = new Promise<number>((resolve) => socket.on('close', resolve));
  await once(socket, 'open');
  socket.send(JSON.stringify({ type: 'authenticate', accessToken }));
  // Waits for the first message or for the close, since a refused greeting may bring no message.
  // The collecting listener was added earlier and runs first, so that message has been handled by
  // the time the caller continues.
  await Promise.race([once(socket, 'message'), closed]);
  return { received, closed };
}
