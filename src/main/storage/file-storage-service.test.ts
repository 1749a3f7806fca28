/*
 * Runs the storage service against real files in the user-data folder of a fake shell, with page
 * messages sent through that shell. Most cases change something, let dispose finish the writing,
 * and compare the exact text on disk, so the order of entries matters too. Counts of log lines
 * show how many batches and write runs there were, and that no stored value was logged.
 */
import { spawnSync } from 'node:child_process';
import { existsSync, mkdirSync, readdirSync, readFileSync, rmdirSync, symlinkSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import type { CallMode } from '#shared/startup/startup-options';
import { disposeAllSubscriptions } from '../subscriptions/subscription-registry';
import { app, page } from '../testing/fake-shell';
import { recordingLogger } from '../testing/recording-logger';
import { FileStorageService } from './file-storage-service';

// Vitest moves this call above the imports, so the service already gets the fake when it is
// loaded.
vi.mock('#shell', () => import('../testing/fake-shell'));

const path = (name = 'storage') => join(app.folder('userData'), name);
const onDisk = (name?: string) => readFileSync(path(name), 'utf8');
const setAside = () => readdirSync(path('.')).filter((name) => name.startsWith('storage.damaged-'));

async function start(content?: string, callMode?: CallMode) {
  // An empty string still creates a file, while undefined leaves the disk as it is. That is how a
  // second instance can start on the file of the first.
  if (content !== undefined) writeFileSync(path(), content);
  const logger = recordingLogger();
  const storage = new FileStorageService({ callMode }, logger);
  storage.initialize();
  // The list is published only after the file has been read, so the caller gets a service that is
  // ready.
  await firstValueFrom(storage.storage$);
  return { storage, logger };
}

test('starts empty, and writes nothing until something changes', async () => {
  const { storage } = await start();
  expect(await firstValueFrom(storage.isEmpty())).toBe(true);
  expect(await page.invoke('storage:backup')).toEqual([]);
  await storage.dispose();
  expect(existsSync(path())).toBe(false);
});

test("applies a page's changes of one turn as one batch, in order, and logs no value", async () => {
  const { storage, logger } = await start('[["old","0"]]');
  page.send('storage:clear');
  page.send('storage:setItem', 'a', '1');
  page.send('storage:setItems', [
    ['b', 'prïvate'],
    ['c', '2'],
  ]);
  page.send('storage:setItem', 'a', '3');
  page.send('storage:removeItem', 'c');
  // The value is a number instead of text, and the entry must not turn up in the file.
  page.send('storage:setItem', 'malformed', 4);
  // The batch waits for a timer, so a read in the same turn still sees the old list, which has no
  // "a".
  expect(await firstValueFrom(storage.getItem('a'))).toBeUndefined();

  await vi.waitUntil(() => logger.count('Storage mutation completed'), 20_000);
  // Setting "a" again moves it behind "b" and "c"; then "c" is removed.
  expect(onDisk()).toBe('[["b","prïvate"],["a","3"]]');
  expect(await firstValueFrom(storage.getItem('a'))).toBe('3');
  expect(logger.count('Storage mutation started')).toBe(1);
  expect(logger.count('prïvate')).toBe(0);
});

test('writes what was changed before the read and during a quit, and refuses what comes after', async () => {
  writeFileSync(path(), '[["old","0"]]');
  const storage = new FileStorageService({}, recordingLogger());
  // Made before there is a list to change, so the change has to wait for the read.
  storage.setItem('early', '1');
  storage.initialize();
  // Ends the subscriptions first, as a quit does. The change after it must still reach the disk.
  disposeAllSubscriptions();
  storage.setObject('last', true);
  // Not awaited yet, so that the next change arrives while the service is closing.
  const disposed = storage.dispose();
  storage.setItem('late', '2');
  await disposed;

  expect(onDisk()).toBe('[["old","0"],["early","1"],["last","true"]]');
  await expect(page.invoke('storage:backup')).rejects.toThrow('No handler');
});

test('skips the lists that are superseded while it writes', async () => {
  const { storage, logger } = await start();
  vi.useFakeTimers();
  for (const value of ['1', '2', '3']) {
    storage.setItem('a', value);
    // Fires the batch timer at once, without giving the first write a chance to finish. Lists 2
    // and 3 therefore arrive during that write, and only 3 is written after it.
    vi.runAllTimers();
  }
  vi.useRealTimers();
  await storage.dispose();
  expect(onDisk()).toBe('[["a","3"]]');
  // Three batches were applied, but a single run of the write loop served them.
  expect([logger.count('mutation started'), logger.count('mutation completed')]).toEqual([3, 1]);
});

test('lets the call mode of the command line win, and stores it with the next change', async () => {
  const before = '[["callMode","\\"clickToCall\\""],["broken","private"]]';
  const { storage, logger } = await start(before, 'webRtc');
  expect(await firstValueFrom(storage.getObject('callMode'))).toBe('webRtc');
  expect(await firstValueFrom(storage.getObject('broken'))).toBeUndefined();
  expect([logger.count('Failed to get object'), logger.count('private')]).toEqual([1, 0]);
  // Forcing the call mode changes the list in memory, but doesn't cause a write by itself.
  expect(onDisk()).toBe(before);

  storage.removeItem('broken');
  await storage.dispose();
  expect(onDisk()).toBe('[["callMode","\\"webRtc\\""],["forceCallModeFromStorage","true"]]');
});

// The rows are a truncated list, an empty file, JSON that is no list, and a list of which only the
// first entry is usable.
test.each([
  ['[["a",private', []],
  ['', []],
  ['{"a":"private"}', []],
  ['[["a","1"],["b",null],7]', [['a', '1']]],
])('keeps the damaged file %j under another name', async (content, saved) => {
  const { storage, logger } = await start(content);
  storage.setItem('new', '2');
  await storage.dispose();

  expect(JSON.parse(onDisk())).toEqual([...saved, ['new', '2']]);
  // The damaged content is kept whole, including the entries that could be saved from it.
  expect(setAside().map(onDisk)).toEqual([content]);
  expect([logger.count('Failed parsing from file storage'), logger.count('private')]).toEqual([1, 0]);
});

test("keeps a file that it couldn't read", async () => {
  // A link that points to itself exists, but can't be read. This differs from a missing file,
  // after which nothing is set aside.
  symlinkSync('storage', path());
  const { storage } = await start();
  storage.setItem('new', '1');
  await storage.dispose();
  expect([onDisk(), setAside().length]).toEqual(['[["new","1"]]', 1]);
});

test('writes the change of a failed write with the next one', async () => {
  const { storage, logger } = await start();
  // A folder in the place of the file makes the write fail.
  mkdirSync(path());
  storage.setItem('a', '1');
  await vi.waitUntil(() => logger.count('Failed writing to file storage'), 20_000);
  rmdirSync(path());
  // The failed write isn't repeated by itself. This change starts the next one, which has to bring
  // "a" along.
  storage.setItem('b', '2');
  await storage.dispose();
  expect(onDisk()).toBe('[["a","1"],["b","2"]]');
  expect(readdirSync(path('.'))).toEqual(['storage']);
});

test('two instances keep what the other has changed, and the later change of one key wins', async () => {
  const { storage: first } = await start('[["a","0"],["b","0"],["c","0"]]');
  const { storage: second } = await start();
  first.setItem('a', '1');
  first.removeItem('b');
  // The second instance has read the old file by now, so its list still holds a=0 and "b" when it
  // writes.
  await vi.waitUntil(() => !onDisk().includes('"b"'));
  second.setItem('c', '2');
  second.setItem('d', '2');
  await second.dispose();
  // The second instance replays its two changes on the newer file: a=1 and the removal of "b"
  // survive.
  expect(onDisk()).toBe('[["a","1"],["c","2"],["d","2"]]');

  first.setItem('d', '1');
  await first.dispose();
  expect(onDisk()).toBe('[["a","1"],["c","2"],["d","1"]]');
});

test("removes the draft that a killed process has left, but not a running one's", async () => {
  // spawnSync returns after the process has ended, so this id belongs to no running process,
  // barring its reuse.
  const ended = spawnSync(process.execPath, ['--version']).pid;
  // Both drafts must stay: one belongs to another file, the other carries the id of the parent
  // process, which is still running.
  const kept = [`other.${ended}.tmp`, `storage.${process.ppid}.tmp`];
  for (const name of [...kept, `storage.${ended}.tmp`]) writeFileSync(path(name), '[["a",');
  const { storage } = await start();
  storage.setItem('a', '1');
  await storage.dispose();
  expect(readdirSync(path('.')).toSorted()).toEqual([...kept, 'storage'].toSorted());
});
