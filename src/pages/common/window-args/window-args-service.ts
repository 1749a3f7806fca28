import { DOCUMENT, Injectable, inject } from '@angular/core';
import type { ApplicationStartupOptions } from '#shared/startup/startup-options';

const keptKey = 'windowArgs';

/** What the main process put into the page's address. The router replaces the address, so it is kept for a reload. */
@Injectable({ providedIn: 'root' })
export class WindowArgsService {
  private readonly location = inject(DOCUMENT).location;
  /** The page was loaded on one of its routes, not by the main process. */
  readonly isReloaded = !new URLSearchParams(this.location.search).has('runOnStartup');
  private readonly address = new URL((this.isReloaded && sessionStorage.getItem(keptKey)) || this.location.href);
  private readonly query = this.address.searchParams;
  private readonly startupOptions = parseStartupOptions(this.address.hash);

  constructor() {
    if (!this.isReloaded) this.keepRunOnStartup(this.getRunOnStartup());
  }

  getStartupOptions(): ApplicationStartupOptions | undefined {
    return this.startupOptions;
  }

  getLanguage(): string | undefined {
    return this.query.get('language') ?? undefined;
  }

  getDetectedLocale(): string {
    return this.query.get('detectedLocale') || navigator.language;
  }

  getRunOnStartup(): boolean {
    return this.query.get('runOnStartup') === 'true';
  }

  /** What a reloaded page will read. It gets no language, since the user may have chosen another by then. */
  keepRunOnStartup(runOnStartup: boolean): void {
    const kept = new URL(this.address);
    kept.searchParams.set('runOnStartup', String(runOnStartup));
    kept.searchParams.delete('language');
    sessionStorage.setItem(keptKey, kept.href);
  }
}

function parseStartupOptions(hash: string): ApplicationStartupOptions | undefined {
  try {
    return JSON.parse(decodeURIComponent(hash.slice(1))) ?? undefined;
  } catch {
    // There is no fragment, or it is a route's own.
    return undefined;
  }
}
