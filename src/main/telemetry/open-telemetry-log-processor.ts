/*
 * Prepares the log records of this process for the collector and shares the telemetry context with
 * the pages. `initialize` registers the channels, and `load` later releases the real logger to the
 * records that wait for it. Both check the same setting, so a disabled configuration neither
 * listens nor loads the library.
 */
import { hostPageLeft } from '#shared/channels/names';
import { NotificationConstants } from '#shared/channels/notification-constants';
import type { CoreConfiguration } from '#shared/configuration/entries';
import { emptyUserDetails, OpenTelemetryLogProcessorBase } from '#shared/telemetry/open-telemetry-log-processor-base';
import type { TelemetryContext } from '#shared/telemetry/telemetry-context';
import { channels } from '../messaging/channels';
import { getTelemetryContext } from './telemetry-context';

/** The main process's log records for the collector. They are kept until `load`. */
export class OpenTelemetryLogProcessor extends OpenTelemetryLogProcessorBase {
  private readonly telemetryContext: TelemetryContext;

  constructor(
    private readonly coreConfig: CoreConfiguration,
    deviceId: string,
  ) {
    super();
    // `||` also replaces an empty id, which `??` would let through.
    this.telemetryContext = getTelemetryContext(deviceId || 'UNKNOWN');
  }

  initialize(): void {
    // No logger will ever be released in this case, so the processor is disposed of instead of
    // left waiting.
    if (!this.coreConfig.openTelemetry.isEnabled) return void this.dispose();
    channels.on(NotificationConstants.openTelemetryInitializedContextGet, ({ page }) =>
      channels.push(page, NotificationConstants.openTelemetryInitializedContextResponse, this.telemetryContext),
    );
    channels.on(NotificationConstants.openTelemetrySendUserDetails, (_event, details) => this.setUserDetails(details));
    // Later records must not name the user of a page that has been left.
    channels.event(hostPageLeft).subscribe(() => this.setUserDetails(emptyUserDetails));
  }

  async load(showsDiagnostics: boolean): Promise<void> {
    const { openTelemetry, productInformation } = this.coreConfig;
    if (!openTelemetry.isEnabled) return;
    // Imported here, so that the library is loaded only when it is enabled.
    const { OpenTelemetryLogger } = await import('#shared/telemetry/open-telemetry-logger');
    this.sdk.release(
      new OpenTelemetryLogger({
        serviceName: productInformation.shortName,
        context: this.telemetryContext,
        splunk: openTelemetry.splunk,
        showsDiagnostics,
      }),
    );
  }
}
