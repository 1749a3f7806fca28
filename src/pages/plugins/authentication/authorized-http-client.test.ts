/*
 * Tests how AuthorizedHttpClient and a real Session share the renewal of tokens, the repetition of
 * refused requests and the end of the session. setUp numbers the tokens by generation and lets a
 * function decide the status for each token, so a test can tell which token a request carried and
 * how often the provider was asked.
 */
import { HttpClient, HttpErrorResponse, type HttpRequest, HttpResponse } from '@angular/common/http';
import { defer, firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AuthorizedHttpClient } from './authorized-http-client';
import type { Tokens } from './openid-client';
import { Session } from './session';
import { SignInFailure } from './sign-in-failure';

const hour = 3_600_000;
const tokensOf = (generation: number, lifetime = hour): Tokens => ({
  accessToken: `access-${generation}`,
  refreshToken: `refresh-${generation}`,
  expiresAt: Date.now() + lifetime,
});

/** @param statusFor What the service answers to a token. */
function setUp(statusFor: (token: string) => number, lifetime = hour) {
  let generation = 0;
  const provider = { refresh: vi.fn(async (_token: string) => tokensOf(++generation)), revoke: vi.fn(async () => {}) };
  const onExpired = vi.fn();
  const session = new Session(provider, tokensOf(0, lifetime), onExpired);
  // Built on a bare handler, without interceptors or a testing backend. The answer's body is the
  // token that was sent, which is what get resolves to.
  const http = new HttpClient({
    handle: ({ headers }: HttpRequest<unknown>) =>
      defer(async () => {
        const token = headers.get('Authorization')?.replace('Bearer ', '') ?? '';
        const status = statusFor(token);
        if (status !== 200) throw new HttpErrorResponse({ status });
        return new HttpResponse({ body: token });
      }),
  });
  // The session stays in place even after onExpired, as it does in the application while somebody
  // is at work.
  const client = new AuthorizedHttpClient(http, { authenticationErrors: [401], maxReloginAttempts: 2 }, () => session);
  return { provider, onExpired, session, get: () => firstValueFrom(client.get('/me')) };
}

// In the first case the token has one second left and is replaced before anything is sent. In the
// second, all three requests are sent with access-0, refused, and repeated with access-1.
test.each([
  ['is about to end', () => 200, 1000],
  ['is refused', (token: string) => (token === 'access-0' ? 401 : 200), hour],
])('requests share one renewal of a token that %s', async (_case, statusFor, lifetime) => {
  const { get, provider } = setUp(statusFor, lifetime);
  expect(await Promise.all([get(), get(), get()])).toEqual(['access-1', 'access-1', 'access-1']);
  expect(provider.refresh.mock.calls).toEqual([['refresh-0']]);
});

// With two renewals allowed, access-0, access-1 and access-2 are refused in turn before the
// session ends. A provider that is merely down fails the request but leaves the session alive, and
// a 500 does not even lead to a renewal.
test.each([
  { when: 'the service refuses every new token', status: 401, renewals: 2, ends: true },
  { when: 'the provider refuses to renew', status: 401, reason: 'expired' as const, renewals: 1, ends: true },
  { when: 'the provider is down', status: 401, reason: 'unavailable' as const, renewals: 1, ends: false },
  { when: 'the service fails otherwise', status: 500, renewals: 0, ends: false },
])('when $when, the request fails; the session ends: $ends', async ({ status, reason, renewals, ends }) => {
  const { get, provider, onExpired } = setUp(() => status);
  if (reason) provider.refresh.mockRejectedValue(new SignInFailure(reason, ''));
  await expect(get()).rejects.toBeDefined();
  expect(provider.refresh).toHaveBeenCalledTimes(renewals);
  expect(onExpired).toHaveBeenCalledTimes(ends ? 1 : 0);
});

test('a session that outlasts the service’s refusal sends each request once, until the service takes a token again', async () => {
  const statusFor = vi.fn((_token: string) => 401);
  const { get, provider, onExpired, session } = setUp(statusFor);
  for (let request = 0; request < 3; request++) await expect(get()).rejects.toMatchObject({ reason: 'expired' });
  expect(provider.refresh).toHaveBeenCalledTimes(2);
  // The first request is sent three times, with two renewals in between. The other two find the
  // session's refusal and are sent once each, which makes 3 + 1 + 1 = 5.
  expect(statusFor).toHaveBeenCalledTimes(5);

  statusFor.mockReturnValue(200);
  // A successful answer makes the client call accept, after which expire has no refusal left to
  // report.
  await get();
  onExpired.mockClear();
  session.expire();
  expect(onExpired).not.toHaveBeenCalled();
});

test('a sign-out during a renewal revokes the new tokens, and sends no request with them', async () => {
  const statusFor = vi.fn(() => 200);
  const { get, provider, session } = setUp(statusFor, 0);
  // The lifetime of 0 makes this request wait for a renewal. The expectation is attached before
  // the session ends, so that the rejection does not go unhandled.
  const request = expect(get()).rejects.toThrow('signed out');
  await session.end();
  await request;
  expect(provider.revoke).toHaveBeenCalledWith(expect.objectContaining({ refreshToken: 'refresh-1' }));
  expect(statusFor).not.toHaveBeenCalled();
});
