import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Page } from 'playwright-core';
import { expect, onTestFinished, test } from 'vitest';
import { oauthClient } from '../service/client';
import { agentIsConnected, centerOf } from '../support/contact-center';
import type { RunningProduct } from '../support/product';
import type { LocalService } from '../support/service';
import { openLoginWindow, signIn, signInButton, submitLogin } from '../support/sign-in';
import { expectOnlyMainWindow, expectPlace, noticeOf, startSignedOut, watchTokenRequests, windowsOf } from './stage';

/** Opens the login window, and gets the redirect with which the provider would end that very sign-in. */
async function beginSignIn(product: RunningProduct, service: LocalService) {
  const login = await openLoginWindow(product);
  const { entries } = await (await login.context().newCDPSession(login)).send('Page.getNavigationHistory');
  const request = new URL(entries.at(-1)?.userTypedURL ?? '').searchParams;
  const redirect = await (await oauthClient(service)).redirectFor('user', Object.fromEntries(request));
  return { login, redirect };
}

const jump = (login: Page, address: string) =>
  login.evaluate((url) => void setTimeout(() => location.assign(url)), address);

test('a wrong password is explained in the login window, where the right one then signs in', async () => {
  const { product, host } = await startSignedOut();
  const login = await openLoginWindow(product);
  await submitLogin(login, 'user', 'wrong');
  expect(await login.innerText('[role=alert]')).toContain('incorrect');
  await submitLogin(login, 'user');
  await expectPlace(host, '/main/chat');
  await expectOnlyMainWindow(product);
});

test.each(['down', '500'] as const)('a provider that turns %s in the login window leads back', async (kind) => {
  const { product, host, service } = await startSignedOut();
  const login = await openLoginWindow(product);
  await service.control('outage', { kind, area: 'provider' });
  await submitLogin(login, 'user');
  await host.waitForURL(/authentication\/failed/);
  await noticeOf(host).toContain('can’t be reached');
  await expectOnlyMainWindow(product);

  await service.control('outage', { kind: 'off' });
  await expectPlace(await signIn(product), '/main/chat');
});

test.each([
  ['fails', 'http://127.0.0.1:1/'],
  ['is answered with 500', '{origin}/user-profile/v1/features'],
])('a login window whose first page %s never shows', async (_case, address) => {
  const { product, service } = await startSignedOut();
  await service.control('outage', { kind: '500', area: 'api' });
  const redirectUrl = address.replace('{origin}', service.origin);
  await product.notify('authentication:on-authenticating', { isLogin: true, redirectUrl });
  await expect.poll(() => product.log()).toContain('[LoginWindow] close and destroy window');
  await expectOnlyMainWindow(product);
  expect(product.log()).not.toContain('minimizing window');
});

test('the login window has a way back even from a page of nonsense', async () => {
  const { product, host, service } = await startSignedOut();
  const login = await openLoginWindow(product);
  await service.control('outage', { kind: 'nonsense', area: 'provider' });
  await submitLogin(login, 'user');
  await login.getByText('Please hold the line').waitFor();
  await login.click('nav', { noWaitAfter: true }).catch(() => {});

  await expectOnlyMainWindow(product);
  await expect.poll(() => host.innerText(signInButton)).toBe('Sign in');
});

test('a picture that never comes holds up neither the login window nor its way back', async () => {
  const { product } = await startSignedOut();
  const server = createServer(({ url }, response) => {
    if (url === '/') response.setHeader('Content-Type', 'text/html').end('<h1>Sign in</h1><img src="/tracker">');
  });
  onTestFinished(() => void server.close().closeAllConnections());
  await once(server.listen(0, '127.0.0.1'), 'listening');
  const redirectUrl = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`;
  await product.notify('authentication:on-authenticating', { isLogin: true, redirectUrl });

  const login = await product.page(redirectUrl);
  await expect.poll(() => windowsOf(product)).toMatchObject({ login: { visible: true }, main: { visible: false } });
  await login.click('nav', { noWaitAfter: true }).catch(() => {});
  await expectOnlyMainWindow(product);
});

test("a hidden frame that can't load ends no sign-in", async () => {
  const { product, host, service } = await startSignedOut();
  const login = await openLoginWindow(product);
  await service.control('outage', { kind: 'down', area: 'api' });
  const failure = login.waitForEvent('requestfailed');
  await login.evaluate(() => {
    const frame = Object.assign(document.createElement('iframe'), { src: '/user-profile/v1/features', hidden: true });
    document.body.append(frame);
  });
  await failure;
  await service.control('outage', { kind: 'off' });
  await submitLogin(login, 'user');
  await expectPlace(host, '/main/chat');
});

test('Escape leaves a login page that never finishes loading', async () => {
  const { product, host } = await startSignedOut();
  const server = createServer((_request, response) =>
    response.setHeader('Content-Type', 'text/html').write('<h1>Wait</h1>'),
  );
  onTestFinished(() => void server.close().closeAllConnections());
  await once(server.listen(0, '127.0.0.1'), 'listening');
  const login = await openLoginWindow(product);
  await jump(login, `http://127.0.0.1:${(server.address() as AddressInfo).port}/`);
  await login.waitForURL(/127\.0\.0\.1/, { waitUntil: 'commit' });
  await expect.poll(() => login.evaluate(() => document.body?.textContent)).toBe('Wait');
  // The window closes under the key.
  await login.keyboard.press('Escape').catch(() => {});

  await expectOnlyMainWindow(product);
  await expect.poll(() => host.innerText(signInButton)).toBe('Sign in');
});

