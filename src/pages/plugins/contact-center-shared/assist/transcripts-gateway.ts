/*
 * Hands out the delegation token for agent assists from the queues hub.
 */
import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { QueuesHub } from '../hub/queues-hub';

@Injectable({ providedIn: 'root' })
export class TranscriptsGateway {
  private readonly hub = inject(QueuesHub);

  /**
   * Built on stream rather than follow, so a failure reaches the subscriber instead of being
   * retried.
   */
  getAgentAssistsDelegationToken(): Observable<string> {
    return this.hub.stream('DelegationToken');
  }
}
