import { Injectable, inject } from '@angular/core';
import { type Observable, of, shareReplay } from 'rxjs';
import type { MonitoredAgent } from '#shared/contact-center/queue-monitoring';
import { QueuesHub } from '../hub/queues-hub';

export interface AgentContact {
  agent: MonitoredAgent;
  contact: { displayName: string; title: string };
}

@Injectable({ providedIn: 'root' })
export class AgentsService {
  /** Those who are logged on. */
  readonly agents$ = inject(QueuesHub)
    .follow('Agents')
    .pipe(shareReplay({ bufferSize: 1, refCount: true }));
}

@Injectable({ providedIn: 'root' })
export class AgentContactMapperService {
  /** Of all the agents, since one who has left a queue may still be on a call from it. */
  selectContactsByIds(agents: MonitoredAgent[]): Observable<AgentContact[]> {
    return of(agents.map((agent) => ({ agent, contact: { displayName: agent.name, title: agent.title } })));
  }
}
