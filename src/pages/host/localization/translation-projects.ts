import { Injectable, inject } from '@angular/core';
import { forkJoin, map, type Observable } from 'rxjs';
import {
  type CloudTranslationLoader,
  CoreCloudTranslationLoader,
  StrellCloudTranslationLoader,
} from './cloud-translation-loader';
import { LocalTranslationLoader, StrellLocalTranslationLoader } from './local-translation-loader';
import type { Translation } from './translation';
import {
  StrellTranslationsDatabaseService,
  TranslationsDatabaseService,
  type TranslationsDatabaseServiceBase,
} from './translations-database-service';

/** The three places where a localization project's texts can be had. */
export interface TranslationProject {
  cloud: CloudTranslationLoader;
  cache: TranslationsDatabaseServiceBase;
  local: LocalTranslationLoader;
}

/** The core project (the host's and the plugins' texts) and the kit's. */
@Injectable({ providedIn: 'root' })
export class TranslationProjects {
  private readonly core: TranslationProject = {
    cloud: inject(CoreCloudTranslationLoader),
    cache: inject(TranslationsDatabaseService),
    local: inject(LocalTranslationLoader),
  };
  private readonly kit: TranslationProject = {
    cloud: inject(StrellCloudTranslationLoader),
    cache: inject(StrellTranslationsDatabaseService),
    local: inject(StrellLocalTranslationLoader),
  };

  /** Loads both projects side by side, and lays the kit's members over the core's. */
  loadMerged(load: (project: TranslationProject) => Observable<Translation>): Observable<Translation> {
    return forkJoin([load(this.core), load(this.kit)]).pipe(map(([core, kit]) => ({ ...core, ...kit })));
  }

  loadDelivered(tag: string): Observable<Translation> {
    return this.loadMerged(({ local }) => local.getTranslation(tag));
  }

  async clearCaches(): Promise<void> {
    await Promise.all([this.core.cache.clearAllTables(), this.kit.cache.clearAllTables()]);
  }
}
