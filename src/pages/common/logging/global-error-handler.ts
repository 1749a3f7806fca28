import { DestroyRef, DOCUMENT, type ErrorHandler, Injectable, Injector, inject } from '@angular/core';
import { isError } from '#shared/logging/log-entry';
import { LoggerService } from '#shared/logging/logger-service';

/** Logs what nothing else caught, and lets the page go on. */
@Injectable()
export class GlobalErrorHandler implements ErrorHandler {
  // The error handler is made before everything else, so the logger is fetched at first use.
  private readonly injector = inject(Injector);

  constructor() {
    const window = inject(DOCUMENT).defaultView;
    const listening = new AbortController();
    const onError = (event: ErrorEvent) => {
      // The browser's notes, such as that of a "ResizeObserver loop", come without an error.
      if (!event.error) return;
      this.handleError(event.error);
      event.preventDefault();
    };
    const onRejection = (event: PromiseRejectionEvent) => {
      if (!isError(event.reason)) return;
      this.handleError(event.reason);
      event.preventDefault();
    };
    window?.addEventListener('error', onError, { signal: listening.signal });
    window?.addEventListener('unhandledrejection', onRejection, { signal: listening.signal });
    inject(DestroyRef).onDestroy(() => listening.abort());
  }

  handleError(error: unknown): void {
    this.injector.get(LoggerService).error(`[Unhandled error] ${String(error)}`, error);
  }
}
