/*
 * Takes the part of an OAuth client: it obtains, refreshes and revokes tokens, and checks what
 * each token opens in the API and on the events socket. The service is shared and never reset, so
 * the tests make their own sign-ins and revoke no others. Requests show a bad token by their
 * status, sockets by the code they are closed with.
 */
import { getValidatedIdTokenClaims } from 'oauth4webapi';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { unauthorizedCloseCode } from '#shared/service-api/events';
import { scopes } from '#shared/service-api/scopes';
import { startService } from '../support/service';
import { apiClient, oauthClient, openEvents, signIn } from './client';

let service: Awaited<ReturnType<typeof startService>>;
let oauth: Awaited<ReturnType<typeof oauthClient>>;
beforeAll(async () => {
  service = await startService();
  oauth = await oauthClient(service);
});
afterAll(() => service.stop());

/**
 * Tells the state of a token: 200 when it opens the features, 401 when it is not valid, 403 when
 * it lacks the scope.
 */
const statusWith = async (token: string) => (await apiClient(service, token).request('features')).status;

test.each<Record<string, string>>([
  {},
  { prompt: 'consent', scope: `openid profile offline_access ${scopes.userProfile}` },
])('a code flow gives tokens that are refreshed until they are revoked: %o', async (parameters) => {
  const tokens = await oauth.exchange(await oauth.redirectFor('agent', parameters));
  expect(getValidatedIdTokenClaims(tokens)).toMatchObject({ sub: 'agent', name: 'Sam Okafor' });
  expect(await statusWith(tokens.access_token)).toBe(200);

  const renewed = await oauth.refresh(tokens.refresh_token);
  expect(await statusWith(renewed.access_token)).toBe(200);

  await oauth.revoke(renewed.refresh_token);
  // Revoking the refresh token also ends the access token that was issued with it.
  expect(await statusWith(renewed.access_token)).toBe(401);
  await expect(oauth.refresh(renewed.refresh_token)).rejects.toMatchObject({ error: 'invalid_grant' });
});

test('a code needs PKCE, its own verifier, and works once', async () => {
  // Cuts everything from the first `code_challenge` parameter to the end of the address, including
  // the challenge method if it follows.
  const withoutPkce = (await oauth.authorizationUrl()).replace(/&code_challenge.*/, '');
  expect(await oauth.browse(withoutPkce)).toMatch(/^orvane:\/\/ststoken\?error=invalid_request/);

  const redirect = await oauth.redirectFor('user');
  // 43 characters is the shortest length PKCE allows, so this verifier is well formed but wrong.
  // The failed attempt must not use up the code, which the next line exchanges successfully.
  await expect(oauth.exchange(redirect, 'x'.repeat(43))).rejects.toMatchObject({ error: 'invalid_grant' });
  await oauth.exchange(redirect);
  await expect(oauth.exchange(redirect)).rejects.toMatchObject({ error: 'invalid_grant' });
});

test('a name that is no account gets no code, although it equals its password', async () => {
  // Still being on the sign-in page means that no redirect with a code took place.
  expect(await oauth.redirectFor('amara')).toContain('/user/sign-in/');
});

test('a token opens only what its scopes name', async () => {
  const token = await signIn(service, 'user', { scope: `openid ${scopes.accountSettings}` });
  const api = apiClient(service, token);
  const [logo] = (await api.ask('accountSettings')).items;

  expect((await api.request('features')).status).toBe(403);
  // The address comes from settings that the token may read, yet fetching the logo itself needs
  // another scope.
  expect((await api.send('GET', new URL(logo?.value ?? '').pathname)).status).toBe(403);
  // The socket does open and is then closed with a code, so the client can learn the reason.
  expect(await (await openEvents(service, token)).closed).toBe(unauthorizedCloseCode);
});

// The number checks a token that is not even a string: the socket gets it as it is, while the
// request needs it as text.
test.each(['', 'forged', 42])('the token %o opens nothing', async (token) => {
  expect(await statusWith(String(token))).toBe(401);
  expect(await (await openEvents(service, token)).closed).toBe(unauthorizedCloseCode);
});

test('revoking closes the events socket of that sign-in, and no other', async () => {
  const tokens = await oauth.exchange(await oauth.redirectFor('user'));
  const revoked = await openEvents(service, tokens.access_token);
  // The same account signs in a second time, which shows that revoking concerns one sign-in and
  // not the user.
  const other = await openEvents(service, await signIn(service, 'user'));

  await oauth.revoke(tokens.refresh_token);
  expect(await revoked.closed).toBe(unauthorizedCloseCode);
  // An event that still arrives proves that the other socket is open.
  await service.control('voicemail');
  await expect.poll(() => other.received).toMatchObject([{ type: 'ready' }, { type: 'voicemail' }]);
});
