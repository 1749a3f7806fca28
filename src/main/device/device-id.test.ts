import { mkdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { beforeEach, expect, test, vi } from 'vitest';
import * as shell from '../testing/fake-shell';

const system = vi.hoisted(() => ({ platform: vi.fn(), execFileSync: vi.fn() }));
vi.mock('node:os', async (original) => ({ ...(await original<object>()), platform: system.platform }));
vi.mock('node:child_process', () => ({ execFileSync: system.execFileSync }));
vi.doMock('#shell', () => shell);

const folder = () => join(shell.app.folder('appData'), shell.app.name);

async function newRun(platform: string, toolOutput = '') {
  system.platform.mockReturnValue(platform);
  system.execFileSync.mockReturnValue(toolOutput);
  vi.resetModules();
  return (await import('./device-id')).getDeviceId;
}

beforeEach(() => {
  vi.clearAllMocks();
});

test.each([
  ['darwin', '  "model" = <"Mac">\n  "IOPlatformUUID" = "AB12-CD34"\n  "other" = "1"\n'],
  [
    'win32',
    '\r\nHKEY_LOCAL_MACHINE\\SOFTWARE\\Microsoft\\Cryptography\r\n    MachineGuid    REG_SZ    AB12-CD34 \r\n\r\n',
  ],
])('asks %s for its machine id, once', async (platform, output) => {
  const getDeviceId = await newRun(platform, output);
  getDeviceId();
  expect(getDeviceId()).toEqual({ succeed: true, value: 'ab12-cd34' });
  expect(system.execFileSync).toHaveBeenCalledOnce();
});

test.each([
  ['linux', 'Detected platfom linux is not supported'],
  ['win32', 'MachineId value is empty'],
])('on %s without a machine id, makes one up and keeps it for later runs', async (platform, errorMessage) => {
  mkdirSync(folder());
  const first = (await newRun(platform))();
  expect(first).toEqual({ succeed: false, generated: true, errorMessage, value: expect.stringMatching(/^[\w-]{36}$/) });
  expect(readFileSync(join(folder(), '.deviceid'), 'utf8')).toBe(first.value);
  expect((await newRun(platform))()).toEqual(first);
});

test("has no value when the fallback can't be written", async () => {
  expect((await newRun('linux'))()).toEqual({
    succeed: false,
    generated: false,
    errorMessage: expect.stringContaining('ENOENT'),
  });
});
