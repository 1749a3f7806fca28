/*
 * Sends values between pages and the main process, and checks what survives the copy, in which
 * order messages arrive, and what happens when a document or its process goes away. Page code
 * speaks through api; the main side answers with messages.handle and messages.on, and sends with
 * page.send. Several tests end their page work with an echo call, whose reply comes after all that
 * was sent before it, so results can be read without polling.
 */
import { expect, test } from 'vitest';
import { html, serve, usePageStage } from './page-stage';

const start = usePageStage();

test.each([true, false])('values and callbacks cross the bridge whole (isolated: %s)', async (isolated) => {
  const { main, inPage } = await start({ window: { page: { isolated } } });
  await main(({ messages }) => {
    messages.handle('fail', () => Promise.reject(new RangeError('too far')));
    messages.on('ping', (event, value) => event.page.send('pong', value));
  });

  const seen = await inPage(async () => {
    // JSON would lose nearly all of this: the key with undefined, the Map with a Date as its key,
    // the bytes and the class of the error.
    const sent = { none: undefined, map: new Map([[new Date(5), Uint8Array.of(1, 255)]]), error: new TypeError('bad') };
    const back = (await api.invoke('echo', sent)) as typeof sent;
    // Awaiting inside the try catches both a throw and a rejected promise. The instanceof check
    // demands an error of the page's own Error class, and gives false for one from another
    // context.
    const refusal = async (attempt: () => unknown) => {
      try {
        return await attempt();
      } catch (error) {
        return error instanceof Error && `${error.constructor.name}: ${error.message}`;
      }
    };

    const calls: string[] = [];
    // The same function is added and taken away again, so off must find the listener that on
    // registered for it.
    const removed = () => calls.push('removed');
    api.on('pong', removed);
    api.off('pong', removed);
    api.once('pong', (_event, value) => calls.push(`once ${value}`));
    api.on('pong', (_event, value) => calls.push(`on ${value}`));
    api.send('ping', 1);
    api.send('ping', 2);
    // This reply comes after both pongs, so calls is complete when it is read.
    await api.invoke('echo');

    return {
      keys: Object.keys(back),
      map: [...back.map].map(([date, bytes]) => [date.getTime(), bytes instanceof Uint8Array && [...bytes]]),
      error: back.error instanceof TypeError && back.error.message,
      calls,
      reads: [api.counter.reads, api.counter.reads],
      refusals: [
        await refusal(() => api.send('note', () => {})),
        await refusal(() => api.send('note', document.body)),
        await refusal(() => api.invoke('fail')),
        await refusal(() => api.invoke('nobody')),
      ],
      globals: Object.getOwnPropertyNames(window).filter((name) => name.startsWith('shell')),
    };
  });

  expect(seen).toEqual({
    keys: ['none', 'map', 'error'],
    map: [[5, [1, 255]]],
    error: 'bad',
    calls: ['once 1', 'on 1', 'on 2'],
    reads: [1, 2],
    refusals: [
      "TypeError: A value of the kind Function can't be copied",
      "TypeError: A value of the kind HTMLBodyElement can't be copied",
      'RangeError: too far',
      'Error: The channel "nobody" has no handler',
    ],
    globals: [],
  });
  await expect(main(({ page }) => page.send('count', Symbol()))).rejects.toThrow("can't be copied");
});

test('messages wait for the page, and keep their order across reloads', async () => {
  const { main } = await start();

  const { sent, counted } = await main(async ({ create, address }) => {
    const { page } = create();
    let sent = 0;
    page.send('count', sent++);
    // The messages run on through all five loads, so some are sent while one document goes and the
    // next is not ready.
    const stream = setInterval(() => page.send('count', sent++), 1);
    for (const round of [1, 2, 3, 4, 5]) await page.load(address(`app/index?round=${round}`));
    clearInterval(stream);
    await page.run('api.invoke("echo")');
    // The session storage outlives a reload, so it gathers the numbers from every document. With
    // three messages sent it must read 0, 1, 2; a lost, doubled or swapped one breaks the row.
    return { sent, counted: await page.run('Array.from(sessionStorage, Number)') };
  });

  expect(counted).toEqual([...Array(sent).keys()]);
});

test('a message arrives while its page still works, also when another went before it', async () => {
  const { main, inPage, heard } = await start();
  const site = await serve(async (request, response) => {
    response.writeHead(200, html);
    // The server answers once the main process has heard the second note, while the page is stuck
    // in its synchronous request. If the note doesn't come, String turns the failure into the
    // answer, which frees the page and shows the reason.
    const arrived = () => expect.poll(heard).toContainEqual(['note', 'second']);
    response.end(request.url === '/wait' ? await arrived().then(() => 'arrived', String) : '');
  });
  await main(({ page }, address) => page.load(address), site);

  const answer = await inPage(() => {
    api.send('note', 'first');
    api.send('note', 'second');
    const request = new XMLHttpRequest();
    request.open('GET', '/wait', false);
    request.send();
    return request.responseText;
  });

  expect(answer).toBe('arrived');
});

test('the reply to a document that is gone reaches no other', async () => {
  const { main } = await start();

  const reply = await main(async ({ page, messages, address }) => {
    // The handler hands out the resolve function of its own pending reply, so asked yields a
    // function that answers the call whenever the test likes.
    const asked = Promise.resolve().then(
      () => new Promise((resolve) => messages.handle('late', () => new Promise(resolve))),
    );
    await page.run('void api.invoke("late")');
    const answerOld = (await asked) as (value: string) => void;
    await page.load(address('app/other'));
    messages.handle('second', async () => {
      answerOld('for the old document');
      // One turn of the event loop lets the stale reply go out first, while the new document's
      // call is still waiting and could wrongly take it.
      await new Promise(setImmediate);
      return 'for the new document';
    });
    return page.run('api.invoke("second")');
  });

  expect(reply).toBe('for the new document');
});

test('a page asks from its first script under any policy, and its process is known and watched', async () => {
  const site = await serve((_request, response) => {
    response.writeHead(200, { ...html, 'Content-Security-Policy': "default-src 'none'; script-src 'unsafe-inline'" });
    response.end('<script>window.first = api.who()</script>');
  });
  const { main, heard } = await start();

  const { asked, pid } = await main(async ({ page, hear }, site) => {
    await page.load(site);
    page.on('render-process-gone', hear('gone'));
    return { asked: await page.run('first'), pid: page.pid };
  }, site);
  expect(asked).toEqual({ id: 1, pid });
  // This has to come before the kill, because process.kill with 0 would signal the test's own
  // process group.
  expect(pid).toBeGreaterThan(0);

  process.kill(pid, 'SIGKILL');
  await expect.poll(heard).toContainEqual(['gone', { reason: 'killed' }]);
  const revived = await main(({ page, address }) =>
    page.load(address('app/index')).then(() => page.run('api.who().id')),
  );
  expect(revived).toBe(1);
});
