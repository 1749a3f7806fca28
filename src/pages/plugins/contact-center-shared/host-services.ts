/*
 * Wraps the host's logger, language, authentication and toasts in small injectable classes, so
 * that their users need not know the host's API. The logger is the host's own object, while the
 * toast methods come together in one private method that fills in what the host needs.
 */
import { Injectable, inject } from '@angular/core';
import { newGuid } from '#shared/values/new-guid';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import type { AuthorizedHttpClient } from '../authentication/authorized-http-client';
import { CORE_API } from '../registry/plugin-context';

// The little of the host that the supervisor modules may use.

@Injectable({ providedIn: 'root', useFactory: () => inject(CORE_API).logger })
export abstract class CcLogger {
  /**
   * Nothing here is implemented: the factory above answers an injection of this class with the
   * host's logger.
   */
  abstract debug(message: string, ...data: unknown[]): void;
  abstract info(message: string, ...data: unknown[]): void;
  abstract error(message: string, ...data: unknown[]): void;
}

@Injectable({ providedIn: 'root' })
export class CcLanguageService {
  readonly language$ = inject(CORE_API).languageService.language$;
}

@Injectable({ providedIn: 'root' })
export class CcAuthenticationService {
  private readonly authentication = inject(AuthenticationPluginApi);

  /**
   * The return type narrows the cached client to its authorizator for the compiler; the object
   * itself is handed on as it is.
   */
  getT1AuthorizedHttpClient(): Pick<AuthorizedHttpClient, 'authorizator'> {
    return this.authentication.getCachedT1AuthorizedHttpClient();
  }
}

export interface CcToastOptions {
  /** Milliseconds. */
  ttl?: number;
}

@Injectable({ providedIn: 'root' })
export class CcToastService {
  private readonly toasts = inject(CORE_API).toastNotificationService;

  showToast(text: string, options?: CcToastOptions): void {
    this.show('default', text, options);
  }

  showWarningToast(text: string, options?: CcToastOptions): void {
    this.show('orange', text, options);
  }

  showErrorToast(text: string, options?: CcToastOptions): void {
    this.show('red', text, options);
  }

  /**
   * The options are spread last so that they win over the default: { ttl: 3000 } shows the toast
   * for 3 seconds, no options for 8. A new id per call keeps two toasts with the same text apart.
   */
  private show(type: 'default' | 'orange' | 'red', content: string, options?: CcToastOptions): void {
    this.toasts.add({ id: newGuid(), type, content, ttl: 8000, ...options });
  }
}
