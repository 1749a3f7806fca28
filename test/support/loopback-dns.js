// Loaded into every Node.js process of a test's user, so that no DNS query leaves the machine: to a resolver, the
// system's only server is one on loopback, or a closed port while the user's home holds a file "offline".
import { createSocket } from 'node:dgram';
import dns from 'node:dns/promises';
import { once } from 'node:events';
import { existsSync } from 'node:fs';
import { syncBuiltinESMExports } from 'node:module';
import { homedir } from 'node:os';
import { join } from 'node:path';

const server = createSocket('udp4', (query, { port, address }) => {
  // "No such domain" counts as online, and as an error it makes the asker look at the system's servers again.
  query.writeUInt16BE(0x8183, 2);
  server.send(query, port, address);
});
await once(server.bind(0, '127.0.0.1'), 'listening');
server.unref();

dns.Resolver = class extends dns.Resolver {
  /** @param {import('node:dns').ResolverOptions} [options] */
  constructor(options) {
    super(options);
    this.setServers([`127.0.0.1:${existsSync(join(homedir(), 'offline')) ? 1 : server.address().port}`]);
  }
};
syncBuiltinESMExports();
