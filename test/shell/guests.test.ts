/*
 * Embeds guest pages in a running window and checks what they load, what they may reach and how
 * they end. A test starts a stage, serves its pages from a local site and embeds them. It then
 * works from three sides: main in the main process, inPage in the embedding page and inGuest among
 * the latest guest's scripts. Functions for inGuest travel as text and their values as JSON, so
 * they can't use the test's variables. The element's events gather in a list that each add or
 * embed replaces, so counts begin again with every new element. Loads and messages arrive in their
 * own time, which is why many checks poll.
 */
import { existsSync, readFileSync } from 'node:fs';
import type { ServerResponse } from 'node:http';
import { gzipSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { serveSite, useGuestStage } from './guest-stage';
import { html } from './page-stage';

const start = useGuestStage();
const otherSite = (origin: string) => origin.replace('127.0.0.1', 'other.localhost');

test('a guest loads in a process of its own, and exchanges messages with its element on every site it visits', async () => {
  const { main, inPage, inGuest, embed, allEvents, detailsOf } = await start();
  // The answer calls a method of Date, so it comes only if the argument arrives as a real Date.
  // Sent as JSON it would be a string, and no year would follow.
  const echo = '<script>guestApi.on("ask", (_, date) => guestApi.sendToHost("year", date.getUTCFullYear()))</script>';
  // Status 201 instead of the usual 200 shows that navigation-completed reports what the server
  // sent.
  const site = await serveSite({ '/': (_request, response) => response.writeHead(201, html).end(echo) });
  await embed(`${site}/`);
  // The whole list is compared, so a will-navigate for the element's own src would fail here.
  expect(await allEvents()).toEqual([
    ['navigation-started', { url: `${site}/`, inPlace: false }],
    ['navigation-completed', { url: `${site}/`, status: 201 }],
    ['load-finished', null],
  ]);
  // The comparison with pageById has to happen in the main process, where both sides are the same
  // object; only plain values are brought back.
  const facts = await main(({ page, windows }) => ({
    id: guest.id,
    pids: [guest.pid, page.pid],
    isFound: windows.pageById(guest.id) === guest,
  }));
  expect(facts).toMatchObject({ id: await inPage(() => element.pageId), isFound: true });
  expect(facts.pids[0]).not.toBe(facts.pids[1]);
  // Reads the process's command line from /proc, so this needs Linux.
  expect(readFileSync(`/proc/${facts.pids[0]}/cmdline`, 'utf8')).toContain('--type=renderer');

  await inPage(() => element.send('ask', new Date(0)));
  await expect.poll(() => detailsOf('guest-message')).toEqual([{ channel: 'year', args: [1970], origin: site }]);

  await inGuest((url) => location.assign(url), otherSite(site));
  // The second load must be over before the next message, or that could still go to the old
  // document.
  await expect.poll(() => detailsOf('load-finished')).toHaveLength(2);
  await inPage(() => element.send('ask', new Date(0)));
  await expect.poll(async () => (await detailsOf('guest-message'))[1]?.origin).toBe(otherSite(site));
});

test('a refused guest asks for nothing, and guests made in one go keep their own frames', async () => {
  const { main, inPage, add, detailsOf } = await start();
  let requests = 0;
  const site = await serveSite({ '/refused': (_request, response) => response.end(`${++requests}`) });
  // Not embed, which waits for a load-finished that a refused guest never gets.
  await add(`${site}/refused`);
  await expect.poll(() => detailsOf('load-failed')).toMatchObject([{ description: 'net::ERR_BLOCKED_BY_CLIENT' }]);
  await expect(inPage((url) => element.load(url), `${site}/refused`)).rejects.toThrow('no guest');
  // The global is set when a guest attaches, so its absence shows that none did.
  expect(await main(() => typeof guest)).toBe('undefined');

  // Three elements, each followed by a plain iframe, are made in one turn. Each promise resolves
  // with the address that its own element reports, so frames given to the wrong element would
  // change the list, say to b, a, c. Promise.all keeps the order of creation whichever page is
  // first.
  const shown = await inPage((site) => {
    api.send('note', 'so that the next signals go together');
    const completions = ['a', 'b', 'c'].map((path) => {
      const made = document.createElement('shell-guest');
      made.setAttribute('src', `${site}/${path}`);
      document.body.append(made, document.createElement('iframe'));
      return new Promise((resolve) => made.addEventListener('navigation-completed', (e) => resolve(e.detail.url)));
    });
    return Promise.all(completions);
  }, site);
  expect(shown).toEqual([`${site}/a`, `${site}/b`, `${site}/c`]);
  // The counter rises with each request for /refused, so zero covers both the src and the later
  // load.
  expect(requests).toBe(0);
});

test('a load carries its headers, ends with the reason of its failure, and can be stopped', async () => {
  const { inPage, inGuest, embed, detailsOf } = await start();
  let held: ServerResponse | undefined;
  // Three ways to answer: with the received header as text, by cutting the connection, and not at
  // all. The last keeps the response in held, which also tells the test that the request has
  // arrived.
  const site = await serveSite({
    '/headers': (request, response) => response.writeHead(200, html).end(`${request.headers['x-token']}`),
    '/broken': (request) => request.socket.destroy(),
    '/held': (_request, response) => (held = response),
  });
  const load = (url: string) => inPage((url) => element.load(url, { headers: { 'X-Token': 'secret' } }), url);
  // load needs an existing guest, and an empty data page gives one without asking the server.
  await embed('data:text/html,');
  await load(`${site}/headers`);
  expect(await inGuest(() => document.body.textContent)).toBe('secret');

  // The expectation is attached before the stop, so the rejection finds a handler when it comes.
  // Awaiting it here would block, since the server never answers and the stop follows below.
  const stopped = expect(load(`${site}/held`)).rejects.toThrow('ERR_ABORTED');
  await expect.poll(() => held).toBeDefined();
  await inPage(() => element.stop());
  await stopped;

  // The application's own pages, files, about:blank and data addresses are all turned down by
  // load, though a data address was accepted as the first src.
  const application = await inPage(() => location.origin);
  for (const url of [`${application}/app/other.html`, 'file:///etc/passwd', 'about:blank', 'data:text/html,<p>']) {
    await expect(load(url)).rejects.toThrow('ERR_ACCESS_DENIED');
  }
  // Empties the list in place. The listeners hold this very array, so assigning a new one would
  // leave them writing to the old.
  await inPage(() => events.splice(0));
  await expect(load(`${site}/broken`)).rejects.toThrow('ERR_EMPTY_RESPONSE');
  // Brings the guest to the site, so that /broken below resolves against it. This is also the one
  // load-finished counted at the end.
  await load(`${site}/`);
  await inGuest(() => location.assign('/broken'));
  // Expected twice: once from the element's load, which also rejects, and once from the guest's
  // own jump.
  const failure = { url: `${site}/broken`, description: 'net::ERR_EMPTY_RESPONSE' };
  await expect.poll(() => detailsOf('load-failed')).toEqual([failure, failure]);
  expect(await detailsOf('load-finished')).toHaveLength(1);
});

test('a page that forbids framing is shown, under the rest of its policy', async () => {
  const { inGuest, embed } = await start();
  // DENY and frame-ancestors each forbid framing, while script-src must stay in force. The gzip
  // header has to survive too, or the body would be unreadable.
  const headers = {
    ...html,
    'Content-Encoding': 'gzip',
    'X-Frame-Options': 'DENY',
    'Content-Security-Policy': "frame-ancestors 'none'; script-src 'self'",
  };
  const page =
    '<meta charset="utf-8"><title>Grüße</title><script>document.title = ""</script><script src="/a.js"></script>';
  const site = await serveSite({
    '/': (_request, response) => response.writeHead(200, headers).end(gzipSync(page)),
    '/a.js': (_request, response) => response.end('document.title += "!"'),
  });
  await embed(site);
  expect(await inGuest(() => document.title)).toBe('Grüße!');
});

test('the element can cancel a jump, and no jump takes the window along or reaches a scheme handler', async () => {
  const { main, inPage, inGuest, embed, detailsOf, heard } = await start();
  const site = await serveSite({
    '/to-scheme': (_request, response) => response.writeHead(302, { Location: 'fixture://token' }).end(),
  });
  // Each address that reaches the scheme handler lands in heard, which must be empty at the end.
  await main(({ session, heard }) => session.onScheme('fixture', (url) => heard.push([url])));
  await embed(`${site}/`);
  // Cancels jumps with "away" in their address. The pushed entry gives the host an address and a
  // history step of its own, so a jump or a step back that moved the window would show in its
  // location.
  const hostUrl = await inPage(() => {
    element.addEventListener('will-navigate', (event) => event.detail.url.includes('away') && event.preventDefault());
    history.pushState(0, '', 'route');
    return location.href;
  });

  const jumps = [`${site}/away`, 'fixture://token', 'about:blank', `${site}/to-scheme`];
  // hostUrl is tried first but is missing from the will-navigate list expected below: a jump to
  // the application is turned down without asking the element.
  for (const url of [hostUrl, ...jumps]) await inGuest((url) => location.assign(url), url);
  await expect(inGuest((url) => top?.location.replace(url), site)).rejects.toThrow('SecurityError');
  await expect.poll(() => detailsOf('will-navigate')).toEqual(jumps.map((url) => ({ url, byUser: false })));
  // Guest and host share one window, so a step back could undo the host's pushState; the address
  // check near the end would notice.
  await inGuest(() => history.back());

  // An ordinary jump comes last as a marker. Exactly two completed navigations, the first page and
  // this one, mean that none of the earlier jumps got through.
  await inGuest(() => location.assign('/next'));
  await expect
    .poll(() => detailsOf('navigation-completed'))
    .toMatchObject([{ url: `${site}/` }, { url: `${site}/next` }]);
  expect(await detailsOf('load-failed')).toEqual([]);
  expect(await inPage(() => location.href)).toBe(hostUrl);
  expect(await heard()).toEqual([]);
});

test('a guest opens no window and no dialog; its wishes are heard only with allowpopups, one a click', async () => {
  const { application, main, inGuest, embed, heard, detailsOf } = await start();
  const site = await serveSite();
  // The same steps run without and with allowpopups. An empty attribute is enough, as its presence
  // counts.
  for (const attributes of [{}, { allowpopups: '' }] as Record<string, string>[]) {
    await embed(site, attributes);
    await main(({ heard }) => guest.onNewWindow((url) => heard.push([url])));
    // Tries a window by script, by link and by form, all without a user's click, and then a
    // dialog. If alert waited for an answer, the messages after it would not be sent.
    await inGuest(() => {
      document.body.innerHTML = '<a href="/link" target="_blank">Link</a><form target="_blank"></form>';
      open('/opened');
      document.links[0]?.click();
      document.forms[0]?.submit();
      alert('This would stop the window');
      // The browser's expressions know more than those of the main process.
      const newerPattern = '(?i:a)';
      // The main process can't rebuild this expression, so the message is dropped. Only "done" is
      // counted below; two messages would mean that the bad one got through.
      guestApi.sendToHost('undecodable', new RegExp(newerPattern));
      guestApi.sendToHost('done');
    });
    await expect.poll(() => detailsOf('guest-message')).toHaveLength(1);
    // The latest guest is the last frame. This click is real input, unlike the scripted click
    // above.
    const frames = (await application.page('app/index')).frames();
    await frames.at(-1)?.click('a');
  }
  // One entry for both rounds: the scripted attempts are not heard in either, and the real click
  // counts only in the round with allowpopups.
  await expect.poll(heard).toEqual([[`${site}/link`]]);
  expect((await application.context()).pages()).toHaveLength(1);
});

test("a guest reaches neither the host's bridge, nor the main process, nor application files, nor other guests", async () => {
  const { inPage, inGuest, embed, heard } = await start();
  const site = await serveSite();
  await embed(site);
  // The second guest is the one that runs the script; the first is there to be its sibling,
  // parent[0].
  await embed(site);
  const outcomes = await inGuest(
    async (file) => {
      const loading = (tag: 'script' | 'iframe', src: string) =>
        new Promise<HTMLElement>((resolve, reject) => {
          const made = Object.assign(document.createElement(tag), {
            src,
            onerror: reject,
            onload: () => resolve(made),
          });
          document.body.append(made);
        });
      // An attempt counts as reached if it neither throws nor rejects. ownFile is the control that
      // has to succeed, which shows that the others fail by being refused and not because the loop
      // is broken.
      const attempts = {
        ownGlobal: () => api,
        hostGlobal: () => Reflect.get(parent, 'api'),
        send: () => guestApi.send('note', 'from a guest'),
        ask: () => guestApi.ask('who'),
        // With no-cors a readable file would give an opaque answer instead of an error, so a
        // rejection here is no mere matter of CORS.
        fetch: () => fetch(file, { mode: 'no-cors' }),
        script: () => loading('script', file),
        sibling: () => (parent[0] as Window).document,
        nestedGuest: () => Reflect.construct(customElements.get('shell-guest') as typeof HTMLElement, []),
        // The inner page has the guest's own origin, so its window can be read. Reading "on"
        // throws if guestApi is undefined there, which is what a frame without the bridge gives.
        bridgeInFrame: async () =>
          Reflect.get(((await loading('iframe', '/')) as HTMLIFrameElement).contentWindow as Window, 'guestApi').on,
        ownFile: () => fetch('/', { mode: 'no-cors' }),
      };
      const reached = [];
      for (const [name, attempt] of Object.entries(attempts)) {
        try {
          await attempt();
          reached.push(name);
        } catch {}
      }
      return reached;
    },
    await inPage(() => `${location.origin}/app/page.js`),
  );
  expect(outcomes).toEqual(['ownFile']);
  // The "note" tried above would appear here if it had reached the main process.
  expect(await heard()).toEqual([]);
});

test("a flood arrives whole and in order, while the host's own requests pass it; an endless one is refused", async () => {
  const { inPage, inGuest, embed } = await start();
  await embed(await serveSite());
  await inPage(() => {
    // The title records how many events had arrived when the first reply came back, as a measure
    // of how far the flood had got by then.
    const ask = () => api.invoke('echo').then(() => (document.title = `${events.length}`));
    element.addEventListener('guest-message', ask, { once: true });
  });
  await inGuest(() => {
    for (let count = 0; count < 5000; count++) guestApi.sendToHost('count', count);
  });
  const counts = () => inPage(() => events.flatMap(([, detail]) => detail?.args ?? []));
  // 5000 messages and the three events of the load: started, completed and finished.
  await expect.poll(() => inPage(() => events.length)).toBe(5003);
  // The reply has to overtake at least half of the flood. If it had to queue behind it, the title
  // would be near 5003.
  expect(await inPage(() => Number(document.title))).toBeLessThan(2500);
  expect(await counts()).toEqual(Array.from({ length: 5000 }, (_, count) => count));

  // The loop has no end of its own. It stops when sendToHost throws, and that error rejects the
  // call.
  const endless = inGuest(() => {
    for (;;) guestApi.sendToHost('more', 'x'.repeat(1000));
  });
  await expect(endless).rejects.toThrow("can't take more messages");
});

test('a guest that hangs or crashes leaves the window working, and can be loaded again', async () => {
  const { main, inPage, inGuest, embed, detailsOf, heard } = await start();
  const site = await serveSite();
  await embed(site);
  await main(({ page, hear }) => {
    page.on('render-process-gone', hear('host gone'));
    guest.on('render-process-gone', hear('guest gone'));
  });
  await inGuest(() => {
    // The timer lets inGuest return before the loop blocks the guest. The message is sent first
    // and must leave although the script never yields again.
    setTimeout(() => {
      guestApi.sendToHost('hanging');
      for (;;);
    });
  });
  await expect.poll(() => detailsOf('guest-message')).toHaveLength(1);
  expect(await inPage(() => api.invoke('echo', 'alive'))).toBe('alive');

  const pid = await main(() => guest.pid);
  // Guards the kill below: zero or a negative number would signal a whole group of processes.
  expect(pid).toBeGreaterThan(0);
  process.kill(pid, 'SIGKILL');
  await expect.poll(() => detailsOf('crashed')).toHaveLength(1);
  // The killed guest is reported as crashed, and the absence of "host gone" shows that the
  // window's own page survived.
  expect(await heard()).toEqual([['guest gone', { reason: 'crashed' }]]);

  // The same element is used again, so its events continue: "back" is the second message after
  // "hanging".
  await inPage((url) => element.load(url), site);
  await inGuest(() => guestApi.sendToHost('back'));
  await expect.poll(() => detailsOf('guest-message')).toHaveLength(2);
});

test('the process of a guest that hangs ends with its element, and its site can be shown again', async () => {
  const { main, inPage, inGuest, embed } = await start();
  const site = await serveSite();
  await embed(site);
  const pid = await main(() => guest.pid);
  expect(existsSync(`/proc/${pid}`)).toBe(true);
  // The guest blocks itself for good, so it can't help with its own ending; its process has to go
  // without its cooperation.
  await inGuest(() => void setTimeout('for (;;);'));
  await inPage(() => element.remove());
  await expect.poll(() => existsSync(`/proc/${pid}`)).toBe(false);
  await embed(site);
});

test('a guest may refuse to close gently, and ends with its element or its host page', async () => {
  const { main, inPage, inGuest, embed, detailsOf, heard } = await start();
  const site = await serveSite();
  // Records the name in heard once this guest is destroyed. It must follow embed, because guest
  // then means the new one.
  async function embedWatched(name: string) {
    await embed(site);
    await main(({ hear }, name) => void guest.on('destroyed', hear(name)), name);
  }

  await embedWatched('closed');
  // The first listener reports every attempt to close, the second refuses just once. So the first
  // closeGently leaves the guest running and the next one ends it, with two reports in all.
  await inGuest(() => {
    addEventListener('beforeunload', () => guestApi.sendToHost('asked'));
    addEventListener('beforeunload', (event) => event.preventDefault(), { once: true });
  });
  await main(() => guest.closeGently());
  await expect.poll(() => detailsOf('guest-message')).toHaveLength(1);
  expect(await inGuest(() => 'still here')).toBe('still here');
  await main(() => guest.closeGently());
  await expect.poll(heard).toEqual([['closed']]);
  expect(await detailsOf('guest-message')).toHaveLength(2);

  await embedWatched('removed');
  await inPage(() => element.remove());
  await embedWatched('host reloaded');
  await main(({ page, address }) => page.load(address('app/index')));
  // The order counts as well: the note about beforeunload comes before the end of the guest that
  // goes with its host.
  expect(await heard()).toEqual([['closed'], ['removed'], ['note', 'beforeunload'], ['host reloaded']]);
});

test("a guest's context menu is drawn in it and edits it", async () => {
  const { application, main, inGuest, embed } = await start();
  const site = await serveSite();
  await embed(site);
  await main(({ window }) => {
    guest.on('context-menu', () => window.popupMenu([{ label: 'Cut', action: () => guest.edit('cut') }]));
  });
  const page = await application.page('app/index');
  // The frame may become known here a little later than the element reports its load, hence the
  // poll.
  await expect.poll(() => page.frame({ url: `${site}/` })).toBeTruthy();
  const frame = page.frame({ url: `${site}/` });
  await frame?.getByLabel('Field').selectText();
  // The click falls on the selected text, which keeps the selection. The menu item is then looked
  // up inside the guest's frame, so a menu drawn elsewhere would not be found.
  await frame?.getByLabel('Field').click({ button: 'right', position: { x: 10, y: 8 } });
  await frame?.getByRole('menuitem', { name: 'Cut' }).click();
  await expect.poll(() => inGuest(() => document.querySelector('input')?.value)).toBe('');
});

test('clearing a partition takes what its guests stored, also once they are gone, and leaves the rest', async () => {
  const { main, inPage, inGuest, embed } = await start();
  const cleared = await serveSite();
  const kept = otherSite(cleared);
  // Fills four kinds of storage. The cookie needs SameSite=None and Secure to be kept in a frame
  // of another site, and the database is closed so that no open connection holds up its deletion.
  const store = async () => {
    localStorage.setItem('note', 'kept');
    Reflect.set(document, 'cookie', 'session=1; SameSite=None; Secure; Path=/');
    await caches.open('files');
    await new Promise((resolve) => {
      const opening = indexedDB.open('records');
      opening.onsuccess = () => resolve(opening.result.close());
    });
  };
  const stored = async () => [
    localStorage.length,
    document.cookie,
    await caches.keys(),
    (await indexedDB.databases()).length,
  ];
  const everything = [1, 'session=1', ['files'], 1];

  await inPage(store);
  for (const [site, partition] of [
    [cleared, 'persist:a'],
    [kept, 'persist:b'],
  ] as const) {
    await embed(site, { partition });
    await inGuest(store);
    expect(await inGuest(stored)).toEqual(everything);
    // No guest of the partition is left when it is cleared, so its sites must be known without
    // one.
    await inPage(() => element.remove());
  }
  await main(({ session }) => session.clearPartition('persist:a'));

  // These guests name no partition, yet the kept site finds what it stored under persist:b. Only
  // the site shown in persist:a has lost its data, and the host page still has its own.
  await embed(cleared);
  expect(await inGuest(stored)).toEqual([0, '', [], 0]);
  await embed(kept);
  expect(await inGuest(stored)).toEqual(everything);
  expect(await inPage(stored)).toEqual(everything);
});
