/*
 * The contract between the client host and the application, in types alone. Client methods call
 * these members and send back what comes of it, an observable giving an answer for each value.
 */
import type { Observable } from 'rxjs';
import type { Logger } from '#shared/logging/prefixed-logger';

export interface ClientToast {
  id: string;
  /** "default", "success", "warning" or "error". */
  type?: string;
  content: string;
  /** Milliseconds. */
  ttl?: number;
}

/** What the host offers to embedded clients. */
export interface ClientServices {
  /**
   * No client method hands out `loggedIn$`: the host itself watches it, to stop at sign-out.
   */
  authentication: { getToken(): Promise<string>; loggedIn$: Observable<boolean> };
  logging: Logger;
  i18n: { language$: Observable<string> };
  toast: {
    show(toast: ClientToast): Promise<string>;
    hide(id: string): Promise<void>;
    closedToasts$: Observable<string>;
  };
  featureFlags: { getSetFor(group: string): Observable<unknown> };
  notification: { playSound(name?: string): void };
  context: {
    pushDataTo(key: string, data: unknown): void;
    subscribeTo(key: string): Observable<unknown>;
    /**
     * Called by the host at sign-out, and not within a client's reach.
     */
    dispose(): void;
  };
}
