/*
 * Checks what a page can learn from the main process and make it do, using an almost empty host
 * page. Most tests run a function inside that page, which calls the bridge or sends on raw
 * channels, and then compare the returned values with what the product reports from outside: its
 * windows, its log, its stored settings and the addresses it opened. Effects of one-way messages
 * are polled for, because sending returns before the main process has acted.
 */
import { existsSync, readFileSync } from 'node:fs';
import { hostname } from 'node:os';
import { dirname, join } from 'node:path';
import { expect, test } from 'vitest';
import { startProduct, useEmptyHostPage } from '../support/product';

const program = useEmptyHostPage();

test('the page learns about the application, the machine, its processes and how it was started', async () => {
  // The stored language is itself JSON, hence the inner quotes. It ends up in the query of the
  // page's address, while the languages of the argument arrive in the fragment as a list.
  const product = await startProduct({ program, args: ['--languages=de-DE,nl-NL'], stored: { language: '"nl-NL"' } });
  const seen = await product.inHost(async (api) => ({
    application: api.applicationInformation,
    machine: api.machineInformation,
    main: api.processIds.main,
    current: api.processIds.current,
    all: await api.processIds.getAll(),
    ids: [await api.getWindowIdsByTitle('EMPTY h'), await api.getWindowIdsByTitle('history')],
    userAgent: navigator.userAgent,
    query: location.search,
    options: JSON.parse(decodeURIComponent(location.hash.slice(1))),
  }));

  expect(seen).toMatchObject({
    application: { appPath: dirname(program), logPath: join(product.userData, 'logs') },
    machine: { hostName: hostname(), machineId: expect.any(String), platform: 'win32' },
    main: product.process.pid,
    all: expect.arrayContaining([seen.main, seen.current]),
    ids: [[String((await product.mainWindow()).id)], []],
    query: '?language=nl-NL&detectedLocale=en-US&runOnStartup=false',
    options: { languages: ['de-DE', 'nl-NL'] },
  });
  expect(seen.userAgent.endsWith(` kessa-client/${seen.application.version}`)).toBe(true);
  await expect.poll(() => product.log()).toContain(`pid tracked: ${seen.current} label: [MainWindow]`);
});

test('window commands reach the own or the named window, and the page hears of the new state', async () => {
  const product = await startProduct({ program });
  const seen = await product.inHost(async ({ windowManagement: window, getWindowIdsByTitle, ipcRenderer }) => {
    const [windowId] = await getWindowIdsByTitle('Empty host');
    // An id of 0 stands for the page's own window, and so does leaving the id out, as getSize
    // shows below. The id found by title is a string and works too. No window has the id 99, so
    // that command changes nothing and questions about it are answered with zeros or false.
    window.setPosition({ windowId: 0, args: { x: 10, y: 20 } });
    window.setSize({ windowId, args: { width: 800, height: 10 } });
    window.setSize({ windowId: 99, args: { width: 1000, height: 900 } });
    const answers = [await window.getPosition(windowId), await window.getSize(), await window.getSize(99)];
    // The listener is in place before the window is maximized, so the message can't be missed. Its
    // position and size are still those of the window before maximizing, with the height of 10
    // raised to the minimum of 720.
    const pushed = new Promise((resolve) =>
      ipcRenderer.on('window:state-changed', (_event, state) => state.maximized && resolve(state)),
    );
    window.maximize();
    return { answers, pushed: await pushed, maximized: [await window.isMaximized(), await window.isMaximized(99)] };
  });

  expect(seen).toMatchObject({
    answers: [
      [10, 20],
      [800, 720],
      [0, 0],
    ],
    pushed: { maximized: true, position: [10, 20], size: [800, 720] },
    maximized: [true, false],
  });
});

test('web and mail addresses open outside, others nowhere, and the page stays', async () => {
  const product = await startProduct({ program });
  const refusals = await product.inHost(async ({ ipcRenderer }) => {
    // Turning a rejection into its text lets all outcomes come back from the page as plain values.
    const open = (address: string) => ipcRenderer.invoke('shell:open-external', address).catch(String);
    await open('  HTTPS://one.example ');
    await open('mailto:ann@two.example');
    // Unlike the invoked channel, new windows and navigation give the page no refusal to catch.
    // That is why the smb address is looked for in the log, and why the title is read at the end
    // to see that the page has not been replaced.
    window.open('https://three.example/');
    window.open('smb://server/share');
    location.href = 'https://four.example/';
    return [await open('file:///etc/passwd'), await open('orvane://ststoken'), await open('five.example')];
  });

  expect(refusals).toEqual([
    expect.stringContaining("External 'file:' protocol is forbidden"),
    expect.stringContaining("External 'orvane:' protocol is forbidden"),
    expect.stringContaining('Invalid URL'),
  ]);
  await expect.poll(() => product.log()).toMatch(/Failed to open external url.*smb:/);
  await expect
    .poll(() => product.home.opened().toSorted())
    .toEqual(['https://four.example/', 'https://one.example/', 'https://three.example/', 'mailto:ann@two.example']);
  expect(await product.inHost(() => document.title)).toBe('Empty host');
});

