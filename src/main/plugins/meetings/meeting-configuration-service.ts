/*
 * Fetches the 'plenova' settings object once, when constructed, and gives the other services a
 * narrow view of it.
 */
import { isMeetingServiceAddress } from '#shared/meetings/meeting-address';
import type { ConfigurationService } from '../../deployment/configuration-service';
import type { HistoryHosts } from './history/address-rules';

export class MeetingConfigurationService {
  private readonly plugin;

  constructor(configurationService: ConfigurationService) {
    this.plugin = configurationService.getPluginConfiguration('plenova');
  }

  get meetingProtocol(): string {
    return this.plugin.meetingProtocol;
  }

  get historyHosts(): HistoryHosts {
    return this.plugin;
  }

  /**
   * An arrow property keeps its `this` when it is passed on as a bare function, as the window
   * options do.
   */
  readonly isTrusted = (url: string): boolean =>
    isMeetingServiceAddress(url, this.plugin.meetingProtocolAllowedDomains);
}
