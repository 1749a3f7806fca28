/*
 * Starts, restarts and ends the product as a real process and judges it by exit code, output, log
 * and the files it leaves. Tests about a second start share one home folder between two launches,
 * because the instance lock lies in the data folder there. startProduct is used where the product
 * is expected to come up, launchProduct where the test needs the process earlier or expects it to
 * end by itself. Several tests depend on hitting a short phase, so they wait for a lock file or a
 * log line before the next step.
 */
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { text } from 'node:stream/consumers';
import { Message, sessionBus } from '@jellybrick/dbus-next';
import { expect, onTestFinished, test, vi } from 'vitest';
import { reachSocket } from '#shell/private-socket';
import { bundleForNode } from '../../scripts/bundle.js';
import { findBrowser } from '../../src/shell/browser/find-browser.js';
import { Home } from '../support/home';
import { startSessionBus } from '../support/panel';
import { launchProduct, startProduct, useEmptyHostPage } from '../support/product';

const program = useEmptyHostPage();

test('a second start hands over and shows the window; with -m it runs beside the first', async () => {
  const first = await startProduct({ program });
  const { home } = first;
  await first.send('window:minimize');
  await expect.poll(() => first.mainWindow()).toMatchObject({ minimized: true });

  // The argument breaks off inside a percent-encoded character, so it can't be decoded. The first
  // instance must only log that and leave its window minimized, which is checked after the
  // independent start below.
  await first.raise('app', 'second-instance', ['kessa', '--feature-flags=%E0%A4%A']);
  await expect.poll(() => first.log()).toContain('The command line of a second instance was ignored');
  const beside = await startProduct({ program, home, args: ['-m'] });
  expect(await beside.quit()).toBe(0);
  expect(await first.mainWindow()).toMatchObject({ minimized: true });

  const second = launchProduct({ program, home });
  expect(await second.exited).toBe(0);
  expect(second.output).toContain('already running');
  await expect.poll(() => first.mainWindow()).toMatchObject({ minimized: false, focused: true });
});

test('a start that gets no answer says so, and is heard once the first instance goes on', async () => {
  const first = await startProduct({ program });
  await first.send('window:minimize');
  await expect.poll(() => first.mainWindow()).toMatchObject({ minimized: true });
  // A stopped process keeps its lock but can't answer, so the second start gives up with code 2.
  // Its request is not lost: once the process continues, the window comes back without a further
  // start.
  first.process.kill('SIGSTOP');

  const second = launchProduct({ program, home: first.home });
  expect(await second.exited).toBe(2);
  expect(second.output).toContain("doesn't answer");
  first.process.kill('SIGCONT');
  await expect.poll(() => first.mainWindow()).toMatchObject({ minimized: false });
});

test("runs with Ubuntu's browser, which loses sockets and sees no hidden folder", async () => {
  const home = new Home();
  const browser = join(home.path, 'bin/chromium-browser');
  // Stands in for the browser command: each of the descriptors 1 to 4 that is a socket is replaced
  // by /dev/null before the real browser takes over. The eval is needed because a shell accepts
  // only a literal number in front of a redirection. The browser's path is filled in when the
  // script is written.
  const script = `#!/bin/sh
    # In place of /snap/bin/chromium.
    for number in 1 2 3 4; do [ ! -S /dev/fd/$number ] || eval "exec $number<>/dev/null"; done
    exec '${findBrowser()}' "$@"`;
  writeFileSync(browser, script, { mode: 0o755 });
  const product = await startProduct({ program, home, env: { CHROMIUM_PATH: browser } });

  // The profile has to lie in a folder that isn't hidden, since this browser could not use one
  // below a name with a leading dot.
  expect((await product.ready()).profile).toContain(join(home.path, 'snap/chromium/common/'));
  expect(await product.inHost(() => navigator.userAgent)).toMatch(/ Chrome\/[1-9]/);
  expect(await product.quit()).toBe(0);
  await expect.poll(() => home.processes()).toEqual([]);
});

