/*
 * Starts the service in an order that matters: the ports come first, because the lease greeting
 * carries them, then the lease decides whether this process stays. Handlers load last, and
 * requests that arrive meanwhile wait for them.
 */
import { controlPagePath, leaseAddress, localServiceHost } from '#shared/service-api/local-service';
import { listenOnLoopback } from './http/loopback';
import { listenSecurely } from './http/secure-loopback';
import { offerLeases } from './lease';

const userDataFolder = process.argv[2];
if (!userDataFolder) throw new Error('Name the user-data folder that this service is for.');

const loopback = await listenOnLoopback();
const { port } = loopback;
const { serve: serveSecurely, ...secure } = await listenSecurely();
const isFirst = await offerLeases(leaseAddress(userDataFolder), { port, secure }, () => process.exit());
// Another process already holds the lease for this folder, so this one gives up its ports by
// exiting.
if (!isFirst) process.exit();

// The application waits for this line, so everything heavy loads after it.
process.stdout.on('error', () => process.stdout.destroy());
console.log(`Local service: controls at http://${localServiceHost}:${port}${controlPagePath}`);

const { createHandlers } = await import('./server');
const handlers = await createHandlers(port, userDataFolder);
loopback.serve(handlers);
serveSecurely(handlers);
