import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { app, page } from '../testing/fake-shell';
import { MainProcessLoggerService } from './logger';
import { removeOldLogs } from './remove-old-logs';

vi.mock('#shell', () => import('../testing/fake-shell'));
vi.mock('../deployment/configuration-service', () => ({
  ConfigurationService: class {
    core = {
      productInformation: {},
      loggerOptions,
      appInsights: { isEnabled: false },
      openTelemetry: { isEnabled: false },
    };
  },
}));
vi.setConfig({ testTimeout: 30_000 });

const loggerOptions = { detailed: true, level: 'error', logKeepingTime: '7d' };
const notify = vi.fn();
const logPath = (name: string) => join(app.folder('logs'), name);
const read = (name = 'log-2030-03-10.csv') => readFileSync(logPath(name), 'utf8');
const logFiles = () => readdirSync(app.folder('logs')).filter((name) => name.startsWith('log-'));

function start(localTime = '2030-03-10T12:00'): MainProcessLoggerService {
  vi.setSystemTime(localTime);
  const logger = new MainProcessLoggerService();
  logger.open();
  logger.initialize({ notify });
  return logger;
}

beforeEach(() => {
  for (const method of ['debug', 'info', 'warn', 'error'] as const) vi.spyOn(console, method).mockReturnValue();
});
afterEach(() => {
  vi.useRealTimers();
  vi.resetAllMocks();
});

test('touches no file before it is opened', async () => {
  const logger = new MainProcessLoggerService();
  logger.error('early');
  await logger.dispose();
  expect(readdirSync(app.folder('userData'))).toEqual([]);
});

test('writes the entries of the main process, bridge scripts and pages in order, and none after its end', async () => {
  const logger = start();
  logger.info('[Service] done', { id: 1, text: 'private' });
  page.send('logger-service:log', 2, 'from a bridge', { clientSecret: 'private' });
  page.send('logger:send-message', 0, '[MainWindow process];from a page');
  page.send('logger:send-message', 9, 'private');
  await logger.dispose();
  logger.error('private');
  page.send('logger:send-message', 3, 'private');

  const time = new Date().toISOString();
  expect(read()).toContain(`${time}; system; [Main process]; Logger was initialized; [{"dirname":`);
  expect(read()).toContain(
    [
      `${time}; info; [Main process];[Service] done;{"id":1,"text":"stripped value"}; `,
      `${time}; warn; [Main process];from a bridge;{"clientSecret":"stripped value"}; `,
      `${time}; debug; [MainWindow process];from a page; `,
      `${time}; warn; [Main process];Ignored a malformed message;{"channel":"logger:send-message"`,
    ].join('\n'),
  );
  expect(read()).not.toContain('private');
});

test("follows the host window's level, passes it on, and leaves pages to their own", async () => {
  const logger = start();
  const updates: boolean[] = [];
  logger.logOptionsUpdate$.subscribe(([, detailed]) => updates.push(detailed));
  page.send('logger:set-options', loggerOptions, false);
  page.send('logger:set-options', loggerOptions, false);
  logger.warn('dropped');
  logger.error('an error');
  page.send('logger:send-message', 0, "a page's detail");
  await logger.dispose();

  expect(updates).toEqual([true, false, false]);
  expect(read().match(/level was changed|dropped|an error|a page's detail/g)).toEqual([
    'level was changed',
    'an error',
    "a page's detail",
  ]);
});

test.each([
  ['at midnight', 'log-2030-03-11.csv', () => vi.setSystemTime('2030-03-11T00:00')],
  ['past 10 MB', 'log-2030-03-10.csv.1', (logger: MainProcessLoggerService) => logger.info('x'.repeat(10 * 2 ** 20))],
])('moves on to a new file %s, heads it and tells the host window', async (_when, name, cause) => {
  const logger = start();
  cause(logger);
  logger.info('afterwards');
  await logger.dispose();

  expect(read(name)).toMatch(/\[Application Information\] Rotation;.*"version":"1\.2\.3".*\n.*afterwards/);
  expect(notify.mock.calls).toEqual([['logger:logs-rotated']]);
});

test.each(['logs', 'c++ (x/logs'])(
  'deletes the files of earlier runs in "%s" after their keeping time',
  async (name) => {
    vi.spyOn(app, 'folder').mockReturnValue(join(app.folder('userData'), name));
    for (const day of ['02', '04', '10']) await start(`2030-03-${day}T12:00`).dispose();
    expect(logFiles()).toEqual(['log-2030-03-04.csv', 'log-2030-03-10.csv']);
  },
);

test('sweeps dated files after 30 days, and nothing else', async () => {
  vi.setSystemTime('2030-03-10T12:00Z');
  const kept = ['1.csv', 'log-2030-02-09.csv', 'log-2030-13-45.csv', 'logger-audit-file.json'];
  mkdirSync(logPath('log-2020-01-01.csv'), { recursive: true });
  const outdated = ['log-2030-02-07.csv', 'log-2030-02-07.csv.1', 'advanced-log-2030-02-07T08-30-00.000Z.txt'];
  for (const name of [...kept, ...outdated]) writeFileSync(logPath(name), '');

  expect(await removeOldLogs(app.folder('logs'), 30)).toMatchObject({ total: 8, removed: 3, skipped: 4, failed: 1 });
  expect(kept.filter((name) => existsSync(logPath(name)))).toEqual(kept);
});

test.each([
  ['a file stands where the folder belongs', () => writeFileSync(app.folder('logs'), '')],
  [
    'the disk is full',
    () => {
      mkdirSync(app.folder('logs'));
      symlinkSync('/dev/full', logPath('log-2030-03-10.csv'));
    },
  ],
])('goes on with the console when %s', async (_problem, prepare) => {
  prepare();
  const logger = start();
  await vi.waitFor(
    () => expect(console.error).toHaveBeenCalledWith('[Logger]', "The log file can't be written", expect.anything()),
    20_000,
  );
  logger.info('still here');
  await logger.dispose();
  expect(console.info).toHaveBeenCalledWith('[Main process]', 'still here');
});

test('writes on when a full disk has room again', async () => {
  mkdirSync(app.folder('logs'));
  symlinkSync('/dev/full', logPath('log-2030-03-10.csv'));
  const logger = start();
  await vi.waitFor(() => expect(console.error).toHaveBeenCalled(), 20_000);
  rmSync(logPath('log-2030-03-10.csv'));
  vi.setSystemTime('2030-03-10T12:02');
  logger.info('room again');
  await logger.dispose();
  expect(read()).toContain('room again');
});
