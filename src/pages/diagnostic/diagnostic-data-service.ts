import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { map, type Observable } from 'rxjs';
import type { DiagnosticHandler } from '#shared/channels/types';
import type { ResponseHandler } from './checks/check-result';
import { HttpResponseHandler } from './checks/http-response-handler';
import { WebSocketResponseHandler } from './checks/web-socket-response-handler';
import { type ServersSection, StartupArgsService } from './startup-args-service';

@Injectable({ providedIn: 'root' })
export class DiagnosticDataService {
  private readonly http = inject(HttpClient);
  private readonly hosts = inject(StartupArgsService).hosts;

  /** The built-in list, without the endpoints on hosts that the deployment doesn't have. */
  getServers(): Observable<ServersSection[]> {
    return this.http
      .get<ServersSection[]>('./assets/servers.json')
      .pipe(
        map((sections) =>
          sections.map(({ section, data }) => ({ section, data: data.flatMap((entry) => this.onItsHost(entry)) })),
        ),
      );
  }

  getHandler(type: string | undefined): ResponseHandler {
    return type === 'WebSocket' ? new WebSocketResponseHandler() : new HttpResponseHandler(this.http, type);
  }

  private onItsHost(entry: DiagnosticHandler): DiagnosticHandler[] {
    const [, name, path] = /^\{(\w+)\}(.*)/.exec(entry.url) ?? [];
    if (!name) return [entry];
    return this.hosts[name] ? [{ ...entry, url: this.hosts[name] + path }] : [];
  }
}
