/*
 * Lets twenty servers compete for the place of a killed holder, and checks that a folder open to
 * others is refused to those who connect and those who want to hold it. Every test works in its
 * own temporary folder, and each server sends a greeting that tells which one answered.
 */
import { spawnSync } from 'node:child_process';
import { chmodSync, mkdirSync, mkdtempSync, readdirSync, rmSync, statSync } from 'node:fs';
import { createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';
import { beforeEach, expect, onTestFinished, test } from 'vitest';
import { holdSocket, reachSocket } from './private-socket';

let place: string;
beforeEach(() => {
  // The repeated part alone has 176 characters, more than a socket's path may have, so the tests
  // also need the short name by way of the descriptor.
  const folder = mkdtempSync(join(tmpdir(), 'too-long-for-a-socket-'.repeat(8)));
  place = join(folder, 'lock');
  return () => rmSync(folder, { recursive: true });
});

function hold(greeting: string): Promise<boolean> {
  // A client may leave before the greeting is sent, and without a listener that error would end
  // the test process.
  const server = createServer((socket) => socket.on('error', () => {}).end(greeting));
  onTestFinished(() => void server.close());
  return holdSocket(place, server);
}

test('of many who find the socket of a killed holder, one takes its place, which is private', async () => {
  mkdirSync(place, { mode: 0o700 });
  // SIGKILL leaves no time to clean up, so the socket file stays. Its relative name keeps the path
  // short.
  const killed = "require('net').createServer().listen('dead', () => process.kill(process.pid, 'SIGKILL'))";
  spawnSync(process.execPath, ['-e', killed], { cwd: place });
  expect(readdirSync(place)).toEqual(['dead']);

  const holds = await Promise.all(Array.from({ length: 20 }, (_, index) => hold(String(index))));
  expect(holds.filter(Boolean)).toHaveLength(1);
  const holder = await reachSocket(place);
  // The greeting is the index, so this proves that the server which answers is the one that was
  // told it holds the place.
  expect(holder && (await text(holder))).toBe(String(holds.indexOf(true)));
  expect(statSync(place).mode & 0o777).toBe(0o700);
  // The losers' draft folders must be gone too.
  expect(readdirSync(join(place, '..'))).toEqual(['lock']);
});

test('nothing is said to a socket that another user could have put there', async () => {
  await hold('impostor');
  chmodSync(place, 0o777);
  await expect(reachSocket(place)).rejects.toThrow('another user');
  await expect(hold('ours')).rejects.toThrow('another user');
});
