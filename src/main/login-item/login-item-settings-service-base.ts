import { firstValueFrom, map, type Observable, of } from 'rxjs';
import { createPrefixedLogger, type Logger } from '#shared/logging/prefixed-logger';
import { app } from '#shell';
import type { ConfigurationService } from '../deployment/configuration-service';
import type { FileStorageService } from '../storage/file-storage-service';

export interface AutolaunchParameters {
  args?: string[];
}

/** Whether the application starts when the user logs in to the system. */
export abstract class LoginItemSettingsServiceBase {
  protected readonly logger: Logger;

  constructor(
    private readonly fileStorageService: FileStorageService,
    logger: Logger,
    protected readonly configurationService: ConfigurationService,
  ) {
    this.logger = createPrefixedLogger('[LoginItemSettingsService]', logger);
  }

  /** On a first run it is on, whatever the system says. */
  getRunOnStartup(): Observable<boolean> {
    return this.fileStorageService.isEmpty().pipe(
      map((isFirstRun) => {
        if (isFirstRun) this.logger.debug('getRunOnStartup call - storage is empty');
        return isFirstRun || this.getOpenAtLoginItem();
      }),
    );
  }

  async setRunOnStartup(openAtLogin: boolean, autolaunchParameters: AutolaunchParameters): Promise<void> {
    this.logger.debug('setRunOnStartup called with value', openAtLogin);
    const mustWrite$ = openAtLogin ? of(true) : this.getRunOnStartup();
    // Inside the stream: after an `await`, switching off would overtake a later switching on.
    await firstValueFrom(
      mustWrite$.pipe(
        map((mustWrite) => {
          if (mustWrite) app.setLoginItem({ openAtLogin, ...autolaunchParameters });
          else this.logger.debug('setRunOnStartup current value is already false');
        }),
      ),
    );
  }

  getWasOpenedAtLogin(): boolean {
    return app.loginItem().wasOpenedAtLogin;
  }

  protected abstract getOpenAtLoginItem(): boolean;
}
