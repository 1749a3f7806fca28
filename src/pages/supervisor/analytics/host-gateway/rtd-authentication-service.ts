/*
 * Keeps the current access token and session id, and gives each new subscriber the latest one
 * first. The log gets the result of presenceOf, not the credentials.
 */
import { Injectable, inject } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { presenceOf, RtdLogger } from '../rtd-logger';

const source = 'AuthenticationService';

@Injectable()
export class RtdAuthenticationService {
  private readonly logger = inject(RtdLogger);
  private readonly accessToken = new BehaviorSubject('');
  private readonly sessionId = new BehaviorSubject('');

  readonly accessToken$ = this.accessToken.asObservable();
  /** Gives changes only. */
  readonly sessionId$ = this.sessionId.asObservable();

  /**
   * A token that is set again is not logged but still sent to subscribers, whereas setSessionId
   * drops a repeated id altogether.
   */
  setAccessToken(token: string): void {
    if (token !== this.accessToken.value) this.logger.info('Access token updated', source, presenceOf(token));
    this.accessToken.next(token);
  }

  setSessionId(sessionId: string): void {
    if (sessionId === this.sessionId.value) return;
    this.logger.info('Session ID updated', source, presenceOf(sessionId));
    this.sessionId.next(sessionId);
  }
}
