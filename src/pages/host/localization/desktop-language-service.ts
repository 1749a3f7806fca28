import { DOCUMENT, Injectable, inject } from '@angular/core';
import { TranslocoService } from '@jsverse/transloco';
import {
  AsyncSubject,
  defaultIfEmpty,
  defer,
  map,
  type Observable,
  ReplaySubject,
  type Subscription,
  take,
} from 'rxjs';
import { languageChange } from '#shared/channels/names';
import { getAvailableLanguages, getDefaultLanguage, getLanguageFromLocale } from '#shared/languages/languages';
import { storageKeys } from '#shared/storage/storage-keys';
import { BridgeChannelAdapter } from '../../common/bridge/bridge-channel-adapter';
import { WindowArgsService } from '../../common/window-args/window-args-service';
import { StorageService } from '../storage/storage-service';
import { TranslationsPollingService } from './translations-polling-service';

/** The window's language: chosen at start, changed on request, remembered, and told to the main process. */
@Injectable({ providedIn: 'root' })
export class DesktopLanguageService {
  private readonly document = inject(DOCUMENT);
  private readonly transloco = inject(TranslocoService);
  private readonly windowArgs = inject(WindowArgsService);
  private readonly polling = inject(TranslationsPollingService);
  private readonly storage = inject(StorageService);
  private readonly channels = inject(BridgeChannelAdapter);

  private readonly availableLanguages: string[] =
    this.windowArgs.getStartupOptions()?.languages ?? getAvailableLanguages();
  private readonly initialized = new AsyncSubject<void>();
  private readonly language = new ReplaySubject<string>(1);
  private requestedLanguage?: string;
  private poll?: Subscription;

  /** Yields once, also to a late subscriber, when the first language is set. Fails when no texts can be had. */
  readonly initialized$ = this.initialized.asObservable();
  readonly language$ = this.language.asObservable();

  initialize(): void {
    const language = this.startupLanguage();
    // The library takes a tag that it was not told of for the name of a scope.
    this.transloco.setAvailableLangs([...this.availableLanguages, language, getDefaultLanguage()]);
    this.setLanguage(language)
      .pipe(map(() => undefined))
      .subscribe(this.initialized);
  }

  getAvailableLanguages(): readonly string[] {
    return this.availableLanguages;
  }

  getCurrentLanguage(): string {
    return this.transloco.getActiveLang();
  }

  /** Acts when subscribed. Of two requests that overlap, the later one wins, whichever loads first. */
  setLanguage(tag: string): Observable<string> {
    return defer(() => {
      this.requestedLanguage = tag;
      return this.transloco.load(tag);
    }).pipe(
      take(1),
      // After a failed load the library ends without a value if it already has the fallback language.
      defaultIfEmpty(undefined),
      map(() => {
        if (tag === this.requestedLanguage) this.setLoadedLanguage(tag);
        return tag;
      }),
    );
  }

  resetLanguage(): Observable<string> {
    return this.setLanguage(this.systemLanguage());
  }

  /** At a first load the address names the stored choice too. After a reload it is out of date, or names none. */
  startupLanguage(): string {
    const stored = this.availableLanguages.find((language) => language === this.storage.get(storageKeys.language));
    return stored ?? this.windowArgs.getLanguage() ?? this.systemLanguage();
  }

  private systemLanguage(): string {
    const language = getLanguageFromLocale(this.windowArgs.getDetectedLocale());
    return this.availableLanguages.includes(language) ? language : getDefaultLanguage();
  }

  private setLoadedLanguage(tag: string): void {
    this.storage.set(storageKeys.language, tag);
    this.transloco.setActiveLang(tag);
    this.language.next(tag);
    this.document.documentElement.lang = tag;
    this.initPollingForLanguage(tag);
    this.channels.send(languageChange, tag);
  }

  private initPollingForLanguage(tag: string): void {
    this.poll?.unsubscribe();
    this.poll = this.polling
      .initPollingForLanguage(tag)
      // Merged, or the texts that a lazily loaded module has added would be lost.
      .subscribe((translation) => this.transloco.setTranslation(translation, tag, { merge: true, emitChange: false }));
  }
}
