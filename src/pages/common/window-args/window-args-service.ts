import { DOCUMENT, Injectable, inject } from '@angular/core';
import type { ApplicationStartupOptions } from '#shared/startup/startup-options';

/** What the main process put into the page's address. Read once: the router replaces the address. */
@Injectable({ providedIn: 'root' })
export class WindowArgsService {
  private readonly location = inject(DOCUMENT).location;
  private readonly query = new URLSearchParams(this.location.search);
  private readonly startupOptions = parseStartupOptions(this.location.hash);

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
}

function parseStartupOptions(hash: string): ApplicationStartupOptions | undefined {
  try {
    return JSON.parse(decodeURIComponent(hash.slice(1))) ?? undefined;
  } catch {
    // A page that is reloaded on a route has no fragment, or the route's own.
    return undefined;
  }
}
