/*
 * Loads a language's texts over HTTP, checks them and returns them to the caller. An answer with
 * an entity tag is also published on translation$, so that a cache can later pass the tag back to
 * getTranslation. The subclasses differ just in the address they build, and each has its own
 * stream.
 */
import { HttpClient, HttpStatusCode } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { map, type Observable, Subject, timeout } from 'rxjs';
import { type FileLanguage, kitCodes } from '#shared/languages/file-languages';
import { LoggerService } from '#shared/logging/logger-service';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { isTranslation, type Translation, type TranslationRecord } from './translation';

/**
 * In milliseconds; a slower answer fails with the timeout error of RxJS.
 */
const responseTimeout = 3000;

/** Fetches one project's files from the localization service. */
export abstract class CloudTranslationLoader {
  protected readonly configuration = inject(ConfigurationGateway);
  private readonly http = inject(HttpClient);
  private readonly logger = inject(LoggerService);
  /**
   * A plain Subject keeps nothing, so a listener has to subscribe before the load whose record it
   * wants.
   */
  private readonly records = new Subject<TranslationRecord>();

  /** The answers that can be cached. */
  readonly translation$ = this.records.asObservable();

  /** A file that still has the given entity tag fails with the status 304. */
  getTranslation(language: FileLanguage, entityTag?: string): Observable<Translation> {
    // Without a tag the request is unconditional.
    const headers: Record<string, string> = entityTag ? { 'If-None-Match': entityTag } : {};
    return this.http.get<unknown>(this.getTranslationUrl(language), { observe: 'response', headers }).pipe(
      timeout(responseTimeout),
      map((response) => {
        const translation = response.body;
        // The client lets through any 2xx status, so a 204, or a body of the wrong shape, has to
        // be turned into a failure here.
        if (response.status !== HttpStatusCode.Ok || !isTranslation(translation)) {
          throw new Error(`The answer of ${response.url} (status ${response.status}) is no translation`, {
            cause: response,
          });
        }
        const ETag = response.headers.get('ETag');
        // Without a tag there is nothing to revalidate with later, so the texts are returned but
        // not published.
        if (ETag) this.records.next({ language, ETag, translation });
        this.logger.info('Loaded localization files from remote', language);
        return translation;
      }),
    );
  }

  protected abstract getTranslationUrl(language: FileLanguage): string;
}

@Injectable({ providedIn: 'root' })
export class CoreCloudTranslationLoader extends CloudTranslationLoader {
  protected getTranslationUrl(language: FileLanguage): string {
    return `${this.configuration.localizationUrl}/${language}.json`;
  }
}

@Injectable({ providedIn: 'root' })
export class StrellCloudTranslationLoader extends CloudTranslationLoader {
  protected getTranslationUrl(language: FileLanguage): string {
    // File names here follow kitCodes, not the language tag itself.
    return `${this.configuration.strellLocalizationUrl}/${kitCodes[language]}.json`;
  }
}
