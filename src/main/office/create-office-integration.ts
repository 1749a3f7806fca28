import type { Logger } from '#shared/logging/prefixed-logger';
import { type OfficeLink, type OutlookConfiguration, officeLinkVariable } from '#shared/service-api/office-server';
import { getRegistryFile, type WindowsRegistryService } from '../registry/windows-registry-service';
import type { MainWindowService } from '../window/main-window-service';
import type { IPCInvocationService } from './ipc-invocation-service';
import { OfficeIntegrationIPCInvocationService } from './office-integration-ipc-invocation-service';
import { OfficeIntegrationKeysService } from './office-integration-keys-service';
import { OfficeIntegrationRegistrationService } from './office-integration-registration-service';
import { OfficeIntegrationRunnerService } from './office-integration-runner-service';
import { OfficeIntegrationService } from './office-integration-service';
import { OutlookCommunicationService } from './outlook-communication-service';
import { ProcessRunnerService } from './process-runner-service';

interface Surroundings {
  ipcInvocationService: IPCInvocationService;
  mainWindowService: Pick<MainWindowService, 'notification$' | 'notify'>;
  logger: Logger;
}

export function createOfficeIntegration(
  configuration: OutlookConfiguration,
  registry: WindowsRegistryService,
  { ipcInvocationService, mainWindowService, logger }: Surroundings,
): OfficeIntegrationIPCInvocationService {
  const { rizivazIzuruvozazov, outlookCommunication, instantMessengers } = configuration;
  const link: OfficeLink = { registryFile: getRegistryFile(), configuration };
  const communication = new OutlookCommunicationService(logger);
  const runner = new OfficeIntegrationRunnerService({
    keys: new OfficeIntegrationKeysService(registry, rizivazIzuruvozazov, logger),
    processRunner: new ProcessRunnerService(logger, { [officeLinkVariable]: JSON.stringify(link) }),
    communication,
    settings: outlookCommunication,
    logger,
  });
  const registration = new OfficeIntegrationRegistrationService(registry, runner, instantMessengers, logger);
  const office = new OfficeIntegrationService(registration, runner, communication, logger);
  return new OfficeIntegrationIPCInvocationService(ipcInvocationService, mainWindowService, office);
}
