import { firstValueFrom, forkJoin, type Observable, tap } from 'rxjs';
import { createPrefixedLogger, type Logger } from '#shared/logging/prefixed-logger';
import type { OutlookConfiguration } from '#shared/service-api/office-server';
import type { RegistryItemPath, WindowsRegistryService } from '../registry/windows-registry-service';

/** The application and the server leave their public keys for each other in the registry. */
export class OfficeIntegrationKeysService {
  private readonly logger: Logger;
  private readonly communicatorKey: RegistryItemPath;
  private readonly integrationKey: RegistryItemPath;

  constructor(
    private readonly registryService: WindowsRegistryService,
    private readonly settings: OutlookConfiguration['rizivazIzuruvozazov'],
    logger: Logger,
  ) {
    this.logger = createPrefixedLogger('[Office Integration Keys]', logger);
    const path = { hive: settings.registryHive, key: settings.registryKey };
    this.communicatorKey = { ...path, itemName: settings.communicatorPublicKeyItemName };
    this.integrationKey = { ...path, itemName: settings.integrationPublicKeyItemName };
  }

  async cleanupKeys(): Promise<void> {
    const paths = [this.integrationKey, this.communicatorKey];
    await firstValueFrom(forkJoin(paths.map((path) => this.registryService.safeRemoveValue(path))));
    this.logger.debug('Security keys are cleaned up');
  }

  async setCommunicatorPublicKey(publicKey: string): Promise<void> {
    await firstValueFrom(this.registryService.setSecretValue(this.communicatorKey, publicKey));
    this.logger.debug('Communicator key is written');
  }

  getIntegrationPublicKey(): Observable<string> {
    return this.registryService
      .waitValue(this.integrationKey, this.settings.waitIntegrationPublicKeyTimeout)
      .pipe(tap(() => this.logger.debug('Integration key is gotten')));
  }
}
