import { readFileSync } from 'node:fs';
import { Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import type { AppNotification } from '#shared/channels/types';
import { parseDeployment } from '#shared/configuration/parse-deployment';
import { type UpdateCheck, updater } from '#shell';
import { recordingLogger } from '../testing/recording-logger';
import { UpdateAvailabilityCheckerService } from './update-availability-checker-service';
import { UpdateService } from './update-service';

vi.mock('#shell', async () => {
  const { EventEmitter } = await import('node:events');
  const updater = Object.assign(new EventEmitter(), { check: vi.fn(), download: vi.fn(() => new Promise(() => {})) });
  return { ...(await import('../testing/fake-shell')), updater };
});
vi.mock('./update-feed', () => ({ getUpdateFeed: () => ({}) }));

const { core } = parseDeployment(readFileSync('deployments/local.json', 'utf8'), 'local', 1).builtInConfigurationFiles
  .core;

async function stage() {
  const notification$ = new Subject<AppNotification>();
  const notify = vi.fn();
  const logger = recordingLogger();
  const surroundings = {
    mainWindowService: { notification$, notify, reload: vi.fn() },
    configurationService: { core },
    fileStorageService: { setItem: vi.fn() },
    startupOptions: {},
    logger,
  };
  await new UpdateService(surroundings, new UpdateAvailabilityCheckerService()).initialize();
  const send = (type: string, payload?: unknown) => notification$.next({ type: `updater:${type}`, payload });

  /** @returns What ends the check with an offer, and gives that offer's token. */
  function check(additionalHeaders?: object) {
    let finish: (result: UpdateCheck) => void;
    vi.mocked(updater.check).mockReturnValueOnce(new Promise((resolve) => (finish = resolve)));
    send('update-check-request', { additionalHeaders });
    return async () => {
      const cancellationToken = { cancel: vi.fn(), dispose: vi.fn() };
      finish({ offer: { version: '2.0.0', files: [{ url: 'orvane.zip' }] }, cancellationToken });
      await new Promise(setImmediate);
      return cancellationToken;
    };
  }
  return { send, check, logger, told: notify.mock.calls };
}

test('headers add up, an overtaken check leaves no token, and a cancel reaches the download that runs', async () => {
  const { send, check, logger, told } = await stage();
  send('cancel-update', { initiator: 'nobody' });
  expect(logger.count('cancellation error')).toBe(1);

  const [overtaken, newer] = [check({ a: '1', b: '1' }), check({ b: '2' })];
  const token = await newer();
  await overtaken();
  expect(updater.requestHeaders).toEqual({ a: '1', b: '2' });

  send('download-update');
  const later = await check()();
  send('cancel-update', { initiator: 'user' });
  updater.emit('error', new Error('Cancelled'));
  expect([token.cancel.mock.calls.length, later.cancel.mock.calls.length]).toEqual([1, 0]);
  expect(told).toEqual([['updater:update-cancelled']]);
});

test.each([
  [new Error('net::ERR_TIMED_OUT'), undefined, ['updater:update-network-error', 'Error: net::ERR_TIMED_OUT']],
  [new Error('other'), 'Disk full\nat the second file', ['updater:update-failed', 'Disk full']],
])('the host hears the first line of %s', async (error, details, record) => {
  const { told } = await stage();
  updater.emit('error', error, details);
  expect(told).toEqual([record]);
});

test('an uncaught network error is reported only during a download', async () => {
  const { send, told } = await stage();
  const error = new Error('net::ERR_CONNECTION_RESET');
  const throwUncaught = () => process.emit('uncaughtExceptionMonitor', error);
  throwUncaught();
  send('download-update');
  throwUncaught();
  throwUncaught();
  expect(told).toEqual([['updater:update-network-error', error]]);
});
