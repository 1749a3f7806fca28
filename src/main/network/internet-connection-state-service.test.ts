import { createSocket } from 'node:dgram';
import { once } from 'node:events';
import { firstValueFrom } from 'rxjs';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { page } from '../testing/fake-shell';
import { recordingLogger } from '../testing/recording-logger';
import { InternetConnectionStateService } from './internet-connection-state-service';

const publicDnsServers: Record<string, string> = {};
vi.mock('#shell', () => import('../testing/fake-shell'));
vi.mock('../deployment/deployment', () => ({ getDeployment: () => ({ publicDnsServers }) }));

const closedPort = '127.0.0.1:1';
const ask = () => page.invoke('network:connection-state');

/** An SOA record of the name that was asked for, which also stands for its two names; all its numbers are 0. */
const soaRecord = Buffer.from(`c00c 0006 0001 00000000 0018 c00c c00c ${'00'.repeat(20)}`.replaceAll(' ', ''), 'hex');

/** A DNS server that answers with this response code, or never. */
async function dnsServer(responseCode?: number) {
  const names: string[] = [];
  const socket = createSocket('udp4', (query, { port, address }) => {
    const nameEnd = query.indexOf(0, 12);
    names.push(query.toString('latin1', 13, nameEnd).replace(/\W/g, '.'));
    if (responseCode === undefined) return;
    const answers = responseCode === 0 ? [soaRecord] : [];
    const header = Buffer.from([0x81, 0x80 | responseCode, 0, 1, 0, answers.length, 0, 0, 0, 0]);
    socket.send([query.subarray(0, 2), header, query.subarray(12, nameEnd + 5), ...answers], port, address);
  });
  await once(socket.bind(0, '127.0.0.1'), 'listening');
  onTestFinished(() => void socket.close());
  return { address: `127.0.0.1:${socket.address().port}`, names };
}

function start(systemServers: string[]) {
  const logger = recordingLogger();
  const service = new InternetConnectionStateService(logger, 'https://api.eu.orvane.example/v1', () => systemServers);
  service.initialize();
  return { service, logger };
}

afterEach(() => {
  vi.useRealTimers();
  delete publicDnsServers.any;
});

test.each([
  ['a server failure', 2],
  ['an unknown domain', 3],
  ['a refusal', 5],
])('counts %s as online', async (_answer, responseCode) => {
  start([(await dnsServer(responseCode)).address]);
  expect(await ask()).toBe('online');
});

test('is offline when no server can be reached, until the system names one that can', async () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  const servers = [closedPort];
  const { logger } = start(servers);
  expect(await ask()).toBe('offline');

  servers[0] = (await dnsServer(0)).address;
  vi.advanceTimersByTime(5000);
  expect(await ask()).toBe('online');
  expect([logger.count('Retrying after DNS servers list update'), logger.count('DNS query succeed')]).toEqual([1, 1]);
});

test("asks the public resolver when the system's fail", async () => {
  publicDnsServers.any = (await dnsServer(0)).address;
  start([closedPort]);
  expect(await ask()).toBe('online');
});

test("asks for the service's domain once in five seconds, however many want to know", async () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  const server = await dnsServer(0);
  start([server.address]);
  expect(await Promise.all([ask(), ask(), ask()])).toEqual(['online', 'online', 'online']);
  vi.advanceTimersByTime(4999);
  await ask();
  expect(server.names).toEqual(['orvane.example']);

  vi.advanceTimersByTime(1);
  await ask();
  expect(server.names).toHaveLength(2);
});

test('ends a running query with "offline" when it is disposed', async () => {
  const { service } = start([(await dnsServer()).address]);
  const running = ask();
  service.dispose();
  expect([await running, await firstValueFrom(service.getConnectionState())]).toEqual(['offline', 'offline']);
  await expect(ask()).rejects.toThrow('No handler');
});
