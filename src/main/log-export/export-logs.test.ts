/*
 * Runs the log export against real folders, a real local HTTP server and the unzip program, and
 * checks the archive, the log and the requests. Each test gets a temporary home from stage, which
 * is removed when it ends. The clock's date is fixed so that the archive's name is known
 * beforehand. Failures are provoked with means of the file system, such as dangling links and a
 * device that is always full.
 */
import { execFileSync } from 'node:child_process';
import { randomBytes } from 'node:crypto';
import { once } from 'node:events';
import {
  appendFileSync,
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs';
import { createServer, type IncomingMessage } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { buffer } from 'node:stream/consumers';
import { unzipSync } from 'fflate';
import { expect, onTestFinished, test, vi } from 'vitest';
import { showItemInFolder } from '../links/external-links';
import { type ExportOptions, exportLogs } from './export-logs';
import { sanitizeFileName } from './file-names';

// Keeps the tests from opening a real file manager, and lets them check which path would be shown.
vi.mock('../links/external-links', () => ({ showItemInFolder: vi.fn() }));

/**
 * The time set in stage as an ISO string, with dashes for the colons, which Windows does not allow
 * in file names.
 */
const archiveName = 'logs 2030-03-10T12-00-00.000Z.zip';

function stage(files: Record<string, string> = {}) {
  const home = mkdtempSync(join(tmpdir(), 'kessa-export-'));
  // Without fake timers this changes only the date. Intervals and polling go on in real time,
  // which the test with the growing file needs.
  vi.setSystemTime('2030-03-10T12:00Z');
  onTestFinished(() => {
    rmSync(home, { recursive: true });
    vi.useRealTimers();
    vi.clearAllMocks();
  });
  // The downloads folder is only named here, not created, so the export has to cope with its
  // absence.
  const [logFilesDir, downloadsDir] = [join(home, 'logs'), join(home, 'Downloads')];
  mkdirSync(logFilesDir);
  for (const [name, text] of Object.entries(files)) writeFileSync(join(logFilesDir, name), text);
  const logSystem = vi.fn();
  const archive = join(downloadsDir, archiveName);
  return {
    logFilesDir,
    downloadsDir,
    archive,
    logSystem,
    run: (payload: ExportOptions['payload'], exportLogsRemoteUrl?: string) =>
      exportLogs({ payload, logFilesDir, downloadsDir, logSystem, exportLogsRemoteUrl }),
    // A separate program reads the archive, so an error shared by writer and reader can't hide.
    // The buffer is raised because the large file exceeds the default of one mebibyte.
    unzip: (option: string, ...names: string[]) =>
      execFileSync('unzip', [option, archive, ...names], { encoding: 'utf8', maxBuffer: 1e8 }),
  };
}

async function logService(status: number) {
  const requests: { request: IncomingMessage; body: Buffer }[] = [];
  const server = createServer(async (request, response) => {
    requests.push({ request, body: await buffer(request) });
    // The Location header matters for status 307: a client that followed it would show up as a
    // second request.
    response.writeHead(status, { Location: '/elsewhere' }).end('the answer');
  });
  // Port 0 lets the system choose a free one, which can be read only after the server listens.
  await once(server.listen(0, '127.0.0.1'), 'listening');
  onTestFinished(() => void server.close());
  const origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  const url = `${origin}/client/log/upload`;
  return {
    origin,
    requests,
    payload: { destinationType: 'remote', url, additionalHeaders: { Authorization: 'Bearer t' } },
  };
}

test('saves the log files whole, also one that grows meanwhile, and shows the archive', async () => {
  // Random bytes compress badly, and as hex they make three million characters, so the export
  // lasts long enough to be watched at work.
  const large = randomBytes(1_500_000).toString('hex');
  const files = { 'a.csv': large, 'a.csv.1': 'older', 'b.LOG': '', 'engine.txt': 'ü', 'logger-audit-file.json': '{}' };
  const { run, unzip, archive, downloadsDir, logFilesDir } = stage(files);
  // Appends about every millisecond while the archive is written, so the file's size changes under
  // the export.
  const writer = setInterval(() => appendFileSync(join(logFilesDir, 'a.csv'), '\nlater'), 1);
  const saving = run({ destinationType: 'local' }).finally(() => clearInterval(writer));
  const begun = () => existsSync(downloadsDir) && readdirSync(downloadsDir);
  // While the export runs, only the ".part" file may be there; the final name must not appear
  // before the archive is complete.
  await expect.poll(begun, { interval: 1 }).toEqual([`${archiveName}.part`]);
  await saving;

  expect(unzip('-tq')).toContain('No errors');
  // "b.LOG" shows that the case of the extension does not matter and that an empty file is kept,
  // while the JSON file must be left out.
  expect(unzip('-Z1')).toBe('a.csv\na.csv.1\nb.LOG\nengine.txt\n');
  // The appended lines are removed, as their number depends on timing. Comparing first keeps a
  // failure from printing megabytes.
  expect(unzip('-p', 'a.csv').replaceAll('\nlater', '') === large).toBe(true);
  expect(unzip('-p', 'engine.txt')).toBe('ü');
  expect(showItemInFolder).toHaveBeenCalledWith(archive);
});

test('goes on after a file that cannot be opened or read', async () => {
  const { run, unzip, logFilesDir, logSystem } = stage({ 'c.csv': 'kept' });
  // The dangling link fails on opening, the directory below only on reading. Both sort before
  // "c.csv", which shows that the export goes on after each kind of failure.
  symlinkSync('gone', join(logFilesDir, 'a.csv'));
  mkdirSync(join(logFilesDir, 'b.csv'));
  expect(await run({ destinationType: 'local' })).toEqual({ unreadableFiles: ['a.csv', 'b.csv'] });

  expect(unzip('-tq')).toContain('No errors');
  expect(unzip('-p', 'c.csv')).toBe('kept');
  const failed = logSystem.mock.calls.filter(([message]) => message === 'failed to compress file:');
  expect(failed.map(([, path]) => path)).toEqual(['a.csv', 'b.csv'].map((name) => join(logFilesDir, name)));
});

test('fails on a full disk, and leaves no half archive', async () => {
  const { run, archive, downloadsDir, logSystem } = stage({ 'a.csv': randomBytes(3_000_000).toString('hex') });
  mkdirSync(downloadsDir);
  // Every write to this Linux device fails with ENOSPC, so the export meets a full disk under the
  // name of its partial file.
  symlinkSync('/dev/full', `${archive}.part`);

  await expect(run({ destinationType: 'local' })).rejects.toThrow('ENOSPC');
  expect(logSystem).toHaveBeenLastCalledWith('[ExportLogs] export logs failed.', expect.any(Error));
  // The link itself must be gone too, which shows that the partial file is removed after the
  // failure.
  expect(readdirSync(downloadsDir)).toEqual([]);
  expect(showItemInFolder).not.toHaveBeenCalled();
});

test('uploads an archive, even an empty one, with the token and its length', async () => {
  const { origin, payload, requests } = await logService(201);
  // No log files are staged, and the permitted address ends in a slash, which must not prevent the
  // match.
  await stage().run(payload, `${origin}/`);

  expect(requests.map(({ body }) => unzipSync(body))).toEqual([{}]);
  // An empty ZIP archive consists of its end record alone, which is 22 bytes long.
  expect(requests[0]?.request).toMatchObject({
    url: '/client/log/upload',
    headers: { authorization: 'Bearer t', 'content-type': 'application/octet-stream', 'content-length': '22' },
  });
});

test.each([307, 401, 500])('logs the answer %i, and fails', async (status) => {
  const { origin, payload, requests } = await logService(status);
  const { run, logSystem } = stage();

  await expect(run(payload, origin)).rejects.toThrow(`${status}`);
  expect(logSystem).toHaveBeenCalledWith(expect.stringContaining('uploaded'), status, expect.anything(), 'the answer');
  // One request means that the redirect was not followed and that no failed upload was repeated.
  expect(requests).toHaveLength(1);
});

test("sends nothing to an address other than the deployment's, or to an unknown destination", async () => {
  const { payload, requests } = await logService(200);
  const { run } = stage();

  // The payload names the local server while the deployment allows another host. The server's
  // empty list proves that the refusal came before anything was sent.
  await expect(run(payload, 'https://logs.example')).rejects.toThrow('upload address only');
  await expect(run({ destinationType: 'printer' })).rejects.toThrow('Invalid export destination: printer');
  expect(requests).toEqual([]);
});

// Each forbidden or control character becomes its own dash, so "a:b?" and two control characters
// give "a-b---". A run of dots and spaces at the end becomes a single dash, and a Windows device
// name is replaced together with its extension.
test.each([
  ['...', '-'],
  ['LPT1.txt', '-'],
  ['a:b?\u0007\u0085', 'a-b---'],
  ['name. ', 'name-'],
])('the file name %j becomes %j', (name, sanitised) => {
  expect(sanitizeFileName(name)).toBe(sanitised);
});
