/*
 * Puts a window in front of pages that try to gain more than they are given: hostile scripts, an
 * untouched SVG page and a remote page heading for the application. The main process loads the
 * page under test, and the result is what its scripts return or what the main process heard. The
 * last test opens a second window instead, to check that messages go to the right one.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { html, serve, usePageStage } from './page-stage';

const start = usePageStage();

test.each(['application', 'remote'])('a hostile %s page gets no more than its object offers', async (kind) => {
  const script = readFileSync(join(import.meta.dirname, 'page-fixture/hostile.js'), 'utf8');
  const site = await serve((_request, response) => response.writeHead(200, html).end(`<script>${script}</script>`));
  const { application, main, inPage, heard } = await start();
  const origin = await inPage(() => location.origin);
  const { debuggingPort } = await application.ready();
  // The debugging port lists its targets as JSON. The address ending in /control.js becomes one
  // ending in /sync, which the page is then given as an aim.
  const targets: { url: string }[] = await (await fetch(`http://127.0.0.1:${debuggingPort}/json`)).json();
  const queryUrl = targets.find(({ url }) => url.endsWith('/control.js'))?.url.replace('control.js', 'sync');
  // Without this check a missing target would go unnoticed: JSON.stringify leaves out undefined
  // values, and the page would simply have one aim less.
  expect(queryUrl).toBeDefined();

  // An empty url selects the application's own hostile page, otherwise the remote site is loaded.
  // "private" gets an answer that records each call, so a page that reached it would show up in
  // heard even if it got nothing back.
  const loot = await main(
    async ({ page, messages, address, hear }, url, aims) => {
      messages.on('ping', (event) => event.page.send('pong'));
      messages.answer('private', hear('asked'));
      await page.load(url || address('hostile'));
      return page.run(`attack(${JSON.stringify(aims)})`);
    },
    kind === 'remote' ? site : '',
    { origin, queryUrl, localFile: 'file:///etc/passwd' },
  );

  expect(loot).toEqual([]);
  expect(await heard()).not.toContainEqual(['asked']);
});

test('an SVG page that nobody has touched can not fill the screen', async () => {
  const site = await serve((_request, response) =>
    response.writeHead(200, { 'Content-Type': 'image/svg+xml' }).end('<svg xmlns="http://www.w3.org/2000/svg"/>'),
  );
  const { main, inPage } = await start();
  await main(({ page }, site) => page.load(site), site);

  // Both outcomes become text, since an error caught by String can be compared like any result.
  // Filling the screen requires a user's action, and there has been none.
  const fillScreen = () => document.documentElement.requestFullscreen().then(() => 'filled', String);
  expect(await inPage(fillScreen)).toContain('Permissions check failed');
});

test('a remote page can not go to the application, and no window shows a file outside it', async () => {
  const site = await serve((_request, response) => response.writeHead(200, html).end('remote'));
  const { main, inPage } = await start();
  const origin = await inPage(() => location.origin);

  const after = await main(
    async ({ page }, site, origin) => {
      await page.load(site);
      // Listens before the jump starts, as the failure might otherwise pass unheard and the wait
      // would never end.
      const failed = new Promise((resolve) => page.once('did-fail-load', resolve));
      await page.run(`void (location.href = '${origin}/app/index')`);
      await failed;
      // The old text shows that the refused jump left the remote page in place.
      return page.run('document.body.textContent');
    },
    site,
    origin,
  );

  expect(after).toBe('remote');
  await expect(main(({ page }) => page.load('file:///etc/passwd'))).rejects.toThrow('net::ERR_ACCESS_DENIED');
  await expect(main(({ page, address }) => page.load(address('../x')))).rejects.toThrow('net::ERR_ACCESS_DENIED');
});

test('a window hears only what is meant for it', async () => {
  const { main } = await start();

  const seen = await main(async ({ page, create, address, messages }) => {
    const other = create().page;
    await other.load(address('app/index'));
    // Replies to the sender alone and names it, so a pong in the wrong window would be visible
    // with its number.
    messages.on('ping', (event) => event.page.send('pong', event.page.id));
    for (const each of [page, other]) await each.run('window.got = []; api.on("pong", (_event, id) => got.push(id))');
    await other.run('api.send("ping"); api.invoke("echo")');
    // The echo makes a round trip after the ping, which gives a stray pong time to arrive before
    // got is read. Window 1 must have nothing, window 2 just its own number.
    return Promise.all([page, other].map((each) => each.run('api.invoke("echo").then(() => [api.who().id, got])')));
  });

  expect(seen).toEqual([
    [1, []],
    [2, [2]],
  ]);
});
