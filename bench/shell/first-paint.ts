/*
 * Times a program's start until its page has painted, with a small local server to take the
 * report. The page requests a path that consists of its paint time, and the start time is
 * subtracted from it. The way to start is passed in, so different programs can be measured alike.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { Workbench } from '../figure';
import { startBareBrowser } from './bare-browser';
import { fixtureFolder } from './fixture-application';

type Running = { end(): Promise<unknown> };

/** Times starts up to the first paint of the fixture's page, which tells that time to the address in its fragment. */
export async function firstPaintTimer(workbench: Workbench) {
  // Port 0 lets the system choose a free one, which is known once the server listens.
  const server = createServer((_request, response) => response.end()).listen(0, '127.0.0.1');
  workbench.afterwards(() => server.close());
  await once(server, 'listening');
  const listener = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;

  async function untilPainted(start: (listener: string) => Running | Promise<Running>): Promise<number> {
    // Wall-clock time, since the other end of the span is taken in another process.
    const startedAt = Date.now();
    const painted = once(server, 'request', { signal: AbortSignal.timeout(60_000) });
    const running = await start(listener);
    try {
      const [{ url }] = await painted;
      // "/1700000000350" with a start at 1700000000000 gives 350 ms.
      return Number(url.slice(1)) - startedAt;
    } finally {
      await running.end();
    }
  }

  const page = pathToFileURL(join(fixtureFolder, 'index.html'));
  return { untilPainted, bareBrowser: () => untilPainted(() => startBareBrowser(workbench, `${page}#${listener}`)) };
}
