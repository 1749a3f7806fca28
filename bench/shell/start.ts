import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { type Figure, sideBySide } from '../figure';
import { startBareBrowser } from './bare-browser';
import { fixtureFolder, startFixture } from './fixture-application';

type Running = { end(): Promise<unknown> };

export const shellStart: Figure = {
  name: "The shell's start to the first painted page",
  against: 'for the bare browser',
  unit: 'ms',
  limit: 1.5,
  async measure(workbench) {
    // The page tells the time of its first paint to the address in its fragment.
    const server = createServer((_request, response) => response.end()).listen(0, '127.0.0.1');
    workbench.afterwards(() => server.close());
    await once(server, 'listening');
    const listener = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;

    async function untilPainted(start: () => Running | Promise<Running>): Promise<number> {
      const startedAt = Date.now();
      const painted = once(server, 'request', { signal: AbortSignal.timeout(60_000) });
      const running = await start();
      try {
        const [{ url }] = await painted;
        return Number(url.slice(1)) - startedAt;
      } finally {
        await running.end();
      }
    }

    const page = pathToFileURL(join(fixtureFolder, 'index.html'));
    return sideBySide(9, {
      ours: () => untilPainted(() => startFixture(workbench.env, listener)),
      reference: () => untilPainted(() => startBareBrowser(workbench, `${page}#${listener}`)),
    });
  },
};