test('of all devices, pages are granted headsets and their like', async () => {
  const product = await startProduct({ program });
  expect(await product.inHost(() => ['hid', 'usb', 'serial', 'bluetooth'].filter((kind) => kind in navigator))).toEqual(
    ['hid'],
  );
});

test("the browser's own schemes can't be claimed, and the command for a link names the program", async () => {
  const product = await startProduct({ program });
  await product.send('app:register-protocol', ['http', 'HTTPS', 'file', 'tel']);
  const claimed = async () => (await product.get<{ schemes: string[] }>('app')).schemes;
  // Of the four schemes only this one is accepted. Its arrival shows that the message has been
  // handled, without which the missing others would prove nothing.
  await expect.poll(claimed).toContain('tel');
  expect((await claimed()).filter((scheme) => /^(https?|file)$/i.test(scheme))).toEqual([]);
  const file = join(product.userData, 'registry.json');
  const registry = () => (existsSync(file) ? readFileSync(file, 'utf8') : '');
  // The registry is a JSON file, so the command's quotes are escaped in it. Encoding the expected
  // text the same way makes the two comparable.
  await expect.poll(registry).toContain(JSON.stringify(`"${process.execPath}" "${program}" "%1"`));
  expect(registry()).not.toMatch(/https?"|file"/i);
});

test("a page's log entry reaches the daily file sanitised, at the level that holds at that moment", async () => {
  const product = await startProduct({ program });
  await product.inHost(({ log, ipcRenderer }) => {
    const options = { detailed: false, logKeepingTime: '7d' };
    // The level changes between two calls of the same kind, so each entry has to be judged by the
    // level in force when it was sent. The first is dropped at 'warn'; the second passes at
    // 'info', with the sender kept and the message text replaced.
    ipcRenderer.send('logger:set-options', { ...options, level: 'warn' }, false);
    log(1, 'too quiet');
    ipcRenderer.send('logger:set-options', { ...options, level: 'info' }, false);
    log(1, 'chat arrived', { from: 'ann', text: 'private words' });
  });

  await expect.poll(() => product.log()).toMatch(/; info; .*chat arrived.*"from":"ann","text":"stripped value"/);
  expect(product.log()).not.toMatch(/too quiet|private words/);
});

test('malformed messages change nothing and end nothing', async () => {
  const product = await startProduct({ program, stored: { kept: 'value' } });
  const before = await product.mainWindow();
  const oneWay = {
    window: ['minimize', 'close', 'hide', 'maximize', 'destroy', 'openDevTools', 'set-position', 'set-size'],
    settings: ['runInBackgroundChange', 'runOnStartupChange', 'languageChange'],
    storage: ['setItem', 'setItems'],
    logger: ['set-options', 'send-message'],
    'logger-service': ['log'],
    notifications: ['app-notification'],
  };
  // Gives channel names such as 'window:minimize': 17 from the table and two more from the next
  // line.
  const messages = Object.entries(oneWay).flatMap(([area, names]) => names.map((name) => `${area}:${name}`));
  messages.push('storage:removeItem', 'register-diagnostic-handler');
  const requests = ['window:size', 'window:is-maximized', 'preload:window-id-by-title', 'shell:open-external'];

  const outcomes = await product.inHost(
    async ({ ipcRenderer }, { messages, requests }) => {
      const huge = 'x'.repeat(300_000);
      // Five argument lists that fit none of the channels: null, plain numbers, nested arrays, an
      // object with wrongly typed members, and very long strings.
      const forms = [[null], [-1, 7], [[['a']]], [{ windowId: {}, args: { x: '1' }, type: 7 }], [huge, huge]];
      const call = (member: 'send' | 'invoke', ...args: unknown[]) =>
        Reflect.apply(ipcRenderer[member], ipcRenderer, args);
      for (const channel of messages) for (const form of forms) call('send', channel, ...form);
      // These two have the right shape but values beyond what is accepted. The second names a key
      // that exists, so 'kept' must still have its old value at the end.
      call('send', 'window:set-size', { args: { width: 1e9 } });
      call('send', 'storage:setItem', 'kept', 'x'.repeat(9_000_000));
      const replies = requests.flatMap((channel) => forms.map((form) => call('invoke', channel, ...form)));
      return (await Promise.allSettled(replies)).map(({ status }) => status);
    },
    { messages, requests },
  );

  expect(new Set(outcomes)).toEqual(new Set(['rejected']));
  const { bounds, minimized, maximized } = before;
  expect(await product.mainWindow()).toMatchObject({ bounds, minimized, maximized, visible: true });
  expect(await product.get('loginItem')).toMatchObject({ openAtLogin: false });
  expect(await product.quit()).toBe(0);
  expect(product.stored()).toEqual({ kept: 'value', 'main-window-state': expect.any(String) });
  // 19 messages and 4 requests, each in 5 forms, make 115 refusals; the two oversized messages
  // bring them to 117. The line after this one also makes sure that the long strings were not
  // copied into the log.
  expect(product.log().match(/Ignored a malformed message/g)).toHaveLength((messages.length + requests.length) * 5 + 2);
  expect(product.log()).not.toMatch(/uncaughtException|unhandledRejection|xxxx/);
});
