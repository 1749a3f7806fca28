/*
 * Merges the English dashboard texts into Transloco under whichever language is active, so that
 * its keys resolve there too. It works from construction until its injector is destroyed, and a
 * failed registration is logged without ending the subscription.
 */
import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslocoService } from '@jsverse/transloco';
import { distinct } from 'rxjs';
import { RtdLogger } from '../rtd-logger';
import { enUS } from './en-US';

const source = 'RtdTranslationsService';

/** Adds the dashboard's texts to every language that becomes active. They exist in English only. */
@Injectable()
export class RtdTranslationsService {
  private readonly transloco = inject(TranslocoService);
  private readonly logger = inject(RtdLogger);

  constructor() {
    // Switching from en to de and back registers two languages, not three, thanks to `distinct`.
    this.transloco.langChanges$.pipe(distinct(), takeUntilDestroyed()).subscribe((language) => this.register(language));
  }

  private register(language: string): void {
    this.logger.log(`Language changed to ${language}`, source);
    try {
      // Merging keeps the language's other texts, and the call announces no change of its own.
      this.transloco.setTranslation(enUS, language, { merge: true, emitChange: false });
      this.logger.log(`Successfully registered translations for ${language}`, source);
    } catch (error) {
      this.logger.error(`Failed to register translations for ${language}`, source, error);
    }
  }
}
