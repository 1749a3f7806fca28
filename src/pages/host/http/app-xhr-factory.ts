/*
 * Builds requests whose abort or timeout also raises an error event, with an XhrAbortError or
 * XhrTimeoutError as its cause.
 */
import { XhrFactory } from '@angular/common';
import { Injectable } from '@angular/core';

export class XhrAbortError extends Error {
  override readonly name = 'XhrAbortError';

  constructor() {
    super('Request aborted');
  }
}

export class XhrTimeoutError extends Error {
  override readonly name = 'XhrTimeoutError';

  constructor(timeout: number) {
    super(`Request timeout: duration ${timeout}`);
  }
}

/** Makes requests that say why they ended when they are aborted or time out. */
@Injectable()
export class AppXhrFactory implements XhrFactory {
  build(): XMLHttpRequest {
    const request = new XMLHttpRequest();
    const onAbort = () => fail(new XhrAbortError());
    // The duration is read when the timeout fires, because the caller sets it only after build has
    // returned.
    const onTimeout = () => fail(new XhrTimeoutError(request.timeout));
    const fail = (error: Error) => {
      // Both listeners go before the dispatch, so a later abort or timeout of the same request
      // cannot report a second cause.
      request.removeEventListener('abort', onAbort);
      request.removeEventListener('timeout', onTimeout);
      request.dispatchEvent(new ErrorEvent('error', { error, message: error.message }));
    };
    request.addEventListener('abort', onAbort);
    request.addEventListener('timeout', onTimeout);
    return request;
  }
}
