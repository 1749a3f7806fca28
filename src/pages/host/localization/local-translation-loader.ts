import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { getLanguageOverride } from '#shared/languages/file-languages';
import type { Translation } from './translation';

/** Reads the translation files that are delivered with the application. */
@Injectable({ providedIn: 'root' })
export class LocalTranslationLoader {
  private readonly http = inject(HttpClient);

  getTranslation(tag: string): Observable<Translation> {
    return this.http.get<Translation>(`${this.getTranslatesPath()}/${getLanguageOverride(tag)}.json`);
  }

  protected getTranslatesPath(): string {
    return './assets/i18n';
  }
}

@Injectable({ providedIn: 'root' })
export class StrellLocalTranslationLoader extends LocalTranslationLoader {
  protected override getTranslatesPath(): string {
    return './assets/i18n/strell';
  }
}
