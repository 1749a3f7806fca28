/*
 * Checks which logo the header shows and which requests for it carry the user's token. Request
 * headers are recorded from before the sign-in, so that the first fetch is included.
 */
import { expect, test } from 'vitest';
import { signIn, signOut } from '../support/sign-in';
import { startWith } from './stage';

test("the service's logo is fetched with the token, and is gone before the next user's settings arrive", async () => {
  const { product, host } = await startWith({ showAdditionalLogos: true });
  const tokens: (string | undefined)[] = [];
  host.on('request', (request) => {
    if (request.url().includes('/images-storage/')) tokens.push(request.headers().authorization);
  });
  await signIn(product, 'user');
  await host.waitForSelector('header .right img[src^="blob:"]');
  // The list must have exactly one entry, so a second fetch would fail as well.
  expect(tokens).toEqual([expect.stringMatching(/^Bearer /)]);
  expect(await host.locator('header .right .logo').count()).toBe(0);

  await signOut(host);
  // The handler neither answers nor passes on the request, so the settings never arrive and the
  // header has to do without them.
  await host.route('**/account/_me/settings', () => {});
  await signIn(product, 'agent');
  await host.waitForSelector('header .right .logo');
  expect(await host.locator('header img').count()).toBe(0);
});

test('a logo from a foreign host shows, in the place that the flag gives it, but that host gets no token', async () => {
  // Named by the deployment, so that the page's security policy is not what keeps the token back.
  const foreign = 'https://api.orvane.localhost.other.localhost';
  const { product, host, service } = await startWith({ persistentStatusInformationUrl: foreign });
  const received: Record<string, string>[] = [];
  await host.route(`${foreign}/**`, (route) => {
    received.push(route.request().headers());
    const body = '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 90 9" width="900" height="90"/>';
    return route.fulfill({ contentType: 'image/svg+xml', body, headers: { 'access-control-allow-origin': '*' } });
  });
  await service.control('logo', { account: 'user', url: `${foreign}/logo.svg` });
  // With the flag on, the logo is expected on the left; in the test above it is on the right.
  await service.control('feature', { flag: 'core.coBranding.switchLogoPlacing', value: 'on' });

  await signIn(product, 'user');
  const logo = await host.waitForSelector('header .left img');
  // The picture is 900 wide by itself, so 168 shows that the header limits it.
  expect((await logo.boundingBox())?.width).toBe(168);
  expect(await host.locator('header .logo').count()).toBe(0);
  // The set holds a single undefined if requests came and none had the header. With no request at
  // all it would be empty and the test would fail.
  expect(new Set(received.map(({ authorization }) => authorization))).toEqual(new Set([undefined]));
});
