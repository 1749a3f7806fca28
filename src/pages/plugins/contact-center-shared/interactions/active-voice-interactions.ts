/*
 * Follows the active voice interactions of a queue through the hub, as a list or as a count. It
 * also defines the row that pairs such an interaction with its agent, and a guard to recognise
 * one.
 */
import { Injectable, inject } from '@angular/core';
import { map, type Observable } from 'rxjs';
import type { ActiveVoiceInteraction } from '#shared/contact-center/queue-monitoring';
import type { AgentContact } from '../agents/agents-service';
import { QueuesHub } from '../hub/queues-hub';

export interface ActiveVoiceInteractionItem {
  interaction: ActiveVoiceInteraction & { dueDate?: number; holdDueDate?: number };
  agent: AgentContact;
}

/**
 * Looks for the two keys, not at their values, so another kind of row must not carry both.
 */
export function isActiveVoiceInteractionItem(row: object | undefined): row is ActiveVoiceInteractionItem {
  return row !== undefined && 'interaction' in row && 'agent' in row;
}

@Injectable({ providedIn: 'root' })
export class ActiveVoiceInteractionsBusinessLogicService {
  private readonly hub = inject(QueuesHub);

  selectActiveVoiceInteractionsByQueueId(queueId: number): Observable<ActiveVoiceInteraction[]> {
    return this.hub.follow('ActiveInteractions', queueId);
  }

  /**
   * Follows a hub stream of its own for a subscriber, apart from one that shows the list.
   */
  selectActiveVoiceInteractionsCount(queueId: number): Observable<number> {
    return this.selectActiveVoiceInteractionsByQueueId(queueId).pipe(map(({ length }) => length));
  }
}
