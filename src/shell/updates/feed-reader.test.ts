/*
 * Lets a local server send one piece of a file and then nothing, and expects the reader to give up
 * with a time-out.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, onTestFinished, test, vi } from 'vitest';
import { readFromFeed } from './feed-reader';

test('a feed that falls silent in the middle of a file counts as a network failure', async () => {
  const server = createServer((_request, response) => response.write('the first bytes')).listen(0, '127.0.0.1');
  await once(server, 'listening');
  // Faked before the reader sets its timer, and only these two functions, so the network works as
  // usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => {
    vi.useRealTimers();
    server.close().closeAllConnections();
  });
  const url = new URL(`http://127.0.0.1:${(server.address() as AddressInfo).port}`);

  // Progress is reported after the timer was restarted, so these 30 seconds are a full silence.
  const reading = readFromFeed(url, { headers: {}, maxBytes: 100, onProgress: () => vi.advanceTimersByTime(30_000) });

  await expect(reading).rejects.toThrow('net::ERR_TIMED_OUT');
});
