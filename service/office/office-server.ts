// Plays the Office integration server. The application starts it with "install", "suspend", or no argument to serve.

import { setTimeout as delay } from 'node:timers/promises';
import { context, curveKeyPair, Publisher, Subscriber } from 'zeromq';
import { type OfficeLink, officeLinkVariable } from '#shared/service-api/office-server';
import { FileRegistry } from '#shell/file-registry';

const healthCheckIntervalMs = 500;
/**
 * The count must exceed this, so the server exits at the seventh check in a row without a good
 * answer, about 3.5 seconds after the last one.
 */
const allowedUnansweredChecks = 6;
const portPatienceMs = 30_000;

const { registryFile, configuration }: OfficeLink = JSON.parse(process.env[officeLinkVariable] ?? '');
const { instantMessengers: provider, rizivazIzuruvozazov: exchange, outlookCommunication: sockets } = configuration;
const registry = new FileRegistry(registryFile);

function keyOf({ registryHive, registryKey }: { registryHive: string; registryKey: string }): string {
  // Drops one leading backslash from the key, so that "HKCU" with either "\Software" or "Software"
  // gives "HKCU\Software".
  return `${registryHive}\\${registryKey.replace(/^\\/, '')}`;
}

/** An earlier server keeps the port until it has missed its health answers. */
async function bindWhenFree(socket: Publisher): Promise<void> {
  // Tries again every 100 ms for up to 30 seconds while the address is in use; any other error is
  // thrown at once.
  for (const deadline = Date.now() + portPatienceMs; Date.now() < deadline; await delay(100)) {
    try {
      return await socket.bind(sockets.integrationEndpoint);
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error;
    }
  }
  process.exit(sockets.integrationHealthcheckTimeOutExitCode);
}

async function serve(): Promise<void> {
  // Lets the process exit without waiting for messages that are still queued.
  context.blocky = false;
  const { publicKey, secretKey } = curveKeyPair();
  const commands = new Publisher({ sendTimeout: 0 });
  const notifications = new Subscriber();
  // ZeroMQ applies security options to later binds and connects, so they are set before
  // bindWhenFree here, and before connect for the subscriber.
  if (sockets.isSecurityEnabled) Object.assign(commands, { curveServer: true, curveSecretKey: secretKey });
  await bindWhenFree(commands);

  if (sockets.isSecurityEnabled) {
    const curveServerKey = registry.read(keyOf(exchange), exchange.communicatorPublicKeyItemName);
    Object.assign(notifications, { curveServerKey, curvePublicKey: publicKey, curveSecretKey: secretKey });
    // Written only once the port is bound, so a server still waiting for it does not replace the
    // key of the one that is running.
    registry.write(keyOf(exchange), exchange.integrationPublicKeyItemName, publicKey);
  }
  notifications.connect(sockets.communicatorEndpoint);
  // Without a topic this subscribes to every message; a subscriber that never subscribes receives
  // none.
  notifications.subscribe();

  const send = (command: object) => commands.send(JSON.stringify(command));
  let unanswered = 0;
  setInterval(() => {
    if (++unanswered > allowedUnansweredChecks) process.exit(sockets.integrationHealthcheckTimeOutExitCode);
    void send({ command: 'health' });
  }, healthCheckIntervalMs);

  for await (const [frame] of notifications) {
    const received = JSON.parse(String(frame));
    // Anything but a health notification is echoed back as acknowledged. A health answer with a
    // status other than ok does not reset the count.
    if (received?.notification !== 'health') await send({ command: 'acknowledge', received });
    else if (received.statusCode === 'ok') unanswered = 0;
  }
}

const [parameter] = process.argv.slice(2);
const { currentIMProviderItemName, currentIMProviderItemValue } = provider;
// Install and suspend change one registry value and open no sockets; any other argument serves, as
// none does.
if (parameter === 'install') registry.write(keyOf(provider), currentIMProviderItemName, currentIMProviderItemValue);
else if (parameter === 'suspend') registry.remove(keyOf(provider), currentIMProviderItemName);
else await serve();