test('the frame does not wait for a service that is slow to answer', async () => {
  const { product, service } = await startSignedOut();
  await service.control('outage', { kind: 'slow', area: 'api', seconds: 600 });
  await expectPlace(await signIn(product), '/main/chat');
});

test('answers that are forged, refusing or stale each end with their message, and sign nobody in', async () => {
  const { product, host, service } = await startSignedOut();
  const exchanges = watchTokenRequests(host);
  const cases: [change: (redirect: string) => string, message: string][] = [
    [(redirect) => redirect.replace('state=', 'state=forged'), 'couldn’t be verified'],
    [(redirect) => redirect.replace(/code=[^&]+/, 'error=access_denied'), 'wasn’t allowed'],
    [(redirect) => redirect.replace(/code=[^&]+/, 'error=server_error'), 'interrupted'],
    [() => 'orvane://ststoken', 'couldn’t be verified'],
    [(redirect) => redirect.replace('code=', 'code=stale'), 'couldn’t be verified'],
  ];
  for (const [change, message] of cases) {
    const { login, redirect } = await beginSignIn(product, service);
    await jump(login, change(redirect));
    await noticeOf(host).toContain(message);
    await expectOnlyMainWindow(product);
  }
  await expectPlace(await signIn(product), '/main/chat');
  expect(exchanges.map(({ error }) => error)).toEqual(['invalid_grant', undefined]);
});

test('a clock that is ten minutes wrong signs in, and one beyond that is named', async () => {
  const { product, host } = await startSignedOut();
  const advanceClock = (minutes: number) =>
    host.evaluate((ms) => {
      const now = Date.now.bind(Date);
      Date.now = () => now() + ms;
    }, minutes * 60_000);
  // The identity service's answer is good for an hour.
  await advanceClock(71);
  await submitLogin(await openLoginWindow(product), 'user');
  await noticeOf(host).toContain('clock');

  await advanceClock(-2);
  await expectPlace(await signIn(product), '/main/chat');
});

test('a redirect that arrives twice is redeemed once', async () => {
  const { product, host, service } = await startSignedOut();
  const exchanges = watchTokenRequests(host);
  const { login, redirect } = await beginSignIn(product, service);
  await service.control('outage', { kind: 'slow', area: 'provider', seconds: 600 });
  await jump(login, redirect);
  await host.getByText('Getting your account ready').waitFor();

  // The first one has ended its window, so the second comes from another, while the code is being exchanged.
  await product.notify('authentication:on-authenticating', {
    isLogin: false,
    redirectUrl: `${service.origin}/control`,
  });
  await jump(await product.page('/control'), redirect);
  await expect.poll(() => product.log().match(/Authentication params/g)).toHaveLength(2);
  await service.control('outage', { kind: 'off' });
  await host.getByText('Amara Nwosu').first().waitFor();
  expect(exchanges).toHaveLength(1);
});

test('a session that the service no longer accepts ends with a message', async () => {
  const { product, host, service } = await startSignedOut();
  const exchanges = watchTokenRequests(host);
  await signIn(product);
  await expect.poll(() => exchanges).toHaveLength(1);
  await (await oauthClient(service)).revoke(exchanges[0]?.refresh_token);

  await noticeOf(host).toContain('Your session has ended');
  await expectPlace(await signIn(product), '/main/chat');
});

test('an agent whose session ends in a call finishes the call and its wrap-up first', async () => {
  const { product, host, service } = await startSignedOut();
  const exchanges = watchTokenRequests(host);
  await signIn(product, 'agent');
  await agentIsConnected(service);
  await service.control('agent-status', { status: 'Available' });
  await expect.poll(async () => (await centerOf(service)).sessions[0]?.state.status).toBe('Available');
  await service.control('queue-call');
  const press = (name: string) => host.getByRole('button', { name, exact: true }).click();
  await press('Answer');
  await host.getByText('Connected').waitFor();
  await (await oauthClient(service)).revoke(exchanges[0]?.refresh_token);
  await expect.poll(() => exchanges.at(-1)?.error).toBe('invalid_grant');

  await press('Hold');
  await host.getByText('On hold').waitFor();
  await press('End call');
  await press('Close and go available');
  await noticeOf(host).toContain('Your session has ended');
  expect(exchanges).toHaveLength(2);
});
