import { once } from 'node:events';
import { writeFileSync } from 'node:fs';
import { type AddressInfo, connect, createServer, type Socket } from 'node:net';
import { join } from 'node:path';
import { onTestFinished } from 'vitest';
import { findBrowser } from '../../src/shell/browser/find-browser.js';
import { Home } from './home';

const noPasswordNeeded = Buffer.from([5, 0]);
const connected = Buffer.from([5, 0, 0, 1, 0, 0, 0, 0, 0, 0]);

/** A user whose browser reaches the service through this process, which can lose its connections. */
export async function userOnNetwork() {
  const home = new Home();
  const connections: { client: Socket; service: Socket; lasts: boolean }[] = [];
  const sockets = new Set<Socket>();
  const keep = (socket: Socket) => {
    sockets.add(socket);
    return socket.on('error', () => socket.destroy());
  };

  // SOCKS 5, of which browsers speak no more than this.
  const server = createServer((client) => {
    keep(client).once('data', () => {
      client.write(noPasswordNeeded);
      client.once('data', (request) => {
        const service = connect(request.readUInt16BE(request.length - 2), '127.0.0.1');
        keep(service).on('error', () => client.destroy());
        service.once('connect', () => {
          client.write(connected);
          client.pipe(service).pipe(client);
          client.once('data', (first) => connections.push({ client, service, lasts: /^upgrade:/im.test(`${first}`) }));
        });
      });
    });
  });
  await once(server.listen(0, '127.0.0.1'), 'listening');
  onTestFinished(() => {
    for (const socket of sockets) socket.destroy();
    server.close();
  });

  const browser = join(home.path, 'bin/browser-on-network');
  const address = `socks5://127.0.0.1:${(server.address() as AddressInfo).port}`;
  const proxy = `--proxy-server='${address}' --proxy-bypass-list='<-loopback>'`;
  writeFileSync(browser, `#!/bin/sh\nexec '${findBrowser()}' ${proxy} "$@"\n`, { mode: 0o755 });
  return {
    options: { home, env: { CHROMIUM_PATH: browser } },
    /** Nothing arrives any more through what is connected now, and neither side is told. */
    forgetConnections() {
      for (const { client, service, lasts } of connections.splice(0)) {
        client.unpipe(service).pause();
        service.unpipe(client).pause();
        // At a change of the network, the browser closes the idle connections of its pool itself.
        if (!lasts) client.destroy();
      }
    },
  };
}
