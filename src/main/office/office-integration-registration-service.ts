import { catchError, map, merge, type Observable, of, Subject, shareReplay, takeUntil } from 'rxjs';
import type { Logger } from '#shared/logging/prefixed-logger';
import type { OutlookConfiguration } from '#shared/service-api/office-server';
import type { WindowsRegistryService } from '../registry/windows-registry-service';
import { translationService } from '../translation/translation-service';
import type { OfficeIntegrationRunnerService } from './office-integration-runner-service';

const changes = {
  install: { name: 'Install', isRegistered: true, failure: 'OUTLOOK_PLUGIN_WASNT_INSTALLED' },
  suspend: { name: 'Uninstall', isRegistered: false, failure: 'OUTLOOK_PLUGIN_WASNT_UNINSTALLED' },
} as const;

/** Whether Office takes this application for its instant-messaging provider. The server's program changes that. */
export class OfficeIntegrationRegistrationService {
  private readonly registered = new Subject<boolean>();

  /** Reads the registry anew for each subscriber. */
  readonly isIntegrationEnabled$: Observable<boolean>;
  readonly isRegistered$: Observable<boolean>;

  constructor(
    registryService: WindowsRegistryService,
    private readonly runnerService: OfficeIntegrationRunnerService,
    settings: OutlookConfiguration['instantMessengers'],
    private readonly logger: Logger,
  ) {
    const { registryHive: hive, registryKey: key, currentIMProviderItemName: itemName } = settings;
    this.isIntegrationEnabled$ = registryService.getValue({ hive, key, itemName }).pipe(
      map(({ value }) => value === settings.currentIMProviderItemValue),
      catchError(() => of(false)),
    );
    this.isRegistered$ = merge(this.isIntegrationEnabled$.pipe(takeUntil(this.registered)), this.registered).pipe(
      shareReplay(1),
    );
  }

  enableIntegration(): Promise<void> {
    return this.change('install');
  }

  disableIntegration(): Promise<void> {
    return this.change('suspend');
  }

  /** Rejects with a text for the user. */
  private async change(parameter: keyof typeof changes): Promise<void> {
    const { name, isRegistered, failure } = changes[parameter];
    try {
      const exitCode = await this.runnerService.runWithParameters([parameter]);
      if (exitCode !== 0) throw new Error(`${name} not successful. Exit code was ${exitCode}`);
    } catch (error) {
      this.logger.error('[Office Integration] The registration was not changed', error);
      throw translationService.translate(failure);
    }
    this.registered.next(isRegistered);
  }
}
