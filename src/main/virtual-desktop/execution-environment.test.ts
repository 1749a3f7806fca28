import { mkdirSync, writeFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { logger } from '../logging/logger';
import { getRegistryFile, WindowsRegistryService } from '../registry/windows-registry-service';
import '../testing/fake-shell';
import { detectExecutionEnvironment } from './execution-environment';

vi.mock('#shell', () => import('../testing/fake-shell'));
vi.mock('../logging/logger', async () => ({ logger: { error: vi.fn() } }));

test.each([
  ['1', 'C:\\Agent', 'Citrix'],
  ['', 'C:\\Agent', 'VMware'],
  ['', '', 'Non-VDI'],
])('the Citrix value "%s" and the VMware value "%s" mean %s', async (MSTeamsRedirSupport, AgentInstallPath, kind) => {
  const keys = {
    'HKCU\\Software\\Citrix\\HDXMediaStream': { MSTeamsRedirSupport },
    'HKLM\\Software\\VMware, Inc.\\VMware VDM': { AgentInstallPath },
  };
  writeFileSync(getRegistryFile(), JSON.stringify(keys));
  expect(await detectExecutionEnvironment(new WindowsRegistryService())).toBe(kind);
});

test("a registry that can't be read doesn't stop the start", async () => {
  mkdirSync(getRegistryFile());
  expect(await detectExecutionEnvironment(new WindowsRegistryService())).toBe('Non-VDI');
  expect(logger.error).toHaveBeenCalledWith(expect.stringContaining('could not be detected'), expect.any(Error));
});
