import type { HttpClient, HttpErrorResponse } from '@angular/common/http';
import { catchError, defer, map, type Observable, of } from 'rxjs';
import type { DiagnosticHandler } from '#shared/channels/types';
import type { CheckResult, ResponseHandler } from './check-result';

const timeoutMarkMs = 1000;
const xmlSuccess = /<string\s?[\w:/."=]*>Success.*<\/string>/;

interface Answer {
  responseMessage: string;
  isHealthy: boolean;
}

/** Checks an endpoint with one GET request, by the rule of its type. */
export class HttpResponseHandler implements ResponseHandler {
  constructor(
    private readonly http: HttpClient,
    private readonly type: string | undefined,
  ) {}

  check({ url }: DiagnosticHandler): Observable<CheckResult> {
    return defer(() => {
      const startedAt = performance.now();
      return this.ask(url).pipe(
        map(
          ({ responseMessage, isHealthy }): CheckResult => ({
            status: isHealthy ? 'Success' : 'Error',
            responseMessage,
          }),
        ),
        catchError((error) => of(describeFailure(error, performance.now() - startedAt))),
      );
    });
  }

  private ask(url: string): Observable<Answer> {
    switch (this.type) {
      case 'JSON':
        return this.askForJson(url, (body) => Object.keys(body ?? {}).length > 0);
      case 'OkText':
        return this.askForText(url, (body) => body.toLocaleLowerCase() === 'ok');
      case 'HealthyText':
        return this.askForText(url, (body) => /(?<!un)healthy/.test(body.toLocaleLowerCase()));
      case 'XML':
        return this.askForText(url, (body) => xmlSuccess.test(body), {
          'Content-Type': 'text/xml',
          Accept: 'text/xml',
        });
      default:
        return this.askForJson(url, Boolean);
    }
  }

  private askForJson(url: string, accepts: (body: unknown) => boolean): Observable<Answer> {
    return this.http
      .get(url)
      .pipe(map((body) => ({ responseMessage: JSON.stringify(body), isHealthy: accepts(body) })));
  }

  private askForText(url: string, accepts: (body: string) => boolean, headers = {}): Observable<Answer> {
    return this.http
      .get(url, { responseType: 'text', headers })
      .pipe(map((body) => ({ responseMessage: body ?? '', isHealthy: accepts(body ?? '') })));
  }
}

function describeFailure({ status, message }: HttpErrorResponse, elapsedMs: number): CheckResult {
  if (status !== 0) return { status: 'Error', responseMessage: message, errorMessage: [message] };
  if (elapsedMs >= timeoutMarkMs) {
    return {
      status: 'Error',
      responseMessage: `${message} (Connection timeout)`,
      errorMessage: ['Connection timeout'],
    };
  }
  const hint = 'This can be connection or CORS exception';
  return { status: 'Error', responseMessage: message, errorMessage: [message, hint] };
}
