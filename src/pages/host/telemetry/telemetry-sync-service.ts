/*
 * Joins the gateway's configuration with the device's details into one plain object for telemetry.
 * Nothing is kept between calls: both sources are read again each time.
 */
import { Injectable, inject } from '@angular/core';
import { newSessionId, type PerformanceMetricsConfig } from '#shared/telemetry/telemetry-context';
import { DesktopDeviceInformationService } from '../../common/information/desktop-device-information-service';
import { ConfigurationGateway } from '../gateways/configuration-gateway';

/** How the host window describes itself. Its session is not the main process's. */
@Injectable({ providedIn: 'root' })
export class TelemetrySyncService {
  private readonly configuration = inject(ConfigurationGateway);
  private readonly device = inject(DesktopDeviceInformationService);

  syncConfig(): PerformanceMetricsConfig {
    const { appInsightsConfig, productInformation } = this.configuration;
    // An undefined id becomes an empty string here, so the context and `newSessionId` below get
    // the same value.
    const { appVersion, deviceId = '', deviceModel, deviceName } = this.device.getDeviceInfo();
    // The device name fills two fields, and a short name of `abc` gives the role `abc-web-client`.
    return {
      isEnabled: appInsightsConfig.isEnabled,
      iKey: appInsightsConfig.instrumentationKey,
      ingestionUrl: appInsightsConfig.ingestionUrl,
      context: {
        applicationVersion: appVersion,
        deviceId,
        deviceModel,
        deviceType: deviceName,
        sessionId: newSessionId(deviceId),
        cloudRole: `${productInformation.shortName}-web-client`,
        cloudRoleInstance: deviceName,
      },
    };
  }
}
