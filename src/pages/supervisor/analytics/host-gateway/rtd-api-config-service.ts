/*
 * Keeps the latest configuration from the host, for reading at once or as a stream that starts
 * with the current one; until the first setConfig that is emptyConfiguration.
 */
import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { emptyConfiguration, type RtdIntegrationConfiguration } from './rtd-integration-gateway';

@Injectable()
export class RtdApiConfigService {
  private readonly apiConfig = new BehaviorSubject(emptyConfiguration);

  readonly apiConfig$ = this.apiConfig.asObservable();

  setConfig(configuration: RtdIntegrationConfiguration): void {
    this.apiConfig.next(configuration);
  }

  getConfig(): RtdIntegrationConfiguration {
    return this.apiConfig.value;
  }
}