test('a start that fails also says so on the desktop, for somebody who has clicked an icon', async () => {
  const home = new Home();
  await startSessionBus(home);
  const notices = sessionBus({ busAddress: home.env.DBUS_SESSION_BUS_ADDRESS });
  onTestFinished(() => notices.disconnect());
  // The test itself plays the notification service, so it must own this name before the product
  // starts.
  await notices.requestName('org.freedesktop.Notifications', 0);
  const shown = new Promise<unknown[]>((resolve) =>
    notices.addMethodHandler((call) => {
      resolve(call.body);
      // The method returns the id of the notification as an unsigned number, and the caller waits
      // for that reply.
      return notices.send(Message.newMethodReturn(call, 'u', [1]));
    }),
  );

  const product = launchProduct({ home, env: { CHROMIUM_PATH: '/<none>' } });
  expect(await product.exited).toBe(1);
  // The arguments are application name, replaced id, icon, title and text, so the first three are
  // skipped. The text may contain markup, which is why the '<' of the path arrives escaped.
  const [, , , title, text] = await shown;
  expect(title).toBe('Orvane Kessa');
  expect(text).toMatch(/^Orvane Kessa could not start\. The browser \/&lt;none> can't be run .* Install Chromium/);
});

test('a start by the user shows the window, also while the application is still starting at login', async () => {
  // Everything stored here asks for a window out of sight, as does the argument for a start at
  // login. Only the second start can be the reason that the window shows.
  const state = { size: [900, 750], position: [50, 50], minimized: true, inTray: true };
  const stored = { 'main-window-state': JSON.stringify(state) };
  const first = launchProduct({ program, stored, args: ['--auto-launched-on-startup'] });
  // The lock file appears before the application reports that it is running. Starting the second
  // one at this point makes its request arrive during the first one's start.
  await vi.waitUntil(() => existsSync(join(first.userData, 'instance-lock')), 45_000);

  const second = launchProduct({ program, home: first.home });
  expect(await second.exited).toBe(0);
  await expect.poll(() => first.output).toContain('is running');
  await expect.poll(() => first.mainWindow()).toMatchObject({ minimized: false, focused: true });
});

test('a start while the application ends is left to begin anew', async () => {
  const product = await startProduct({ program });
  // The connection is made while the application still runs, but the arguments go over it only
  // after quitting has begun. That places the request in the gap between the two.
  const owner = await reachSocket(join(product.userData, 'instance-lock'));
  if (!owner) throw new Error('Nobody holds the lock of the instance.');
  // The host has half a second for its farewells.
  await product.notify('app:quit-notice-wanted', true);
  await product.send('window:close');
  // Checked every 5 milliseconds, because the phase in which the request has to arrive is only
  // half a second long.
  await vi.waitUntil(() => product.log().includes('Platform.quit called'), { timeout: 45_000, interval: 5 });

  owner.end(JSON.stringify(['kessa']));
  expect(await text(owner)).toBe('');
  expect(await product.exited).toBe(0);
});

test('a terminal that closes, and says so twice, lets it end in order', async () => {
  const product = await startProduct({ program });
  // The host has half a second for its farewells.
  await product.notify('app:quit-notice-wanted', true);
  product.process.kill('SIGHUP');
  await vi.waitUntil(() => product.log().includes('Platform.quit called'), { timeout: 45_000, interval: 5 });
  // The second signal arrives while the first is still being dealt with. Without a handler at that
  // moment it would kill the process, and there would be no exit code of 0.
  product.process.kill('SIGHUP');

  expect(await product.exited).toBe(0);
});

test('closing the window ends everything in order, with the last setting written and the page told', async () => {
  const product = await startProduct({
    program,
    args: ['--access-code=hush-code', '--code-verifier', 'hush-verifier'],
  });
  // The setting is sent immediately before the window closes, so it is kept only if ending waits
  // for the write. The mark made on unloading is read by a later start from the same home, which
  // shows that the page was told and that its own storage was saved too.
  await product.inHost(({ ipcRenderer, windowManagement }) => {
    ipcRenderer.send('logger:set-options', { level: 'debug', detailed: true, logKeepingTime: '7d' }, true);
    addEventListener('beforeunload', () => localStorage.setItem('unloaded', 'yes'));
    ipcRenderer.send('storage:setItem', 'last', 'word');
    windowManagement.close();
  });

  expect(await product.exited).toBe(0);
  expect(product.stored().last).toBe('word');
  const steps = [
    'closing main window',
    'Platform.quit called',
    '(FileStorageService) disposed',
    'Subscriptions disposed',
    '[MainWindow] dispose',
    'Exiting',
  ];
  const lines = product.log().split('\n');
  // Collects the steps in the order of the log's lines, so a missing, repeated or misplaced one
  // makes the lists differ.
  expect(lines.flatMap((line) => steps.filter((step) => line.includes(step)))).toEqual(steps);
  // Both the access code and the verifier begin with this word, so one search covers the two ways
  // of passing an argument.
  expect(product.log()).not.toContain('hush');
  expect(product.output.trim().split('\n').length).toBeLessThanOrEqual(3);
  await expect.poll(() => product.home.processes()).toEqual([]);

  const again = await startProduct({ program, home: product.home });
  expect(await again.inHost(() => localStorage.getItem('unloaded'))).toBe('yes');
});

test('a service that can neither start nor stop keeps nothing else from doing so', async () => {
  const failing = join(dirname(program), 'failing.js');
  // The fixture is TypeScript and is bundled into a program of its own, next to that of the empty
  // host page.
  await bundleForNode({ entryPoints: [join(import.meta.dirname, 'fixtures/failing-service.ts')], outfile: failing });
  const product = await startProduct({ program: failing });
  await product.inHost(({ ipcRenderer, windowManagement }) => {
    ipcRenderer.send('storage:setItem', 'last', 'word');
    windowManagement.close();
  });

  expect(await product.exited).toBe(0);
  expect(product.stored().last).toBe('word');
  // The pattern spans lines and demands both failures in this order. Together with the stored word
  // and the exit code it shows that the other services went on.
  expect(product.log()).toMatch(/Failed to initialize.*broken on purpose.*Failed to dispose.*broken on purpose/s);
});

test('ends when its main window is destroyed, even if it should run in the background', async () => {
  const product = await startProduct({ program });
  await product.inHost(({ ipcRenderer, windowManagement }) => {
    ipcRenderer.send('settings:runInBackgroundChange', true);
    // Destroying the window in a later task lets this call return before its page is gone.
    setTimeout(() => windowManagement.destroy());
  });
  expect(await product.exited).toBe(0);
});

test('restarts with diagnostics once, with every argument unchanged but for the link and the access code', async () => {
  // Quotes, an ampersand, a command substitution and a variable would all be changed if a shell
  // took part in the restart. The request is sent twice below, yet only one restart may follow.
  const args = ['--update-channel=a "b" & $(touch $HOME/run) %PATH%'];
  const product = await startProduct({ program, args: ['--access-code=hush', ...args, 'orvane://chat/amara'] });
  await product.inHost(({ ipcRenderer }) => {
    for (const _time of [1, 2])
      ipcRenderer.send('notifications:app-notification', { type: 'restart-with-diagnostics' });
  });
  expect(await product.exited).toBe(0);

  const { pid } = await product.ready();
  // The kernel separates the arguments by null characters and ends with one. The slice drops the
  // executable, the program file and the empty piece after the last separator.
  const commandLine = readFileSync(`/proc/${pid}/cmdline`, 'utf8').split('\0').slice(2, -1);
  expect(commandLine).toEqual(['--shell-test', ...args, '--enable-logging', '--v=1']);
  // The engine's child processes carry a --type argument, so this finds one that was given the
  // logging level as well.
  expect(product.home.processes().some(({ command }) => /--type=.*--v=1/.test(command))).toBe(true);
  expect(readdirSync(product.home.temp).filter((name) => name.startsWith('relaunch'))).toEqual([]);
  expect(readdirSync(join(product.userData, 'logs'))).toContainEqual(expect.stringMatching(/^advanced-log-.*\.txt$/));
});

test('keeps its data where it is told to, and with --diag the engine logs there too', async () => {
  const args = ['--user-data-path', 'profiles/zweites Büro', '--diag'];
  // The folder's name has a space and a letter outside ASCII, and the locale is the plain C one.
  // The path is relative and is expected below the usual data folder, whose own log folder must
  // then not appear.
  const product = await startProduct({ program, args, env: { LC_ALL: 'C' } });
  const logs = join(product.userData, 'profiles/zweites Büro/logs');

  expect(await product.inHost((api) => api.applicationInformation.logPath)).toBe(logs);
  expect(readdirSync(logs).join()).toMatch(/advanced-log-[\d-]+T[\d.-]+Z\.txt/);
  expect(existsSync(join(product.userData, 'logs'))).toBe(false);
});

// In each row 'logs' tells whether the failure is expected in the log file besides the output. The
// first two folders can't be created because /dev/null is no folder and /proc accepts no new
// entries. Rows without args or env pass undefined.
test.for([
  {
    args: ['--user-data-path=/dev/null/data'],
    says: /\/dev\/null\/data can't be created.*--user-data-path/,
    logs: true,
  },
  { env: { XDG_CONFIG_HOME: '/proc/data' }, says: /\/proc\/data\/Orvane Kessa can't be created/, logs: false },
  { env: { CHROMIUM_PATH: '/no/such/browser' }, says: /CHROMIUM_PATH/, logs: true },
  { args: ['--feature-flags={'], says: /--feature-flags takes a URI-encoded JSON object/, logs: false },
  { env: { KESSA_DEPLOYMENT: 'nowhere' }, says: /nowhere\.json can't be read.*Set KESSA_DEPLOYMENT/, logs: false },
])('a start that fails ends with code 1 and advice: $args $env', async ({ args, env, says, logs }) => {
  const product = launchProduct({ program, args, env });

  expect(await product.exited).toBe(1);
  expect(product.output).toMatch(says);
  // Advice is meant for the user, so no line of a stack trace may appear.
  expect(product.output).not.toMatch(/^\s+at /m);
  expect(product.log().includes('Application failed on start')).toBe(logs);
});

test('runs at login by default, and follows the setting', async () => {
  const first = await startProduct({ program });
  expect((await first.mainWindow()).url).toContain('runOnStartup=true');
  await first.send('settings:runOnStartupChange', true);
  await expect.poll(() => first.get('loginItem')).toMatchObject({ openAtLogin: true });
  const autostart = join(first.home.config, 'autostart');
  const [entry = ''] = readdirSync(autostart);
  expect(readFileSync(join(autostart, entry), 'utf8')).toContain('--auto-launched-on-startup');

  await first.send('settings:runOnStartupChange', false);
  await expect.poll(() => first.get('loginItem')).toMatchObject({ openAtLogin: false });
  await first.quit();
  // Uses the same home after an orderly end, so the answer comes from what the first run has
  // stored.
  const second = await startProduct({ program, home: first.home });
  expect((await second.mainWindow()).url).toContain('runOnStartup=false');
});

test('of two quick changes to running at login, the later one holds', async () => {
  const product = await startProduct({ program });
  await product.send('settings:runOnStartupChange', true);
  // The changes are sent without a pause, and the request after them is awaited. The login item is
  // then read once and not polled, so the last change must have taken effect by then and no
  // earlier one may overtake it.
  await product.inHost(({ ipcRenderer }) => {
    for (const flag of [true, false, true]) ipcRenderer.send('settings:runOnStartupChange', flag);
    return ipcRenderer.invoke('storage:backup');
  });

  expect(await product.get('loginItem')).toMatchObject({ openAtLogin: true });
});

test('a login item that cannot be written costs nothing else', async () => {
  const home = new Home();
  // A plain file where the folder should be makes writing any entry in it fail.
  writeFileSync(join(home.config, 'autostart'), 'a file in the way');
  const product = await startProduct({ program, home });
  await product.send('settings:runOnStartupChange', true);

  await expect.poll(() => product.log()).toContain('Failed to change the login item');
  expect(await product.quit()).toBe(0);
});
