import { Injectable, inject } from '@angular/core';
import { catchError, defer, type Observable, of, timeout } from 'rxjs';
import type { FileLanguage } from '#shared/languages/file-languages';
import { LoggerService } from '#shared/logging/logger-service';
import { type DatabaseSchema, DatabaseService, type Table } from '../storage/database-service';
import {
  type CloudTranslationLoader,
  CoreCloudTranslationLoader,
  StrellCloudTranslationLoader,
} from './cloud-translation-loader';
import type { TranslationRecord } from './translation';

const LocalizationDatabaseSchema = {
  name: 'localization',
  version: 2,
  tables: { translations: { keyPath: 'language' }, 'strell-translations': { keyPath: 'language' } },
} satisfies DatabaseSchema;

/** A database that is blocked by another connection neither answers nor fails. */
const readTimeout = 2000;

/** Keeps what one project's remote loader brings. A cache that fails counts as empty. */
export abstract class TranslationsDatabaseServiceBase {
  private readonly logger = inject(LoggerService);
  private readonly database = inject(DatabaseService).register(LocalizationDatabaseSchema);
  private readonly table: Table<TranslationRecord>;

  constructor(tableName: keyof typeof LocalizationDatabaseSchema.tables, loader: CloudTranslationLoader) {
    this.table = this.database.table(tableName);
    loader.translation$.subscribe((record) => this.addOrUpdateTranslation(record));
  }

  getTranslation(language: FileLanguage): Observable<TranslationRecord | undefined> {
    return defer(() => this.table.get(language)).pipe(
      timeout(readTimeout),
      catchError((error) => {
        this.logger.warn('The localization cache could not be read', { language }, error);
        return of(undefined);
      }),
    );
  }

  addOrUpdateTranslation(record: TranslationRecord): void {
    this.table.put(record).catch((error) => {
      this.logger.warn('The localization cache could not be written', { language: record.language }, error);
    });
  }

  async clearAllTables(): Promise<void> {
    this.logger.info('Table cleared result', await this.database.clearAllTables());
  }
}

@Injectable({ providedIn: 'root' })
export class TranslationsDatabaseService extends TranslationsDatabaseServiceBase {
  constructor() {
    super('translations', inject(CoreCloudTranslationLoader));
  }
}

@Injectable({ providedIn: 'root' })
export class StrellTranslationsDatabaseService extends TranslationsDatabaseServiceBase {
  constructor() {
    super('strell-translations', inject(StrellCloudTranslationLoader));
  }
}
