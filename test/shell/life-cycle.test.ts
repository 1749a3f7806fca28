/*
 * Runs the application as separate processes and checks how they start, share a home folder and
 * end, even when one is killed. A second start with the same home meets the first one's lock and
 * profile. While an application runs, functions are sent into its main process; after that its
 * exit code, its output and the processes left in its home tell the rest.
 */
import { mkdirSync, symlinkSync, writeFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import { describe, expect, test } from 'vitest';
import { reachSocket } from '#shell/private-socket';
import { launch } from '../support/application';
import { Home } from '../support/home';
import { useRemoteShell } from './remote';

const { program, start } = useRemoteShell();

type Started = Awaited<ReturnType<typeof start>>;
/**
 * Without a browser process the result is NaN, which process.kill refuses.
 */
const browserPid = (application: Started) =>
  application.run(async ({ app }) => (await app.processes()).find(({ type }) => type === 'browser')?.pid ?? Number.NaN);

describe('one instance', () => {
  test('of many starts at once, one stays and gets the command lines of the others', async () => {
    const home = new Home();
    // All six share one home and so compete for one lock; each has its own argument to be
    // recognised by.
    const starts = Array.from({ length: 6 }, (_, index) => launch({ program, home, args: [`link ${index}`] }));
    await expect
      .poll(() => starts.filter(({ process }) => process.exitCode === 0), { timeout: 45_000 })
      .toHaveLength(5);

    const owner = starts.find(({ process }) => process.exitCode === null);
    await owner?.ready();
    // The owner is whichever start is still running. If it is the third, links 0, 1, 3, 4 and 5
    // are expected. The list is in index order, and the received one is sorted because the
    // handovers come in no fixed order.
    const others = starts.flatMap((other, index) => (other === owner ? [] : [['--shell-test', `link ${index}`]]));
    const handedOver = () => owner?.set('run', { source: '({ secondStarts }) => secondStarts.sort()' });
    await expect.poll(handedOver).toEqual(others);
  });

  test('a start that meets an ending instance takes its place', async () => {
    const first = await start();
    await first.run(({ app }) => {
      // The first instance stays alive for three more seconds without its listeners, so the next
      // start meets it while it is ending and has to wait for the lock.
      app.removeAllListeners();
      setTimeout(() => app.exit(0), 3000);
    });
    const next = await start({ home: first.home });
    expect([first.process.exitCode, next.process.exitCode]).toEqual([0, null]);
  });

  test('rubbish on the lock is ignored', async () => {
    const application = await start();
    const lock = join((await application.ready()).userData, 'instance-lock');
    // Empty text, broken JSON, valid JSON of the wrong shape, a member that is no string, and two
    // million characters. The good one comes last, so its arrival shows that the lock still
    // answers after all the others.
    for (const text of ['', '{', 'null', '[]', '"x"', '["x", {}]', `["${'x'.repeat(2e6)}"]`, '["x", "sound"]']) {
      const socket = await reachSocket(lock);
      // Sends the text and waits for the close before the next one. resume discards what comes
      // back; unread data would hold up the close.
      await new Promise((resolve) => socket?.on('close', resolve).resume().end(text));
    }
    await expect.poll(() => application.run(({ secondStarts }) => secondStarts)).toEqual([['sound']]);
  });

  test('a start without the lock takes the next profile', async () => {
    const first = await start();
    const second = await start({ home: first.home, args: ['--no-lock'] });
    expect(basename((await first.ready()).profile)).toBe('browser');
    expect(basename((await second.ready()).profile)).toBe('browser-2');
  });
});

describe('ending', () => {
  test('a quit can be refused at each step, and then ends everything', async () => {
    const application = await start();
    await application.open();
    // Each listener refuses once. The first quit stops at before-quit, the second gets as far as
    // the window's close. The third, below, closes the window and stops at will-quit, and
    // application.quit then ends the program.
    await application.run(({ app, windows }) => {
      app.once('before-quit', (event) => event.preventDefault());
      windows.byId(1)?.once('close', (event) => event.preventDefault());
      app.once('will-quit', (event) => event.preventDefault());
      app.quit();
      app.quit();
    });
    expect(await application.run(({ windows }) => windows.all().length)).toBe(1);

    await application.run(({ app }) => app.quit());
    await expect.poll(() => application.output).toContain('will-quit');
    // Two attempts to close but one end: the first "1 close" is the refused one.
    expect((await application.heard()).filter((event) => /close/.test(event))).toEqual([
      '1 close',
      '1 close',
      '1 closed',
    ]);

    expect(await application.quit()).toBe(0);
    await expect.poll(() => application.home.processes()).toEqual([]);
  });

  test('closing the last window quits, but replacing it does not', async () => {
    const application = await start();
    // destroy returns nothing, so the right side runs in the same turn and the second window is
    // there before a quit can begin. void keeps the window out of the result.
    await application.run(({ open }) => open().destroy() ?? void open());
    await expect.poll(application.heard).toContain('2 ready-to-show');
    expect(application.output).not.toContain('quit');
    await expect.poll(async () => (await application.context()).pages()).toHaveLength(1);

    await application.raise('window.2', 'close');
    expect(await application.exited).toBe(0);
    expect(application.output).toContain('before-quit\nwill-quit');
  });

  test('a quit that follows the end of the last window is not begun twice', async () => {
    const application = await start();
    // The end of the last window starts a quit by itself, and app.quit asks for another in the
    // same turn. Refusing will-quit keeps the program alive, so the output can be counted after a
    // further window has opened.
    await application.run(({ app, open }) => {
      app.once('will-quit', (event) => event.preventDefault());
      open().destroy();
      app.quit();
    });
    await application.open();
    expect(application.output.match(/before-quit/g)).toHaveLength(1);
  });

  test('exit raises nothing, and the relaunched copy finds what the pages stored', async () => {
    const application = await start();
    const before = await application.ready();
    await (await application.open()).run((window) => window.page.run('localStorage.note = "kept"'));
    await application.run(({ app }) => {
      app.relaunch({ args: ['--shell-test', 'again'] });
      // Delayed by a turn, so that the answer to this run can leave before the process ends.
      setImmediate(() => app.exit(3));
    });
    expect(await application.exited).toBe(3);
    expect(application.output).not.toContain('quit');

    // From here on the same object speaks to the relaunched copy.
    expect((await application.ready()).profile).toBe(before.profile);
    expect(await application.run(({ app }) => app.commandLine.at(-1))).toBe('again');
    expect(await (await application.open()).run((window) => window.page.run('localStorage.note'))).toBe('kept');
  });

  test('when the main process is killed, the next start works at once, and no browser stays', async () => {
    const first = await start();
    await first.open();
    first.process.kill('SIGKILL');
    await first.exited;

    const second = await start({ home: first.home });
    await second.open();
    // The plain name shows that the profile was free again; a browser left over from the first
    // start would have pushed this one to browser-2.
    expect(basename((await second.ready()).profile)).toBe('browser');
    second.process.kill('SIGKILL');
    // Both starts share the home, so an empty list covers the browsers of both.
    await expect.poll(() => first.home.processes()).toEqual([]);
  });

  test('when the browser is killed, the main process says so and ends', async () => {
    const application = await start();
    await application.open();
    process.kill(await browserPid(application), 'SIGKILL');
    expect(await application.exited).toBe(1);
    expect(application.output).toContain('ended unexpectedly by SIGKILL');
    // Neither an event of an orderly quit nor a line of a stack trace, which begins with spaces
    // and "at".
    expect(application.output).not.toMatch(/quit|^\s+at /m);
    await expect.poll(() => application.home.processes()).toEqual([]);
  });
});

describe('starting', () => {
  test.each([
    ['a missing browser', { browser: 'nowhere' }, /nowhere can't be run \(ENOENT\)\. Install Chromium/],
    ['a failing browser', { browser: 'failing' }, /ended unexpectedly with code 7: libnothing is missing/],
    ['an unwritable user-data folder', { data: 'failing/below-a-file' }, /below-a-file can't be written/],
    ['a full disk', { data: 'full' }, /full can't be written \(ENOSPC\)\. Check its permissions and free space/],
  ])('%s is named, without a stack trace', async (_name, fault: { browser?: string; data?: string }, message) => {
    const home = new Home();
    // One file serves two cases: run as the browser it prints a reason and exits with 7, and as a
    // plain file it can't hold the folder below-a-file.
    writeFileSync(join(home.path, 'failing'), '#!/bin/sh\necho libnothing is missing >&2\nexit 7', { mode: 0o755 });
    mkdirSync(join(home.path, 'full'));
    // Writing to /dev/full fails with ENOSPC, which imitates a full disk for whatever is written
    // to .room.
    symlinkSync('/dev/full', join(home.path, 'full/.room'));
    const application = launch({
      program,
      home,
      args: fault.data ? [`--data=${join(home.path, fault.data)}`] : [],
      env: fault.browser ? { CHROMIUM_PATH: join(home.path, fault.browser) } : {},
    });
    expect(await application.exited).toBe(1);
    expect(application.output).toMatch(message);
    expect(application.output).not.toMatch(/^\s+at /m);
  });

  test('the browser gets the logging switches and all disabled features, and runs headless without a display', async () => {
    // No display is expected at :59000, which brings about the headless run. --other is there to
    // show that unknown arguments are not passed on.
    const application = await start({ args: ['--enable-logging', '--v=0', '--other'], env: { DISPLAY: ':59000' } });
    const pid = await browserPid(application);
    const command = application.home.processes().find((process) => process.pid === pid)?.command;
    expect(command).toContain('--enable-logging --v=0');
    // All features must stand in one switch, since Chromium heeds only the last of several with
    // the same name.
    expect(command).toMatch(/--disable-features=Translate\S*,FirstFeature,SecondFeature/);
    expect(command).not.toContain('--other');
    expect(application.output.match(/headless\. To look at them/g)).toHaveLength(1);
  });
});
