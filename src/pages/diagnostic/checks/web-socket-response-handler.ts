import { catchError, Observable, of } from 'rxjs';
import type { DiagnosticHandler } from '#shared/channels/types';
import type { CheckResult, ResponseHandler } from './check-result';
import { describeWebSocketClose } from './web-socket-close';

function failure(...lines: string[]): CheckResult {
  return { status: 'Error', errorMessage: lines, responseMessage: lines.join(' ') };
}

/** Checks an endpoint by opening a WebSocket, which it closes again at once. */
export class WebSocketResponseHandler implements ResponseHandler {
  check({ url, protocol }: DiagnosticHandler): Observable<CheckResult> {
    if (typeof WebSocket === 'undefined') return of(failure('Websocket is not supported by your browser'));

    return new Observable<CheckResult>((subscriber) => {
      const socket = new WebSocket(/^wss?:\/\//.test(url) ? url : `wss://${url}`, protocol || undefined);
      const end = (result: CheckResult) => {
        subscriber.next(result);
        subscriber.complete();
      };
      socket.onopen = () => end({ status: 'Success' });
      socket.onerror = () => subscriber.next(failure('Error with websocket'));
      socket.onclose = (event) => end(failure(...describeWebSocketClose(event)));
      return () => socket.close(1000);
    }).pipe(catchError(({ message }: Error) => of(failure(message))));
  }
}
