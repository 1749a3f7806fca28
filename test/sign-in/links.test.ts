/*
 * Follows links of the orvane scheme through the command that the desktop itself would run. The
 * product registers that command in a Home; linkCommand reads it from there, and follow spawns it
 * with a link in the place of "%u". If an instance already runs in the same Home, the new process
 * hands its link over and exits with 0, which follow checks. The tests then look at the path of
 * the host page, before and after a sign-in.
 */
import { spawn } from 'node:child_process';
import { existsSync, readFileSync, symlinkSync } from 'node:fs';
import { join, relative } from 'node:path';
import { expect, test, vi } from 'vitest';
import { root } from '../../scripts/process.js';
import { findBrowser } from '../../src/shell/browser/find-browser.js';
import { Home } from '../support/home';
import { launchProduct, startProduct } from '../support/product';
import { openLoginWindow, signIn, signOut, submitLogin } from '../support/sign-in';
import { expectOnlyMainWindow, expectPlace, startSignedOut } from './stage';

/** What the desktop runs for a link of the scheme, with "%u" in the link's place. */
function linkCommand(home: Home): Promise<string[]> {
  // Reading throws until the files are there, and waitFor then tries again. Without a handler line
  // the entry is empty, so the path is that of the folder, which can't be read as a file either.
  return vi.waitFor(() => {
    const [, entry = ''] =
      /^x-scheme-handler\/orvane=(.+)$/m.exec(readFileSync(join(home.config, 'mimeapps.list'), 'utf8')) ?? [];
    const [, exec = ''] = /^Exec=(.+)$/m.exec(readFileSync(join(home.data, 'applications', entry), 'utf8')) ?? [];
    // A quoted word loses its quotes but keeps its spaces: "/a b/c" %u becomes the two words /a
    // b/c and %u.
    return [...exec.matchAll(/"([^"]*)"|\S+/g)].map(([word, quoted]) => quoted ?? word);
  }, 45_000);
}

/** As another program does, while the application runs. */
async function follow(home: Home, ...link: string[]): Promise<void> {
  // Without a link the "%u" word drops out altogether, as flatMap spreads an empty list, so the
  // program gets no empty argument.
  const [program = '', ...args] = (await linkCommand(home)).flatMap((word) => (word === '%u' ? link : word));
  const start = spawn(program, args, { env: home.env, stdio: 'ignore' });
  expect(await new Promise((resolve) => start.on('exit', resolve))).toBe(0);
}

test('of two links while signed out the latest leads to its place after the sign-in, and only once', async () => {
  const { product, host } = await startSignedOut();
  await follow(product.home, 'orvane:chat/amara');
  const login = await openLoginWindow(product);
  await follow(product.home, 'orvane://chat/jonas');
  // A start without a link brings no place of its own and must not wipe out the one that waits.
  await follow(product.home);
  await submitLogin(login, 'user');
  await expectPlace(host, '/main/chat/jonas');

  // The second sign-in ends at the plain chat path, which shows that the link was used up by the
  // first.
  await signOut(host);
  await signIn(product);
  await expect.poll(() => new URL(host.url()).pathname).toMatch(/\/main\/chat$/);
});

test('a link that is followed while the application still starts awaits the sign-in', async () => {
  const product = launchProduct({ stored: { callMode: '"webRtc"' } });
  // The second start has to come after the first holds its lock. Otherwise it could run on as an
  // instance of its own and not exit.
  await vi.waitUntil(() => existsSync(join(product.userData, 'instance-lock')), 45_000);
  expect(await launchProduct({ home: product.home, args: ['orvane://chat/amara'] }).exited).toBe(0);
  await expectPlace(await signIn(product), '/main/chat/amara');
});

test('while signed in, a link brings the window forward at its place', async () => {
  const { product, host } = await startSignedOut();
  await expectPlace(await signIn(product), '/main/chat');
  // Hidden first, so that the visible window further down can be put down to the link.
  await product.inHost(({ windowManagement }) => windowManagement.hide());
  await expect.poll(() => product.mainWindow()).toMatchObject({ visible: false });

  await follow(product.home, 'orvane://chat/amara');
  await expectPlace(host, '/main/chat/amara');
  await expectOnlyMainWindow(product);

  await follow(product.home, 'orvane://chat/nobody-here');
  // Stored values are JSON texts, hence the inner quotes. A conversation that doesn't exist is not
  // kept as the last route.
  await expect.poll(() => product.stored().appLastRoute).toBe('"/main/chat"');
  await host.getByText('Conversation not found').waitFor();
});

test.each([
  ['orvane://chat/amara', /\/main\/chat\/amara$/],
  ['orvane://nowhere', /\/main\/chat$/],
])("the desktop entry's command starts the application with %s, for a new user", async (link, place) => {
  const product = await startProduct();
  const [runtime, program, ...args] = await linkCommand(product.home);
  expect(runtime).toBe(process.execPath);
  // The first instance must be gone, or the next launch would hand over to it and exit, where a
  // fresh start is wanted.
  await product.quit();

  const started = launchProduct({ home: product.home, program, args: args.map((word) => word.replace('%u', link)) });
  const host = await signIn(started);
  await expect.poll(() => new URL(host.url()).pathname).toMatch(place);
});

test('a start by the desktop keeps deployment and browser, and one that only hands over reads neither', async () => {
  const home = new Home();
  const env = { KESSA_DEPLOYMENT: join(home.path, 'ours.json'), CHROMIUM_PATH: findBrowser() };
  symlinkSync(join(root, 'deployments/local.json'), env.KESSA_DEPLOYMENT);
  // The deployment is given relative to the working directory, while the command must carry the
  // absolute path, as the desktop may start it from elsewhere.
  await startProduct({ home, env: { ...env, KESSA_DEPLOYMENT: relative('.', env.KESSA_DEPLOYMENT) } });

  const settings = Object.entries(env).map(([name, value]) => `${name}=${value}`);
  expect(await linkCommand(home)).toEqual(expect.arrayContaining(['env', ...settings]));
  const atLogin = await vi.waitFor(
    () => readFileSync(join(home.config, 'autostart/orvane-kessa.desktop'), 'utf8'),
    45_000,
  );
  for (const setting of settings) expect(atLogin).toContain(setting);
  await follow(home, 'orvane://chat');
  // The path leads to no file, yet the start exits with 0, so handing over doesn't depend on the
  // deployment.
  expect(await launchProduct({ home, env: { KESSA_DEPLOYMENT: 'missing' } }).exited).toBe(0);
});
