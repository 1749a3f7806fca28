import { expect, test } from 'vitest';
import { html, serve, usePageStage } from './page-stage';

const start = usePageStage();

test('an application page keeps its file address, and a reload on a route finds it again', async () => {
  const { application, main, inPage } = await start();
  const url = () => main(({ page, address }) => page.url.replace(address(''), '<application>/'));
  expect(await url()).toBe('<application>/app/index?language=de#start');

  await main(({ page }) => {
    const reloaded = new Promise((resolve) => page.once('did-navigate', resolve));
    void page.run('history.pushState(0, "", "chat/7?tab=files"); location.reload()');
    return reloaded;
  });
  expect(await url()).toBe('<application>/app/chat/7?tab=files');
  await expect.poll(() => inPage(() => document.title)).toBe('Fixture');

  // A reload from the developer tools is no attempt to close.
  await (await application.page('chat/7')).reload();
  expect(await main(({ window }) => [window.destroyed, window.title])).toEqual([false, 'Fixture']);
  expect(await inPage(async () => (await fetch('missing.js')).status)).toBe(404);
  await expect(main(({ create, address }) => create().page.load(address('nowhere')))).rejects.toThrow('FILE_NOT_FOUND');
});

test('a refused navigation or close leaves the page unaware; an agreed one runs its beforeunload', async () => {
  const { application, main, heard } = await start();
  const other = await main(({ page, window, hear, address, create }) => {
    create();
    page.on('will-navigate', hear('will-navigate')).once('will-navigate', (event) => event.preventDefault());
    page.on('destroyed', hear('destroyed'));
    window.on('close', hear('close')).once('close', (event) => event.preventDefault());
    return address('app/other.html');
  });
  const page = await application.page('app/index');
  const browser = await page.context().newCDPSession(page);

  await page.getByText('Here', { exact: true }).click({ noWaitAfter: true });
  await browser.send('Page.close');
  await expect.poll(heard).toEqual([['will-navigate', other], ['close']]);

  await main(({ heard }) => heard.splice(0));
  await page.getByText('Here', { exact: true }).click();
  await expect.poll(heard).toEqual([
    ['will-navigate', other],
    ['note', 'beforeunload'],
  ]);

  await main(({ page, address, heard }) => page.load(address('app/index')).then(() => heard.splice(0)));
  await browser.send('Page.close');
  await expect.poll(heard).toEqual([['close'], ['note', 'beforeunload'], ['destroyed']]);
});

test('a jump that came to nothing does not let the next close through', async () => {
  const { application, main, inPage, heard } = await start();
  await main(({ page, window, hear }) => {
    page.once('will-navigate', (event) => event.preventDefault()).on('will-navigate', hear('jump'));
    window.on('close', hear('close')).on('close', (event) => event.preventDefault());
  });
  const page = await application.page('app/index');
  const browser = await page.context().newCDPSession(page);
  const count = async (name: string) => (await heard()).filter(([first]) => first === name).length;

  const jumps = [
    () => document.body.appendChild(document.createElement('form')).submit(),
    () => location.assign('unknown:scheme'),
    'navigation.onnavigate = (event) => event.preventDefault(); location.assign("other")',
  ];
  for (const [index, jump] of jumps.entries()) {
    await page.evaluate(jump);
    await expect.poll(() => count('jump')).toBe(index + 1);
    await inPage(() => new Promise((resolve) => setTimeout(resolve)));
    await browser.send('Page.close');
    await expect.poll(() => count('close')).toBe(index + 1);
  }
  expect(await count('note')).toBe(0);
});

test('a page that hangs is closed all the same', async () => {
  const { main } = await start();
  await main(async ({ create, window, page }) => {
    create();
    await page.run('addEventListener("beforeunload", () => { for (;;); })');
    window.close();
  });
  await expect.poll(() => main(({ window }) => window.destroyed)).toBe(true);
});

test('no window opens, and the handler gets the address', async () => {
  const site = await serve((_request, response) =>
    response.writeHead(200, html).end('<a href="/from-frame" target="_blank">Framed</a>'),
  );
  const { application, main, inPage, heard } = await start();
  const other = await main(({ page, heard, address }) => {
    page.onNewWindow((url) => heard.push([url]));
    return address('app/other.html');
  });
  const page = await application.page('app/index');

  expect(await inPage(() => window.open('other.html?script'))).toBeNull();
  await page.getByText('Elsewhere').click();
  await page.getByText('Here', { exact: true }).click({ modifiers: ['Control'] });
  await page.getByText('Here', { exact: true }).click({ button: 'middle' });
  await expect.poll(heard).toEqual([[`${other}?script`], [other], [other], [other]]);

  await inPage((src) => document.body.append(Object.assign(document.createElement('iframe'), { src })), site);
  await page.frameLocator('iframe').getByText('Framed').click();
  await expect.poll(heard).toContainEqual([`${site}/from-frame`]);
  await expect.poll(() => page.context().pages().length).toBe(1);
});

test('a remote page has the opening of its window for one redirect, and a click in its foreign frame counts', async () => {
  const site = await serve(({ url }, response) =>
    response
      .writeHead(200, html)
      .end(url === '/' ? `<iframe src="${foreign()}/frame"></iframe>` : '<a href="/help" target="_blank">Help</a>'),
  );
  const foreign = (): string => site.replace('127.0.0.1', 'localhost');
  const { application, main, heard } = await start();
  const leaves = await main(async ({ create, heard }, site) => {
    const { page } = create();
    page.onNewWindow((url) => heard.push([url]));
    await page.load(site);
    return [false, true, true].map((orOpening) => page.takeUserAction({ orOpening }));
  }, site);
  expect(leaves).toEqual([false, true, false]);

  await (await application.page(site)).frameLocator('iframe').getByText('Help').click();
  await expect.poll(heard).toEqual([[`${foreign()}/help`]]);
});

