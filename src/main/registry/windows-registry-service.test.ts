/*
 * Checks the registry service against its file-backed store, which it uses on systems other than
 * Windows. The tests write and read registry.json directly to play the part of other processes and
 * to see exactly what a call leaves behind. Logging is replaced by a spy, so that failures can be
 * checked by their entries.
 */
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { firstValueFrom } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { logger } from '../logging/logger';
import { app } from '../testing/fake-shell';
import { getHKCUKeyValue, type RegistryItemPath, WindowsRegistryService } from './windows-registry-service';

vi.mock('#shell', () => import('../testing/fake-shell'));

const logged = vi.spyOn(logger, 'error').mockReturnValue();
const file = () => join(app.folder('userData'), 'registry.json');
/**
 * The backslashes at both ends are there on purpose: the service drops them, and the stored key
 * has none.
 */
const path: RegistryItemPath = { hive: 'HKCU', key: '\\Software\\Orvane\\Link\\', itemName: 'Key' };

afterEach(() => {
  // One test uses fake timers; left on, they would stall the next one, since every registry call
  // waits for a timer.
  vi.useRealTimers();
  logged.mockClear();
});

test('writes only when subscribed, and finds the value in any letter case, in its own hive', async () => {
  const registry = new WindowsRegistryService();
  const write = registry.setValue(path, 'abc');
  // Still missing, because `setValue` has only built the stream; the subscription on the next line
  // does the writing.
  expect(await registry.isValueExist(path)).toBe(false);
  await firstValueFrom(write);

  expect(await getHKCUKeyValue('SOFTWARE\\orvane\\link', 'KEY', registry)).toBe('abc');
  expect(await getHKCUKeyValue('Software\\Orvane', 'Key', registry)).toBe('');
  expect(await registry.isValueExist({ ...path, hive: 'HKLM' })).toBe(false);
  const firstSubkey = (key: string) => firstValueFrom(registry.listRegistrySubkeys({ hive: 'HKCU', key }));
  // The second key holds a value but no subkeys, and "Soft" is merely the beginning of a name, not
  // a whole part of the path.
  expect(await Promise.all(['Software', path.key, 'Soft'].map(firstSubkey))).toEqual(['Orvane', undefined, undefined]);
});

test("safely removes a value that never existed, and leaves the key and other processes' values", async () => {
  const registry = new WindowsRegistryService();
  writeFileSync(file(), JSON.stringify({ 'HKLM\\Other': { '': 'theirs' } }));
  await firstValueFrom(registry.safeRemoveValue(path));
  expect(JSON.parse(readFileSync(file(), 'utf8'))).toEqual({
    'HKLM\\Other': { '': 'theirs' },
    'HKCU\\Software\\Orvane\\Link': {},
  });
});

test('waits for a value that another process writes, and not for ever', async () => {
  vi.useFakeTimers();
  const registry = new WindowsRegistryService();
  const put = (Key: string) => writeFileSync(file(), JSON.stringify({ 'HKCU\\Software\\Orvane\\Link': { Key } }));
  // The value exists but is empty, which counts as not there yet, so both waits go on.
  put('');
  // With a poll about every 500 ms, the first wait gives up at 1000. The value arrives at 1200,
  // and the poll near 1500 finds it before the second limit of 2000.
  const outcomes = Promise.allSettled([1000, 2000].map((limit) => firstValueFrom(registry.waitValue(path, limit))));
  await vi.advanceTimersByTimeAsync(1200);
  put('abc');
  await vi.advanceTimersByTimeAsync(400);

  expect(await outcomes).toMatchObject([{ reason: { name: 'TimeoutError' } }, { value: 'abc' }]);
  expect(logged.mock.calls).toEqual([
    ['[WindowsRegistryService]: Failed to wait value in registry', { itemPath: path, timeoutMs: 1000 }],
  ]);
});

test('logs and passes on a failure, and changes nothing', async () => {
  const content = '{}';
  writeFileSync(file(), content);
  const removal = new WindowsRegistryService().safeRemoveValue({ ...path, hive: 'HKXX' as 'HKCU' });
  await expect(firstValueFrom(removal)).rejects.toThrow("Can't get a valid Registry Hive");
  // Two entries for one failure: the removal starts with `setValue`, which logs the error before
  // passing it on to the outer stream.
  expect(logged.mock.calls.map(([text]) => text)).toEqual([
    '[WindowsRegistryService]: Failed to set registry',
    '[WindowsRegistryService]: Failed to safe remove registry',
  ]);
  expect(readFileSync(file(), 'utf8')).toBe(content);
});

// The first text breaks off and can't be parsed; the second is valid JSON, but has a number where
// a key's values belong.
test.each(['{"HKCU', '{"HKCU": 1}'])('sets the damaged file %s aside and starts anew', async (content) => {
  writeFileSync(file(), content);
  const service = new WindowsRegistryService();
  await firstValueFrom(service.setValue(path, 'new'));
  expect(await getHKCUKeyValue(path.key, path.itemName, service)).toBe('new');

  const [kept = ''] = readdirSync(app.folder('userData')).filter((name) => name.includes('damaged'));
  expect(readFileSync(join(app.folder('userData'), kept), 'utf8')).toBe(content);
});
