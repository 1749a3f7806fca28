/*
 * Searches what the application leaves behind, in its files, storage, cookies and page, for things
 * that must not stay there. Tokens and codes are gathered from the live exchanges with the
 * provider, then looked for once the product has quit. The last test covers the opposite case: a
 * user who didn't sign out finds their page again, while another user doesn't get it.
 */
import { createHash } from 'node:crypto';
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { apiClient, oauthClient } from '../service/client';
import { Home } from '../support/home';
import { launchProduct } from '../support/product';
import { startService } from '../support/service';
import { openLoginWindow, signIn, signInButton, signOut, submitLogin } from '../support/sign-in';
import { tracesIn } from '../support/traces';
import { expectPlace, startSignedOut, watchTokenRequests } from './stage';

test('no code, token, verifier or password is written to any file', async () => {
  const home = new Home();
  const userData = join(home.config, 'Orvane Kessa');
  mkdirSync(userData);
  // Started ahead of the product, because the code for the command line has to be issued first.
  const service = await startService(userData);
  onTestFinished(service.stop);
  const verifier = 'a-verifier-from-the-command-line-long-enough-for-pkce';
  // The provider gets this SHA-256 challenge and the product the plain verifier, so the two must
  // match when the code is exchanged.
  const code_challenge = createHash('sha256').update(verifier).digest('base64url');
  const redirect = await (await oauthClient(service)).redirectFor('agent', { code_challenge });
  const code = new URL(redirect).searchParams.get('code') ?? '';

  const { product, host } = await startSignedOut({
    home,
    args: [`--access-code=${code}`, '--code-verifier', verifier],
  });
  // Listens before the click, or the first exchange would be missed.
  const exchanges = watchTokenRequests(host);
  await host.click(signInButton);
  await expectPlace(host, '/main/chat');
  // The code from the command line was enough, so no login window was needed.
  expect(product.log()).not.toContain('[LoginWindow]');
  await signOut(host);

  const login = await openLoginWindow(product);
  await submitLogin(login, 'user', 'mistyped-password');
  await login.waitForSelector('[role=alert]');
  await submitLogin(login, 'user');
  await expectPlace(host, '/main/chat');
  // This start hands over to the running instance and exits. It brings one code as an argument and
  // another in the link's query, and both are searched for below.
  await launchProduct({ home, args: ['--access-code', 'further-code', 'orvane://chat/amara?code=linked-code'] }).exited;
  await expectPlace(host, '/main/chat/amara');
  await product.quit();

  const secrets = exchanges.flatMap((exchange) =>
    ['code', 'code_verifier', 'access_token', 'refresh_token', 'id_token'].map((name) => exchange[name] ?? ''),
  );
  // Two sign-ins with five values each make ten different secrets. Without this count, a failed
  // capture would leave little to search for and the test would pass.
  expect(new Set(secrets.filter(Boolean)).size).toBe(10);
  // Shows that the search does find a text that was written, so the empty result below means
  // something.
  expect(tracesIn(home, ['Authentication params'])).not.toEqual([]);
  expect(tracesIn(home, [...secrets, 'mistyped-password', 'further-code', 'linked-code'])).toEqual([]);
});

test('after a sign-out the next account finds nothing of the first', async () => {
  const { product, host, service } = await startSignedOut();
  const exchanges = watchTokenRequests(host);
  await signIn(product, 'supervisor');
  await service.control('message', { from: 'Quentin Marsh', text: 'For your eyes only' });
  await host.getByRole('link', { name: /Quentin Marsh/ }).click();
  await host.waitForSelector('app-conversation-view');
  const conversation = new URL(host.url()).pathname.split('/').at(-1) ?? '';
  const cookies = (await host.context().cookies()).map(({ value }) => value);
  expect(cookies).not.toEqual([]);

  await signOut(host);
  // The first exchange belongs to the supervisor, whose token must be refused once the sign-out
  // has reached the service.
  const firstUser = apiClient(service, exchanges[0]?.access_token ?? '');
  await expect.poll(async () => (await firstUser.request('ownContact')).status).toBe(401);

  await signIn(product, 'agent');
  await expect.poll(() => new URL(host.url()).pathname).toMatch(/\/main\/chat$/);
  // Waits for the second account's content, as a page still empty would pass the checks below
  // without proving anything.
  await host.waitForSelector('.unread');
  const privateTexts = ['Quentin Marsh', 'For your eyes only'];
  const kept = JSON.stringify([
    await host.innerHTML('body'),
    await host.evaluate(() => [{ ...localStorage }, { ...sessionStorage }]),
    await host.context().cookies(),
    product.stored(),
  ]);
  // The filter leaves the texts that were found, so a failure names them. An empty id or cookie
  // would count as found, since every string includes the empty one.
  expect([...privateTexts, conversation, ...cookies, 'blob:'].filter((text) => kept.includes(text))).toEqual([]);
  expect(JSON.stringify(product.stored())).not.toContain('supervisor');

  await product.quit();
  // The log names what was asked for, and a removed setting lingers in the page storage's journal. No history is kept.
  expect(
    tracesIn(product.home, [conversation, 'code_challenge']).filter((trace) => !/logs|Local ?Storage/.test(trace)),
  ).toEqual([]);
  expect(tracesIn(product.home, privateTexts)).toEqual([]);
});

test('the page that a user left without signing out awaits them, and nobody else', async () => {
  const { product, host } = await startSignedOut();
  await signIn(product);
  await host.click('.voicemails-tab button');
  // The route must be stored before the reload, or there would be nothing to return to.
  await expect.poll(() => product.stored().appLastRoute).toContain('voicemails');

  await host.reload();
  await signIn(product);
  await expectPlace(host, '/main/voicemails');
  await host.reload();
  // Another account signs in after the same kind of reload, and the route left by the first must
  // not apply to it.
  await signIn(product, 'agent');
  await expectPlace(host, '/main/chat');
});
