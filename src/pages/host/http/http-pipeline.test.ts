import { HttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject } from 'rxjs';
import { expect, it, vi } from 'vitest';
import { FakeBridge } from '../../testing/fake-bridge';
import { CoreGateway } from '../gateways/core-gateway';
import { AppXhrFactory } from './app-xhr-factory';
import { CorsDomainsSensitiveService } from './cors-domains-sensitive-service';
import { provideHttp } from './provide-http';

function setUp() {
  const { providers, logger } = new FakeBridge();
  // Starts undefined, as before any settings have arrived, so detailed logging is off until a test
  // pushes a value.
  const applicationSettings$ = new BehaviorSubject<{ detailedLogging: boolean } | undefined>(undefined);
  TestBed.configureTestingModule({
    providers: [
      providers,
      provideHttp(),
      provideHttpClientTesting(),
      { provide: CoreGateway, useValue: { applicationSettings$ } },
    ],
  });
  TestBed.inject(CorsDomainsSensitiveService).initialize(['strict.example', '*.wild.example']);
  const failed = vi.fn();
  const send = (url: string, method = 'GET', responseType: 'json' | 'text' = 'json') => {
    // Subscribing is what issues the request; expectOne then fails unless exactly one pending
    // request has this address.
    TestBed.inject(HttpClient).request(method, url, { responseType }).subscribe({ error: failed });
    return TestBed.inject(HttpTestingController).expectOne(url);
  };
  return { send, failed, logger, applicationSettings$ };
}

it.each([
  ['https://api.example/a', 'GET', 'json', ['Pragma', 'x-client-trace-id']],
  ['https://api.example/a', 'GET', 'text', ['x-client-trace-id']],
  ['./assets/a.json', 'GET', 'json', ['Pragma', 'x-client-trace-id']],
  ['https://a.wild.example/a', 'GET', 'json', ['Pragma', 'x-client-trace-id']],
  ['https://STRICT.example:8443/a', 'POST', 'json', []],
  ['https://api.example/a', 'JSONP', 'json', []],
] as const)('%s by %s for %s carries %j', (url, method, responseType, headers) => {
  expect(setUp().send(url, method, responseType).request.headers.keys()).toEqual(headers);
});

it('logs a refusal under the id that the service saw, and passes it on', () => {
  const { send, failed, logger } = setUp();
  // Stays unanswered; it is there to show that two requests get different ids.
  const other = send('/other');
  const refused = send('/missing');
  const traceId = refused.request.headers.get('x-client-trace-id');
  refused.flush(
    { message: 'No such thing' },
    { status: 404, statusText: 'Not Found', headers: { 'X-Correlation-Id': 'c-1' } },
  );

  expect(traceId).not.toBe(other.request.headers.get('x-client-trace-id'));
  // The message in the body takes the place of the status text 'Not Found', and the body itself is
  // passed as the third argument.
  expect(logger.error).toHaveBeenCalledExactlyOnceWith(
    expect.stringMatching(`^HTTP request ${traceId}: Error after \\d+ ms$`),
    expect.objectContaining({ status: 404, statusText: 'No such thing', correlationId: 'c-1' }),
    { message: 'No such thing' },
  );
  expect(failed).toHaveBeenCalledOnce();
});

it('logs progress and failures below 400 only while detailed logging is on', () => {
  const { send, logger, applicationSettings$ } = setUp();
  // The backend reports 304 as a failure, so this covers the branch for statuses below 400.
  send('/quiet').flush(null, { status: 304, statusText: 'Not Modified' });
  expect(logger.debug).not.toHaveBeenCalled();

  applicationSettings$.next({ detailedLogging: true });
  send('/good').flush({ a: 1 });
  send('/cut').error(new ErrorEvent('error', { error: new RangeError('Cut off') }) as never);

  // The pattern picks the kind out of the message, such as Sent. The length 7 is that of {"a":1};
  // a request without a body counts as 0.
  expect(logger.debug.mock.calls.map(([text, data]) => [/: (\w+) after/.exec(text)?.[1], data])).toMatchObject([
    ['Sent', { method: 'GET', urlWithParams: '/good', bodyLength: 0 }],
    ['Response', { status: 200, bodyLength: 7 }],
    ['Sent', { urlWithParams: '/cut' }],
    ['Response', { status: 0, name: 'RangeError', statusText: 'Cut off' }],
  ]);
  expect(logger.error).not.toHaveBeenCalled();
});

it.each([
  ['abort', 'XhrAbortError: Request aborted'],
  ['timeout', 'XhrTimeoutError: Request timeout: duration 250'],
])('a request that ends by %s fails once, with its cause', (end, cause) => {
  const request = new AppXhrFactory().build();
  const causes: string[] = [];
  request.timeout = 250;
  request.addEventListener('error', (event) => event instanceof ErrorEvent && causes.push(String(event.error)));
  // Three events are dispatched, yet one cause is expected: the first event removes both
  // listeners.
  for (const type of [end, 'abort', 'timeout']) request.dispatchEvent(new ProgressEvent(type));
  expect(causes).toEqual([cause]);
});
