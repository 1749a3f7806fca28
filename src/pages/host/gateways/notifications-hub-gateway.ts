import { Injectable } from '@angular/core';
import { scopes } from '#shared/service-api/scopes';
import type { ApiMap } from '../core-api/plugin-api-map';
import { present } from './present';

/** The host's way to what the service pushes. */
@Injectable({ providedIn: 'root' })
export class NotificationsHubGateway {
  private notificationsHubApi?: ApiMap['notificationsHubApi'];

  bootstrap({ notificationsHubApi, authenticationApi }: Pick<ApiMap, 'notificationsHubApi' | 'authenticationApi'>) {
    this.notificationsHubApi = notificationsHubApi;
    authenticationApi.registerT1Scopes([scopes.logging]);
  }

  /** Signals whenever the service asks this client for its detailed logs. */
  getRequestRemoteLogsNotifier() {
    const hub = present(
      this.notificationsHubApi,
      '[Core] [NotificationsHubGateway] notificationsHubApi is not defined',
    );
    return hub.getNotifier(['log.detailed.request']);
  }
}
