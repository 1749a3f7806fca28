import { Injectable, inject } from '@angular/core';
import { catchError, EMPTY, interval, map, type Observable, of, Subject, switchMap, takeUntil } from 'rxjs';
import { type FileLanguage, getLanguageOverride } from '#shared/languages/file-languages';
import { takeOne } from '#shared/streams/take-one';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { CoreGateway } from '../gateways/core-gateway';
import type { Translation } from './translation';
import { type TranslationProject, TranslationProjects } from './translation-projects';

function fetchProject({ cloud, cache, local }: TranslationProject, language: FileLanguage): Observable<Translation> {
  return cache
    .getTranslation(language)
    .pipe(
      switchMap((record) =>
        cloud
          .getTranslation(language, record?.ETag)
          .pipe(catchError(() => (record ? of(record.translation) : local.getTranslation(language)))),
      ),
    );
}

/** Fetches the active language again and again while the application runs. */
@Injectable({ providedIn: 'root' })
export class TranslationsPollingService {
  private readonly projects = inject(TranslationProjects);
  private readonly configuration = inject(ConfigurationGateway);
  private readonly core = inject(CoreGateway);
  private readonly stop = new Subject<void>();

  /** Ends the running poll. A translation is held until the user is idle, so that no text changes under their eyes. */
  initPollingForLanguage(tag: string): Observable<Translation> {
    this.stop.next();
    const language = getLanguageOverride(tag);
    const fetchBoth = () =>
      this.projects.loadMerged((project) => fetchProject(project, language)).pipe(catchError(() => EMPTY));
    const whenIdle = (translation: Translation) =>
      this.core.pluginsIdle$.pipe(
        takeOne(Boolean),
        map(() => translation),
      );

    return interval(this.configuration.translationPollingIntervalMinutes).pipe(
      switchMap(fetchBoth),
      switchMap(whenIdle),
      takeUntil(this.stop),
    );
  }
}
