import { HttpErrorResponse, HttpStatusCode } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import type { TranslocoLoader } from '@jsverse/transloco';
import { catchError, defer, forkJoin, map, type Observable, of, switchMap } from 'rxjs';
import { type FileLanguage, getLanguageOverride } from '#shared/languages/file-languages';
import { LoggerService } from '#shared/logging/logger-service';
import { WindowArgsService } from '../../common/window-args/window-args-service';
import { MissingKeysHandler } from './missing-keys-handler';
import type { Translation } from './translation';
import { type TranslationProject, TranslationProjects } from './translation-projects';

/** Loads a language: from the localization service, from the cache if that is current, else as delivered. */
@Injectable({ providedIn: 'root' })
export class TranslationLoader implements TranslocoLoader {
  private readonly projects = inject(TranslationProjects);
  private readonly missingKeys = inject(MissingKeysHandler);
  private readonly windowArgs = inject(WindowArgsService);
  private readonly logger = inject(LoggerService);

  getTranslation(tag: string): Observable<Translation> {
    // A view asks for each text once: what stands in for a missing one must be there by then.
    return defer(() => forkJoin([this.load(getLanguageOverride(tag)), this.missingKeys.prepare(tag)])).pipe(
      map(([translation]) => translation),
    );
  }

  private load(language: FileLanguage): Observable<Translation> {
    if (this.windowArgs.getStartupOptions()?.forceLocalLocalizationFiles) {
      this.logger.info('Local files loaded due to forced loading');
      return this.projects.loadDelivered(language);
    }
    return this.projects.loadMerged((project) => this.loadProject(project, language));
  }

  private loadProject({ cloud, cache, local }: TranslationProject, language: FileLanguage): Observable<Translation> {
    return cache.getTranslation(language).pipe(
      switchMap((record) =>
        cloud.getTranslation(language, record?.ETag).pipe(
          catchError((error) => {
            if (record && error instanceof HttpErrorResponse && error.status === HttpStatusCode.NotModified) {
              this.logger.info('Loaded cached localization files', language);
              return of(record.translation);
            }
            this.logger.warn('Error occured during loading of localization files. Fallback to local files used', {
              error,
              language,
            });
            return local.getTranslation(language);
          }),
        ),
      ),
    );
  }
}
