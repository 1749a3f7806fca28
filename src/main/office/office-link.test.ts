import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { firstValueFrom } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { curveKeyPair, Publisher, Subscriber } from 'zeromq';
import { WindowsRegistryService } from '../registry/windows-registry-service';
import { app } from '../testing/fake-shell';
import { recordingLogger } from '../testing/recording-logger';
import { translationService } from '../translation/translation-service';
import { OfficeIntegrationKeysService } from './office-integration-keys-service';
import { OfficeIntegrationRegistrationService } from './office-integration-registration-service';
import { OfficeIntegrationRunnerService } from './office-integration-runner-service';
import { OutlookCommunicationService } from './outlook-communication-service';
import { ProcessRunnerService } from './process-runner-service';

vi.mock('#shell', () => import('../testing/fake-shell'));
vi.setConfig({ testTimeout: 20_000 });

const patience = { timeout: 15_000 };
const exchange = { registryHive: 'HKCU', registryKey: '\\Office' } as const;
const serverKeys = curveKeyPair();

/** The application's end of the link. The test plays each server that it starts. */
function stage(processRunner?: ProcessRunnerService) {
  const logger = recordingLogger();
  const registry = new WindowsRegistryService();
  const communication = new OutlookCommunicationService(logger);
  onTestFinished(() => communication.disconnect());
  const servers: { exit(code: number | null): void }[] = [];
  const settings = {
    isSecurityEnabled: true,
    integrationHealthcheckTimeOutExitCode: 10052,
    communicatorEndpoint: `ipc://${app.folder('temp')}/notifications`,
    integrationEndpoint: `ipc://${app.folder('temp')}/commands`,
    integrationExePath: 'server.js',
  };
  const keyItems = { communicatorPublicKeyItemName: 'Ours', integrationPublicKeyItemName: 'Theirs' };
  const runner = new OfficeIntegrationRunnerService({
    keys: new OfficeIntegrationKeysService(
      registry,
      { ...exchange, ...keyItems, waitIntegrationPublicKeyTimeout: 10_000 },
      logger,
    ),
    processRunner: processRunner ?? { runProcessAndGetExitCode: () => new Promise((exit) => servers.push({ exit })) },
    communication,
    settings,
    logger,
  });
  const states: boolean[] = [];
  runner.isRunning$.subscribe((isRunning) => states.push(isRunning));

  const started = (number: number) => vi.waitUntil(() => servers[number - 1], patience);
  const publishKey = (key = serverKeys.publicKey) =>
    firstValueFrom(registry.setValue({ hive: 'HKCU', key: '\\Office', itemName: 'Theirs' }, key));
  async function run() {
    const running = runner.runIntegration();
    const server = await started(servers.length + 1);
    await publishKey();
    await running;
    return server;
  }
  return { logger, registry, communication, settings, runner, states, servers, started, publishKey, run };
}

test('the health time-out starts a new server, and any other end stops the link', async () => {
  const { logger, states, servers, started, publishKey, run } = stage();
  (await run()).exit(10052 % 256);
  const second = await started(2);
  await publishKey();
  await vi.waitUntil(() => logger.count('Command channel is connected') === 2, patience);
  expect(states).toEqual([false, true]);

  second.exit(null);
  await expect.poll(() => states).toEqual([false, true, false]);
  expect(servers).toHaveLength(2);
});

test.each<[string, (link: ReturnType<typeof stage>) => unknown, string]>([
  ['the server ends', ({ servers }) => servers[0]?.exit(1), 'exit code 1'],
  ['it is stopped', ({ runner }) => runner.stopIntegration(), 'was stopped'],
  ['the server publishes nonsense as its key', ({ publishKey }) => publishKey('nonsense'), 'Invalid argument'],
])('a run fails when %s, and the next one works', async (_name, disturb, reason) => {
  const link = stage();
  const failed = expect(link.runner.runIntegration()).rejects.toThrow(reason);
  const first = await link.started(1);
  await disturb(link);
  await failed;
  expect(link.states).toEqual([false]);

  await link.run();
  first.exit(0);
  await Promise.resolve();
  expect(link.states).toEqual([false, true]);
});

test('nonsense is dropped, health is answered, and a peer without the key reads nothing', async () => {
  const { communication, settings, logger, run } = stage();
  const commands: unknown[] = [];
  communication.command$.subscribe((command) => commands.push(command));
  const server = new Publisher({ curveServer: true, curveSecretKey: serverKeys.secretKey });
  onTestFinished(() => server.close());
  await server.bind(settings.integrationEndpoint);
  await run();

  const [ours, ...strangers] = [await communication.getCommunicatorPublicKey(), serverKeys.publicKey, undefined].map(
    (curveServerKey) => {
      const keys = { curveServerKey, curvePublicKey: serverKeys.publicKey, curveSecretKey: serverKeys.secretKey };
      const peer = new Subscriber(curveServerKey ? keys : {});
      onTestFinished(() => peer.close());
      peer.connect(settings.communicatorEndpoint);
      peer.subscribe();
      return peer;
    },
  ) as [Subscriber, ...Subscriber[]];
  await vi.waitUntil(() => server.send('{"command":"health"}').then(() => ours.readable), patience);
  expect(String(await ours.receive())).toBe('{"notification":"health","statusCode":"ok"}');

  for (const text of ['{"comm', 'null', '{"other":1}', '{"command":"call","to":[110]}']) await server.send(text);
  await expect.poll(() => commands, patience).toEqual([{ command: 'call', to: [110] }]);
  expect([logger.count('invalid JSON'), logger.count('Invalid incoming command')]).toEqual([1, 2]);
  expect(strangers.map(({ readable }) => readable)).toEqual([false, false]);
});

test.each([
  ['is missing', undefined, "file doesn't exist"],
  ['fails', 'process.exit(3)', 'Install not successful. Exit code was 3'],
])('the user is told when the program that registers the link %s', async (_name, script, logged) => {
  translationService.initialize('en-US', undefined, undefined);
  if (script) writeFileSync(join(app.folder('application'), 'server.js'), script);
  const { registry, runner, logger } = stage(new ProcessRunnerService(recordingLogger(), {}));
  const provider = { ...exchange, currentIMProviderItemName: 'Default', currentIMProviderItemValue: 'Us' };
  const registration = new OfficeIntegrationRegistrationService(registry, runner, provider, logger);

  await expect(registration.enableIntegration()).rejects.toBe(
    "Outlook plugin wasn't installed. Please, try again later.",
  );
  expect(logger.count(logged)).toBe(1);
  expect(await firstValueFrom(registration.isRegistered$)).toBe(false);
});