test('loads report their status, their failures and those of frames', async () => {
  const site = await serve(({ url, headers }, response) => {
    if (url === '/broken') response.destroy();
    else if (url === '/moved') response.writeHead(302, { Location: '/down' }).end();
    else if (url === '/down') response.writeHead(503, html).end('<iframe src="/broken"></iframe>');
    else response.writeHead(200, html).end(`${headers['x-token']} ${headers['user-agent']}`);
  });
  const { main, heard } = await start();
  await main(async ({ page, hear, heard }, site) => {
    await page.load(site, { headers: { 'X-Token': 'seven' } });
    heard.length = 0;
    page.on('did-navigate', hear('navigated')).on('did-fail-load', hear('failed')).on('will-navigate', hear('will'));
  }, site);
  expect(await main(({ page }) => page.run('document.body.textContent'))).toMatch(
    /^seven .*Chrome\/\d{3}.* Fixture\/1$/,
  );

  await main(({ page }, url) => page.load(url), `${site}/moved`);
  await expect(main(({ page }, url) => page.load(url), `${site}/broken`)).rejects.toThrow('net::ERR_EMPTY_RESPONSE');
  await expect
    .poll(async () => (await heard()).slice(0, 3))
    .toEqual([
      ['navigated', `${site}/down`, 503, 'Service Unavailable'],
      ['failed', -324, 'net::ERR_EMPTY_RESPONSE', `${site}/broken`, false],
      ['failed', -324, 'net::ERR_EMPTY_RESPONSE', `${site}/broken`, true],
    ]);
});

test.each(['data:text/html,<title>Data</title>', 'chrome://webrtc-internals/'])('%s loads as it is', async (url) => {
  const { main } = await start();
  expect(await main(({ page }, url) => page.load(url).then(() => page.run('location.href')), url)).toBe(url);
});

test('a scheme handler takes jumps and redirects, and the old page stays', async () => {
  const site = await serve(({ url, method }, response) => {
    if (method === 'POST') response.writeHead(303, { Location: '/hop' }).end();
    else if (url === '/hop') response.writeHead(302, { Location: 'demo://done?code=1' }).end();
    else response.writeHead(200, html).end('<form method="post">Sign in</form>');
  });
  const { main, inPage, heard } = await start();
  await main(async ({ page, session, heard }, site) => {
    await page.load(site);
    heard.length = 0;
    session.onScheme('demo', (url) => heard.push([url]));
    page.on('will-navigate', (event, url) => url.includes('refused') && event.preventDefault());
  }, site);

  await inPage(() => location.assign('demo://refused'));
  await inPage(() => location.assign('demo://jump'));
  await inPage(() => document.forms[0]?.submit());
  await expect.poll(heard).toEqual([['demo://jump'], ['demo://done?code=1']]);

  // As for a user whom the site knows already.
  await main(({ page }, url) => page.load(url), `${site}/hop`);
  expect(await heard()).toHaveLength(3);
  expect(await inPage(() => api.invoke('echo', document.body.textContent))).toBe('Sign in');
});

test('an application page reaches a local service, and cookies are listed, removed and cleared', async () => {
  const site = await serve(({ url, headers }, response) => {
    // The browser asks for the icon at some time after the load.
    const cookies = url === '/favicon.ico' ? [] : ['a=1', 'b=2; HttpOnly'];
    response.writeHead(200, { ...html, 'Access-Control-Allow-Origin': '*', 'Set-Cookie': cookies });
    response.end(headers.origin ?? 'page');
  });
  const { main, inPage } = await start();
  const names = () => main(async ({ session }) => (await session.cookies.list()).map(({ name }) => name).sort());

  expect(await inPage(async (url) => (await fetch(url)).text(), site)).toBe('https://app.shell-fixture.invalid');
  await main(({ page }, site) => page.run('document.cookie = "b=3; path=/"').then(() => page.load(site)), site);
  await expect.poll(names).toEqual(['a', 'b', 'b']);
  await main(({ session }, site) => session.cookies.remove(site, 'b'), site);
  expect(await names()).toEqual(['a', 'b']);
  await main(({ session }) => session.cookies.clear());
  expect(await names()).toEqual([]);
});

test("a redirect can be refused, and the session's headers go with later requests until they are replaced", async () => {
  const seen: string[] = [];
  const origin = await serve((request, response) => {
    if (request.url !== '/favicon.ico') seen.push(`${request.url} ${request.headers['x-extra']}`);
    if (request.url === '/away') response.writeHead(302, { Location: '/elsewhere' }).end();
    else response.writeHead(200, { 'Content-Type': 'text/html' }).end('<title>Here</title>');
  });
  const { main } = await start();
  const url = await main(async ({ page, session }, origin) => {
    await session.setHeaders({ 'X-Extra': 'set' });
    await page.load(`${origin}/page`);
    await page.run("fetch('/data').then(() => 0)");
    await session.setHeaders({});
    page.on('will-redirect', (event) => event.preventDefault());
    await page.load(`${origin}/away`).catch(() => {});
    return page.url;
  }, origin);
  expect(url).toBe(`${origin}/page`);
  expect(seen).toEqual(['/page set', '/data set', '/away undefined']);
});
