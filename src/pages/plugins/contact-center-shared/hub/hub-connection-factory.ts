import { Injectable } from '@angular/core';
import {
  HttpTransportType,
  type HubConnection,
  HubConnectionBuilder,
  type IRetryPolicy,
  LogLevel,
} from '@microsoft/signalr';

export interface HubOptions {
  url: string;
  sessionId: string;
  /** Gets the hub client's own lines, from the level "information" on. */
  log(line: string, isProblem: boolean): void;
  reconnect?: IRetryPolicy;
}

@Injectable({ providedIn: 'root' })
export class HubConnectionFactory {
  create({ url, sessionId, log, reconnect }: HubOptions): HubConnection {
    const builder = new HubConnectionBuilder()
      .withUrl(url, {
        accessTokenFactory: () => sessionId,
        transport: HttpTransportType.WebSockets,
        skipNegotiation: true,
      })
      .configureLogging({
        log(level, line) {
          // The client tells the socket's address, which holds the session id.
          if (level >= LogLevel.Information) log(line.replace(/[?&]access_token=\S*/g, ''), level >= LogLevel.Warning);
        },
      });
    return (reconnect ? builder.withAutomaticReconnect(reconnect) : builder).build();
  }
}
