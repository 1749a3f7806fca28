import { logger } from '../logging/logger';
import type { RegistryItemPath, WindowsRegistryService } from '../registry/windows-registry-service';
import type { ExecutionEnvironment } from '../window/window-parameters';

const citrixRegistryPath: RegistryItemPath = {
  hive: 'HKCU',
  key: '\\Software\\Citrix\\HDXMediaStream',
  itemName: 'MSTeamsRedirSupport',
};

const vmwareRegistryPath: RegistryItemPath = {
  hive: 'HKLM',
  key: '\\Software\\VMware, Inc.\\VMware VDM',
  itemName: 'AgentInstallPath',
};

/** Never rejects: the application is of use without media redirection. */
export async function detectExecutionEnvironment(registry: WindowsRegistryService): Promise<ExecutionEnvironment> {
  try {
    if (await registry.isValueExist(citrixRegistryPath)) return 'Citrix';
    if (await registry.isValueExist(vmwareRegistryPath)) return 'VMware';
  } catch (error) {
    logger.error('The kind of virtual desktop could not be detected. Continuing without media redirection', error);
  }
  return 'Non-VDI';
}
