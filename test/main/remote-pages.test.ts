/*
 * Serves a login page from a local server, opens it in the product and checks how little such a
 * page can bring about. startLogin puts the test's script into the page and sends the notification
 * that opens the login window; it returns the URLs requested so far, so a page can report progress
 * by fetching a path. The results are then read outside the page: from the addresses opened, the
 * log and the Downloads folder.
 */
import { existsSync, readdirSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { html, serve } from '../shell/page-stage';
import { startProduct, useEmptyHostPage } from '../support/product';

const program = useEmptyHostPage();

/** The login window on a page that runs the script by itself: whatever playwright evaluates counts as a gesture. */
async function startLogin(script: string) {
  // The same array is handed to the caller and goes on growing while the page runs, so it has to
  // be polled.
  const requests: string[] = [];
  const site = await serve(({ url = '' }, response) => {
    requests.push(url);
    if (url.startsWith('/file')) response.writeHead(200, { 'Content-Disposition': 'attachment' }).end('bad');
    else
      response.writeHead(200, html).end(`<button>Help</button><form target="_blank"></form><script>${script}</script>`);
  });
  const product = await startProduct({ program });
  await product.notify('authentication:on-authenticating', { isLogin: false, redirectUrl: `${site}/login` });
  return { product, requests };
}

test('a remote page opens one address outside for a click, and none without; the popup gets only its own', async () => {
  // A click by Playwright has isTrusted set and opens the "asked" addresses, while click() in the
  // script opens the "unasked" ones, so an opened address tells which click it came from.
  const { product, requests } = await startLogin(`
    const openMany = (name) => { for (let n = 0; n < 100; n++) open('https://' + name + '.example/' + n) };
    document.querySelector('button').onclick = ({ isTrusted }) => openMany(isTrusted ? 'asked' : 'unasked');
    setTimeout(() => {
      dispatchEvent(new PointerEvent('pointerdown'));
      document.querySelector('button').click();
      document.forms[0].submit();
      setTimeout(() => fetch('/done'), 500);
    }, 200);`);
  await expect.poll(() => requests).toContain('/done');

  await (await product.page('/login')).click('button');
  await expect.poll(() => product.home.opened()).toContain('https://asked.example/0');
  // Comes after the loop of 100. Once this address is there, the exact list below shows that
  // asked/1 to asked/99 were dropped, and the unasked ones too.
  await product.inHost(({ ipcRenderer }) => ipcRenderer.invoke('shell:open-external', 'https://last.example/'));
  expect(product.home.opened()).toEqual(['https://asked.example/0', 'https://last.example/']);

  const attacks: Record<string, unknown[]> = {
    'storage:setItem': ['stolen', '1'],
    'window:destroy': [{ windowId: (await product.mainWindow()).id }],
    'app:register-protocol': ['stolen'],
    'notifications:app-notification': [{ type: 'authentication:auth-code' }],
    'notification-window:serviceEvent': [{ type: 'authentication:auth-code' }],
  };
  const popup = await product.page('/notifications/');
  for (const [channel, args] of Object.entries(attacks)) {
    await popup.evaluate(`preloadedApi.ipcRenderer.send('${channel}', ...${JSON.stringify(args)})`);
    await expect.poll(() => product.log()).toMatch(new RegExp(`"${channel}","problem":"page \\d+ may not`));
  }
});

test('the login page can neither crash the application, nor forge a log record, nor download', async () => {
  const forged = '2030-01-01T00:00:00.000Z; error; forged';
  // A RegExp is the wrong kind of argument for both calls: the first must end in a log record, the
  // second in a rejection, which the page reports by fetching '/refused'.
  const { product, requests } = await startLogin(`
    preloadedApi.windowManagement.setSize(new RegExp('(?i:a)'));
    preloadedApi.getWindowIdsByTitle(new RegExp('(?i:a)')).catch(() => fetch('/refused'));
    for (const href of ['/file', 'data:,bad']) Object.assign(document.createElement('a'), { href, download: 'bad' }).click();
    document.querySelector('button').onclick = () => location.assign('orvane://ststoken?a%0D%0A${forged}=1');`);
  await expect.poll(() => requests).toEqual(expect.arrayContaining(['/refused', '/file']));
  await expect.poll(() => product.log()).toMatch(/Ignored a malformed message.*window:set-size/);

  const login = await product.page('/login');
  // The timeout lets $eval return before the click navigates and the window goes away.
  await login.$eval('button', (button) => void setTimeout(() => button.click()));
  await expect.poll(() => product.log()).toContain(forged);
  // With the m flag, ^ matches after a line break too, so this fails if the %0D%0A before the text
  // reaches the log as a real one.
  expect(product.log()).not.toMatch(/^2030/m);

  await expect.poll(() => login.isClosed()).toBe(true);
  await product.inHost(() => Object.assign(document.createElement('a'), { href: 'data:,', download: 'good' }).click());
  const downloads = join(product.home.path, 'Downloads');
  await expect.poll(() => existsSync(downloads) && readdirSync(downloads)).toEqual(['good.txt']);
});
