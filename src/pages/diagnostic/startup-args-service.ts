/*
 * Decodes the startup options once from the page's URL fragment and offers the hosts and the
 * registered endpoints found there.
 */
import { DOCUMENT, Injectable, inject } from '@angular/core';
import type { DiagnosticHandler } from '#shared/channels/types';
import type { DiagnosticStartupOptions } from '#shared/support/diagnostic-options';

export interface ServersSection {
  section: string;
  data: DiagnosticHandler[];
}

function readOptions(fragment: string): DiagnosticStartupOptions {
  return fragment ? JSON.parse(decodeURIComponent(fragment)) : { registeredHandlers: [] };
}

@Injectable({ providedIn: 'root' })
export class StartupArgsService {
  /**
   * Has to stay above the fields below, which read it while the service is constructed. slice(1)
   * drops the leading "#"; without a fragment there are no registered handlers.
   */
  private readonly options = readOptions(inject(DOCUMENT).location.hash.slice(1));

  readonly hosts = this.options.hosts ?? {};
  readonly registeredHandlersSection: ServersSection = {
    section: 'Account specific endpoints',
    data: this.options.registeredHandlers,
  };
}
