/*
 * Fetches the available data sources into a catalogue and offers both that catalogue and its list
 * to others.
 */
import { Injectable, inject } from '@angular/core';
import { tap } from 'rxjs';
import { DataSourcesGateway } from '../rest/gateways';
import { RtdLogger } from '../rtd-logger';
import { Catalogue } from './catalogue';

@Injectable()
export class DataSourcesService {
  private readonly gateway = inject(DataSourcesGateway);
  private readonly logger = inject(RtdLogger);

  /**
   * The gateway is called on each load, not here. An empty answer is logged but counts as failed.
   */
  readonly catalogue = new Catalogue(() =>
    this.gateway
      .getAvailableDataSources()
      .pipe(tap((list) => this.logger.log('Fetched available dataSources', 'DataSourcesService', list))),
  );
  readonly availableDataSources$ = this.catalogue.entries$;

  initialize(): void {
    this.catalogue.load();
  }
}
