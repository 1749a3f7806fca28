import { chmodSync, cpSync, mkdirSync, renameSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { beforeEach, expect, test, vi } from 'vitest';
import type { UrlProcessor } from '../links/protocol-service';
import { logger } from '../logging/logger';
import { app, page } from '../testing/fake-shell';
import type { recordingLogger } from '../testing/recording-logger';
import { ExtensionManagerService } from './extension-manager-service';

vi.mock('#shell', () => import('../testing/fake-shell'));
vi.mock('../logging/logger', async () => ({ logger: (await import('../testing/recording-logger')).recordingLogger() }));

const log = logger as unknown as ReturnType<typeof recordingLogger>;
const processors = new Map<string, UrlProcessor>();
let calls: string[];
let service: ExtensionManagerService;

beforeEach(() => {
  calls = [];
  vi.stubGlobal('calls', calls);
  log.lines.length = 0;
  processors.clear();
  service = new ExtensionManagerService({ registerExternalUrlProcessorHandler: processors.set.bind(processors) });
  service.initialize();
});

const inPackages = (path: string) => join(app.folder('userData'), 'kessa-extensions/node_modules', path);

function write(path: string, content: string): void {
  mkdirSync(dirname(inPackages(path)), { recursive: true });
  writeFileSync(inPackages(path), content);
}

const moduleOf = (name: string, members = '') => `module.exports = {
  name: '${name}', initialize() { calls.push('${name} on'); }, dispose() { calls.push('${name} off'); }, ${members} }`;

function install(name: string, changes: object = {}, code = moduleOf(name)): void {
  const configuration = { name, entryPath: name, version: '1', enabled: true, shellVersion: app.shellVersion };
  write(`${name}/config.json`, JSON.stringify({ ...configuration, ...changes }));
  write(`${name}/index.js`, code);
}

async function enable(logged: string): Promise<void> {
  const before = log.count(logged);
  page.send('extensions:enabled');
  await expect.poll(() => log.count(logged)).toBeGreaterThan(before);
}

test('extensions follow each change of the command, as one instance, and end with the service', async () => {
  install('a', {}, `calls.push('a read'); ${moduleOf('a')}`);
  await enable('a initialized successfully');
  page.send('extensions:enabled');
  expect(calls).toEqual(['a read', 'a on']);
  page.send('extensions:disabled');
  await enable('a initialized successfully');
  service.dispose();
  expect(calls).toEqual(['a read', 'a on', 'a off', 'a on', 'a off']);
});

test('what another user could have changed is not loaded', async () => {
  install('a');
  chmodSync(app.folder('userData'), 0o777);
  await enable('another user can write');
  expect(calls).toEqual([]);
  chmodSync(app.folder('userData'), 0o700);
  await enable('a initialized successfully');
});

test('nothing is loaded from where a link has been led since the check', async () => {
  const userData = app.folder('userData');
  const [link, checked, foreign] = [inPackages('..'), join(userData, 'checked'), join(userData, 'foreign')];
  for (const name of ['a', 'b']) install(name, {}, `leadElsewhere(); ${moduleOf(name)}`);
  cpSync(link, foreign, { recursive: true });
  chmodSync(foreign, 0o777);
  chmodSync(userData, 0o755);
  renameSync(link, checked);
  symlinkSync(checked, link);
  vi.stubGlobal('leadElsewhere', () => {
    rmSync(link);
    symlinkSync(foreign, link);
  });
  await enable('another user can write');
  expect(calls).toHaveLength(1);
});

test('after a missing folder the same command is obeyed again', async () => {
  await enable('Extension initialization error:');
  install('a');
  await enable('a initialized successfully');
});

const outside = 'lies outside the extensions folder';

test.each<[string, () => void, string]>([
  ['a plain file', () => write('a', ''), 'a is not a directory'],
  ['no configuration', () => write('a/index.js', moduleOf('a')), 'Extension initialization error:'],
  ['a configuration that is no JSON', () => write('a/config.json', '{'), 'Extension initialization error:'],
  ['a missing key', () => install('a', { enabled: undefined }), 'Invalid extension configuration'],
  ['a disabled extension', () => install('a', { enabled: 'true' }), 'Extension a is not enabled'],
  ['another shell', () => install('a', { shellVersion: `v${app.shellVersion}` }), 'different version'],
  ['a missing module', () => install('a', { name: 'not-installed' }), 'Cannot find module'],
  ['code that throws', () => install('a', {}, 'throw new Error("at load")'), 'at load'],
  ['no dispose', () => install('a', {}, moduleOf('a', 'dispose: 1')), 'Aborting init: Invalid extension'],
  ['a failing start', () => install('a', {}, moduleOf('a', 'async initialize() { throw "at start" }')), 'at start'],
  ['an endless start', () => install('a', {}, moduleOf('a', 'initialize: () => new Promise(() => {})')), 'Initiating'],
  ['an entry path that leads out', () => install('a', { entryPath: '../../x/y' }), outside],
  ['a name that leads out', () => install('a', { name: '../../node_modules/foreign' }), outside],
  ['a package that is found further up', () => install('a', { name: 'foreign' }), outside],
  ['a module of Node.js', () => install('a', { name: 'node:fs' }), outside],
  [
    'a link that leads out',
    () => {
      install('a', { name: 'a/linked' });
      symlinkSync(inPackages('../../node_modules/foreign'), inPackages('a/linked'));
    },
    outside,
  ],
])('%s is passed over, and the next extension loads', async (_case, arrange, logged) => {
  write('../../node_modules/foreign/index.js', 'calls.push("foreign code")');
  arrange();
  install('b');
  await enable('b initialized successfully');
  await expect.poll(() => log.lines.join()).toContain(logged);
  service.dispose();
  expect(calls).toEqual(['b on', 'b off']);
});

test('an extension that is switched off and on during its start ends up on', async () => {
  let open = () => {};
  vi.stubGlobal(
    'gate',
    new Promise<void>((resolve) => {
      open = resolve;
    }),
  );
  install('a', {}, moduleOf('a', 'async initialize() { await gate; calls.push("a on"); }'));
  install('b');
  await enable('b initialized successfully');
  page.send('extensions:disabled');
  await enable('b initialized successfully');
  open();
  await expect.poll(() => calls.filter((call) => call.startsWith('a'))).toEqual(['a on', 'a off', 'a on']);
});

test('a handler that fails or answers late takes no link, and a failing dispose spares the others', async () => {
  const handling = (handler: string) => `initialize: (context) => context.registerUrlProcessorHandler(${handler})`;
  install('a', {}, moduleOf('a', `${handling('() => { throw 1; }')}, dispose() { throw 2; }`));
  install('b', {}, moduleOf('b', handling('async () => false')));
  install('c', {}, moduleOf('c', handling('() => true')));
  await enable('c initialized successfully');
  expect([...processors].filter(([, takes]) => takes('https://a.example')).map(([name]) => name)).toEqual(['c']);
  service.dispose();
  expect(calls).toEqual(['b off', 'c off']);
});
