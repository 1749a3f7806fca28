import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { app, page } from '../testing/fake-shell';
import { recordingLogger } from '../testing/recording-logger';
import { NetworkListenerService } from './network-listener-service';

vi.mock('#shell', () => import('../testing/fake-shell'));
vi.setConfig({ testTimeout: 20_000 });

const patience = { timeout: 15_000 };

function stage(threadScript: string) {
  const script = `const { parentPort } = require('node:worker_threads'); ${threadScript}`;
  writeFileSync(join(app.folder('application'), 'network.thread.js'), script);
  const logger = recordingLogger();
  const ipcSend = vi.fn();
  new NetworkListenerService(logger, { ipcSend }).initialize();
  return { logger, ipcSend };
}

test('of a burst only the last change is sent; a thread that died is replaced only after a stop', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const { logger, ipcSend } = stage(`
    for (const interfaceName of ['en0', 'en1']) parentPort.postMessage({ type: 'network-event', value: { interfaceName } });
    process.exitCode = 3;`);

  page.send('network:start-listener');
  while (logger.count('Thread stopped unexpectedly') === 0) await new Promise((resolve) => setTimeout(resolve, 10));
  vi.advanceTimersByTime(4999);
  expect(ipcSend).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(ipcSend.mock.calls).toEqual([['network:network-changed', { interfaceName: 'en1' }]]);

  page.send('network:start-listener');
  expect(logger.count('Thread started')).toBe(1);
  page.send('network:stop-listener');
  page.send('network:start-listener');
  expect(logger.count('Thread started')).toBe(2);
});

test('a thread that never confirms its close is ended all the same', async () => {
  const threads = () => (process.report.getReport() as { workers: unknown[] }).workers.length;
  await expect.poll(threads, patience).toBe(0);
  stage("parentPort.on('message', () => {});");
  page.send('network:start-listener');
  await expect.poll(threads, patience).toBe(1);
  page.send('network:stop-listener');
  await expect.poll(threads, patience).toBe(0);
});
