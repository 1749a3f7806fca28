/*
 * Runs an application built on the shell in a home folder of its own and checks how it deals with
 * the Linux desktop: link handlers, autostart, xdg-open, displays and idle state. Functions given
 * to `application.run` are executed inside the application, and the tests then read the files it
 * wrote, the addresses that reached xdg-open or the events it heard. Values such as displays can
 * be set from outside to imitate changes of the machine.
 */
import { execFile } from 'node:child_process';
import { appendFileSync, mkdirSync, readdirSync, readFileSync, symlinkSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { expect, test } from 'vitest';
import { Home } from '../support/home';
import { useRemoteShell } from './remote';

const { start } = useRemoteShell();

test('a claimed scheme has an entry whose links reach the running instance, and other handlers stay', async () => {
  const home = new Home();
  const list = join(home.config, 'mimeapps.list');
  const others = '[Added Associations]\nx-scheme-handler/tel=phone.desktop;\n\n[Default Applications]\n';
  writeFileSync(list, `${others}text/plain=editor.desktop\nx-scheme-handler/tel=phone.desktop\n`);
  const application = await start({ home, args: [`--data=${home.path}/other-data`, '--secret=1'] });

  // The line break in the third name would add a line of its own to the desktop entry, so the
  // claim is refused.
  const claimed = await application.run(({ app }) =>
    ['tel', 'fixture', 'x\nExec=evil'].map((name) => app.claimScheme(name)),
  );
  expect(claimed).toEqual([true, true, false]);
  // The existing choice for tel is replaced in place and the new scheme is put at the top of its
  // section. The associations above also name tel, but are no defaults and stay as they were.
  expect(readFileSync(list, 'utf8')).toBe(
    `${others}x-scheme-handler/fixture=links-shell-fixture.desktop\ntext/plain=editor.desktop\nx-scheme-handler/tel=links-shell-fixture.desktop\n`,
  );

  const entry = readFileSync(join(home.data, 'applications/links-shell-fixture.desktop'), 'utf8');
  expect(entry).toContain('MimeType=x-scheme-handler/tel;x-scheme-handler/fixture;');
  // Does what a desktop does with a link: takes the Exec line, puts the address in place of `%u`
  // and runs the result. Splitting at spaces suffices as long as no path contains one.
  const [program = '', ...args] = /^Exec=(.*)$/m.exec(entry)?.[1]?.replace('%u', 'tel:123').split(' ') ?? [];
  await promisify(execFile)(program, args, { env: home.env });
  // The second start hands its arguments to the running instance. `--secret=1` is missing from
  // them, so it was not written into the entry, while the data folder was.
  await expect
    .poll(() => application.run(({ secondStarts }) => secondStarts))
    .toEqual([[`--data=${home.path}/other-data`, 'tel:123']]);
});

test("an earlier version's entry gets its new name wherever the user has chosen it, and one of their own stays", async () => {
  const home = new Home();
  const list = join(home.config, 'mimeapps.list');
  const applications = join(home.data, 'applications');
  const [former, kept] = [join(applications, 'shell-fixture.desktop'), join(home.path, 'kept.desktop')];
  const entry = '[Desktop Entry]\nType=Application\nName=Shell Fixture\nExec=earlier %u\n';
  mkdirSync(applications);
  writeFileSync(kept, `${entry}NoDisplay=true\nMimeType=x-scheme-handler/tel;\n`);
  // The former entry is a link to a file that lies elsewhere.
  symlinkSync(kept, former);
  // The name chosen for sip merely ends in the former name and must stay, so names have to be
  // compared whole.
  const choices = (name: string) => `x-scheme-handler/tel=${name}\nx-scheme-handler/sip=my-shell-fixture.desktop\n`;
  writeFileSync(list, `[Default Applications]\n${choices('shell-fixture.desktop')}`);

  const application = await start({ home });
  const claim = () => application.run(({ app }) => app.claimScheme('fixture'));
  expect(await claim()).toBe(true);
  expect(readdirSync(applications)).toEqual(['links-shell-fixture.desktop']);
  // The link got the new name but still leads to this file, which is why the added scheme turns up
  // here.
  expect(readFileSync(kept, 'utf8')).toContain('MimeType=x-scheme-handler/tel;x-scheme-handler/fixture;');
  expect(readFileSync(list, 'utf8')).toContain(choices('links-shell-fixture.desktop'));

  // Unlike the first entry, this one has neither `NoDisplay` nor a `MimeType` line. It counts as
  // the user's own and keeps its name and content.
  writeFileSync(former, `${entry}Icon=mine\n`);
  expect(await claim()).toBe(true);
  expect(readFileSync(former, 'utf8')).toContain('Icon=mine');
});

test('the login item is an autostart entry, which the user can switch off', async () => {
  const application = await start();
  const file = join(application.home.config, 'autostart/shell-fixture.desktop');
  await application.run(({ app }) => app.setLoginItem({ openAtLogin: true, args: ['--auto', '100% "$x"\nExec=evil'] }));
  // In an Exec line a percent sign is doubled, and quotes and dollar signs get a backslash, which
  // the file format doubles in turn. The line break is written as `\n`, so the argument cannot
  // begin a second Exec line.
  expect(readFileSync(file, 'utf8')).toContain(String.raw`main.js --auto "100%% \\"\\$x\\"\nExec=evil"`);
  expect(await application.get('loginItem')).toMatchObject({ openAtLogin: true });

  // `Hidden=true` marks an entry as switched off although the file exists, so the item is still
  // listed, but not as enabled.
  appendFileSync(file, 'Hidden=true\n');
  expect(await application.get('loginItem')).toMatchObject({
    openAtLogin: false,
    launchItems: [{ name: 'Shell Fixture', enabled: false }],
  });
  // Unlike the user's switch, this leaves no item at all.
  await application.run(({ app }) => app.setLoginItem({ openAtLogin: false }));
  expect(await application.get('loginItem')).toMatchObject({ openAtLogin: false, launchItems: [] });
});

test('addresses and folders go to xdg-open as one argument, and its failure is reported', async () => {
  const application = await start();
  // The function runs in the application, so the address is passed along as an argument instead of
  // being captured.
  const open = (url: string) => application.run(({ desktop }, url) => desktop.openExternal(url), url);
  await open('https://example.invalid/?a=$(id);b c');
  // xdg-open would take this for an option. It is refused beforehand, and so is absent from the
  // opened addresses below.
  await expect(open('--help')).rejects.toThrow('with a scheme');
  await application.run(({ desktop }) => desktop.showInFolder('/some folder/file.txt'));
  await expect.poll(() => application.home.opened()).toEqual(['https://example.invalid/?a=$(id);b c', '/some folder']);

  // Replaces the xdg-open of this home with one that fails.
  writeFileSync(join(application.home.path, 'bin/xdg-open'), '#!/bin/sh\nexit 3');
  await expect(open('unknown:thing')).rejects.toThrow('code 3');
});

test('changes of the displays are announced, and a rectangle finds its display', async () => {
  const application = await start();
  await application.run(({ desktop, heard }) => {
    for (const event of ['display-added', 'display-removed', 'display-metrics-changed'] as const) {
      desktop.on(event, (_event, { bounds }) => heard.push(`${event} ${bounds.x}`));
    }
  });
  const [real] = await application.get<object[]>('displays');
  const second = { id: 'second', bounds: { x: 1600, y: 0, width: 800, height: 600 } };
  await application.set('displays', [real, second]);
  // With a width of 400, the rectangle at 1300 reaches 100 pixels into the second display and
  // stays with the first, while the one at 1500 has 300 pixels there and goes to the second. Those
  // at 9000 and -9000 touch neither and get the nearest.
  const matches = await application.run(({ desktop }) =>
    [1300, 1500, 9000, -9000].map((x) => desktop.displayMatching({ x, y: 0, width: 400, height: 300 }).bounds.x),
  );
  expect(matches).toEqual([0, 1600, 1600, 0]);

  await application.set('displays', [second]);
  // Removing the first display causes two events, its removal and a change of the remaining one,
  // in this order.
  expect(await application.heard()).toEqual([
    'display-added 1600',
    'display-removed 0',
    'display-metrics-changed 1600',
  ]);
});

test('the idle state comes from the browser, unless a test sets it', async () => {
  const application = await start();
  const idleState = () => application.run(({ desktop }) => desktop.idleState(1));
  // The real state depends on the machine running the test, so either value will do.
  expect(['active', 'idle']).toContain(await idleState());
  await application.set('idleState', 'locked');
  expect(await idleState()).toBe('locked');
});
