import { Injectable, inject } from '@angular/core';
import type { Router } from '@angular/router';
import { firstValueFrom, map, merge, switchMap, take } from 'rxjs';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { emptyUserDetails, OpenTelemetryLogProcessorBase } from '#shared/telemetry/open-telemetry-log-processor-base';
import { BridgeChannelAdapter } from '../../common/bridge/bridge-channel-adapter';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { ContactsGateway } from '../gateways/contacts-gateway';
import { CoreGateway } from '../gateways/core-gateway';
import { afterFirstScreen } from './after-first-screen';

/** The host window's log records for the collector, under the main process's device and session. */
@Injectable({ providedIn: 'root' })
export class DesktopOpenTelemetryLogProcessor extends OpenTelemetryLogProcessorBase {
  private readonly configuration = inject(ConfigurationGateway);
  private readonly core = inject(CoreGateway);
  private readonly contacts = inject(ContactsGateway);
  private readonly bridge = inject(BridgeChannelAdapter);

  /** Resolves when the SDK has loaded, or is off. */
  initialize(router: Router): Promise<void> {
    if (!this.configuration.openTelemetryConfig.isEnabled) return this.dispose();
    this.trackUser();
    return afterFirstScreen(router).then(() => this.load());
  }

  private async load(): Promise<void> {
    const answer = firstValueFrom(this.bridge.stream(NotificationConstants.openTelemetryInitializedContextResponse));
    this.bridge.send(NotificationConstants.openTelemetryInitializedContextGet);
    const [[context], { OpenTelemetryLogger }] = await Promise.all([
      answer,
      import('#shared/telemetry/open-telemetry-logger'),
    ]);
    const serviceName = this.configuration.productInformation.shortName;
    const splunk = this.configuration.getOpenTelemetryConfig('splunk');
    this.sdk.release(new OpenTelemetryLogger({ serviceName, context, splunk, showsDiagnostics: true }));
  }

  private trackUser(): void {
    const signedIn$ = this.core.login$.pipe(
      switchMap(() => this.contacts.currentContact$.pipe(take(1))),
      map(({ id, email, displayName }) => ({ userId: id, userEmail: email, userName: displayName })),
    );
    merge(signedIn$, this.core.notAuthenticated$.pipe(map(() => emptyUserDetails))).subscribe((details) => {
      this.setUserDetails(details);
      this.bridge.send(NotificationConstants.openTelemetrySendUserDetails, details);
    });
  }
}
