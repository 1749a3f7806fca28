import { Injectable, inject } from '@angular/core';
import { TranslocoService } from '@jsverse/transloco';
import { CORE_API } from '../registry/plugin-context';

/** Tells the user, and the log, that something he asked for did not happen. */
@Injectable({ providedIn: 'root' })
export class FailureReporter {
  private readonly coreApi = inject(CORE_API);
  private readonly translations = inject(TranslocoService);

  report(textKey: string, error?: unknown): void {
    this.coreApi.logger.error(`[Plugins] ${textKey}`, { error });
    const content = this.translations.translate(textKey);
    this.coreApi.toastNotificationService.add({ id: textKey, type: 'red', content, ttl: 8000 });
  }
}
