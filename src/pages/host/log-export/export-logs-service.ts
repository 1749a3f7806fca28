import { Injectable, inject } from '@angular/core';
import { concatMap, firstValueFrom } from 'rxjs';
import type { ExportLogsResult } from '#shared/channels/declarations/logging';
import { LoggerQueries } from '#shared/channels/names';
import { LoggerService } from '#shared/logging/logger-service';
import { createPrefixedLogger } from '#shared/logging/prefixed-logger';
import { getLogUploadUrl } from '#shared/support/log-upload';
import { BridgeChannelAdapter } from '../../common/bridge/bridge-channel-adapter';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { CoreGateway } from '../gateways/core-gateway';
import { NotificationsHubGateway } from '../gateways/notifications-hub-gateway';

export type LogDestination = 'local' | 'remote';

/** Asks the main process for an archive of the logs: for the user, or for the service. */
@Injectable({ providedIn: 'root' })
export class ExportLogsService {
  private readonly logger = createPrefixedLogger('[ExportLogsService]', inject(LoggerService));
  private readonly core = inject(CoreGateway);
  private readonly configuration = inject(ConfigurationGateway);
  private readonly notificationsHub = inject(NotificationsHubGateway);
  private readonly bridge = inject(BridgeChannelAdapter);

  /** Answers the service's requests for the logs, one after another: each holds a whole archive in memory. */
  initialize(): void {
    const answer = () =>
      this.export('remote').then(
        () => this.logger.info('Remote logs notification handled successfully'),
        (error) => this.logger.error('Failed to handle export remote logs notification', error),
      );
    this.notificationsHub.getRequestRemoteLogsNotifier().notifications$.pipe(concatMap(answer)).subscribe();
  }

  async export(destinationType: LogDestination): Promise<ExportLogsResult> {
    this.logger.debug('Export logs', { destinationType });
    try {
      if (destinationType === 'local') return await this.bridge.invoke(LoggerQueries.Export, { destinationType });
      if (destinationType === 'remote') return await this.exportRemote();
      throw new Error(`Invalid export destination: ${destinationType}`);
    } catch (error) {
      this.logger.error('Export logs failed', error);
      throw error;
    }
  }

  private async exportRemote(): Promise<ExportLogsResult> {
    const url = getLogUploadUrl(this.configuration.exportLogsRemoteUrl);
    const { accessToken } = await firstValueFrom(this.core.t1AuthorizedHttpClient.authorizator.tryGetToken());
    const additionalHeaders = { Authorization: `Bearer ${accessToken}` };
    return this.bridge.invoke(LoggerQueries.Export, { destinationType: 'remote', url, additionalHeaders });
  }
}
