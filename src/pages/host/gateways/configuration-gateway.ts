/*
 * Exposes the core configuration through getters, filling in defaults for a few intervals and
 * converting minutes to milliseconds. `bootstrap` has to come first, because each getter reads
 * through the private `core`, which throws while nothing is stored.
 */
import { Injectable } from '@angular/core';
import type { CoreConfiguration } from '#shared/configuration/entries';
import { present } from './present';

const minute = 60_000;

/** The core configuration, as the host's services read it. */
@Injectable({ providedIn: 'root' })
export class ConfigurationGateway {
  private coreConfiguration?: CoreConfiguration;

  bootstrap(_apiMap: unknown, entry: { core: CoreConfiguration }): void {
    this.coreConfiguration = entry.core;
  }

  /** Seconds. */
  get desktopStateInterval(): number {
    // With `||` a configured 0 counts as missing too, so the interval is never zero.
    return this.core.desktopStateIntervalSeconds || 5;
  }

  get idleTimeoutInMs(): number {
    // 5 minutes give 300,000 milliseconds; 0 or no value falls back to 3 minutes, which is
    // 180,000.
    return minute * (this.core.idleTimeoutMinutes || 3);
  }

  /** Milliseconds, despite its name. */
  get translationPollingIntervalMinutes(): number {
    return minute * (this.core.translationPollingIntervalMinutes || 60);
  }

  get productInformation() {
    return this.core.productInformation;
  }

  get appInsightsConfig() {
    return this.core.appInsights;
  }

  get loggerOptions() {
    return this.core.loggerOptions;
  }

  get localizationUrl() {
    return this.core.localizationUrl;
  }

  get strellLocalizationUrl() {
    return this.core.strellLocalizationUrl;
  }

  get analyticsConfig() {
    return this.core.analytics;
  }

  get showAdditionalLogos() {
    return this.core.showAdditionalLogos;
  }

  get protocolName() {
    return this.core.protocol;
  }

  get persistentStatusInformationUrl() {
    return this.core.persistentStatusInformationUrl;
  }

  get apiUrl() {
    return this.core.apiUrl;
  }

  get searchStringThreshold() {
    return this.core.searchStringThreshold;
  }

  get corsSensitiveDomains() {
    return this.core.corsSensitiveDomains;
  }

  get headerLabel() {
    return this.core.headerLabel;
  }

  get exportLogsRemoteUrl() {
    return this.core.exportLogsRemoteUrl;
  }

  get openTelemetryConfig() {
    return this.core.openTelemetry;
  }

  /**
   * `isEnabled` is excluded by type, as it is a switch and not a part with settings. A missing
   * section and a missing part both fail with the name of the part that was asked for.
   */
  getOpenTelemetryConfig(name: Exclude<keyof CoreConfiguration['openTelemetry'], 'isEnabled'>) {
    return present(this.core.openTelemetry?.[name], `OpenTelemetry configuration for ${name} is not defined`);
  }

  /**
   * Looked up at each read, so the gateway can be injected before `bootstrap` has run.
   */
  private get core(): CoreConfiguration {
    return present(this.coreConfiguration, 'coreConfiguration');
  }
}
