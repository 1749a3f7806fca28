/*
 * Holds a navigation back until the language service reports that it is initialized.
 */
import { Injectable, inject } from '@angular/core';
import type { CanActivate } from '@angular/router';
import { map, type Observable } from 'rxjs';
import { DesktopLanguageService } from '../localization/desktop-language-service';

/** No screen opens before its texts are there. */
@Injectable({ providedIn: 'root' })
export class LanguageInitializedGuard implements CanActivate {
  private readonly language = inject(DesktopLanguageService);

  canActivate(): Observable<true> {
    // Whatever is emitted becomes true, so this guard can delay a navigation but not refuse it.
    return this.language.initialized$.pipe(map(() => true));
  }
}
