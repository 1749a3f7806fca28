import { Injectable, inject } from '@angular/core';
import { combineLatest, map, type Observable, switchMap } from 'rxjs';
import { AgentContactMapperService, AgentsService } from '#pages/plugins/contact-center-shared/agents/agents-service';
import {
  type ActiveVoiceInteractionItem,
  ActiveVoiceInteractionsBusinessLogicService,
} from '#pages/plugins/contact-center-shared/interactions/active-voice-interactions';
import { dueDateOf } from '#pages/plugins/contact-center-shared/interactions/interactions-list-base';
import type { ActiveVoiceInteraction, MonitoredQueue } from '#shared/contact-center/queue-monitoring';

const withDueDates = (call: ActiveVoiceInteraction) => ({
  ...call,
  dueDate: dueDateOf(call.interactionStartTime, call.interactionThresholdMs),
  holdDueDate: dueDateOf(call.holdStartTime, call.holdThresholdMs),
});

@Injectable()
export class VoiceQueueActiveInteractionsService {
  private readonly interactions = inject(ActiveVoiceInteractionsBusinessLogicService);
  private readonly mapper = inject(AgentContactMapperService);
  private readonly agentsBySession$ = inject(AgentsService).agents$.pipe(
    switchMap((agents) => this.mapper.selectContactsByIds(agents)),
    map((contacts) => new Map(contacts.map((contact) => [contact.agent.sessionId, contact]))),
  );

  /** Earliest first. A call shows once its agent is known. */
  selectInteractionsByQueue({ id }: MonitoredQueue): Observable<ActiveVoiceInteractionItem[]> {
    return combineLatest([this.interactions.selectActiveVoiceInteractionsByQueueId(id), this.agentsBySession$]).pipe(
      map(([calls, agents]) =>
        calls
          .toSorted((a, b) => (a.interactionStartTime ?? 0) - (b.interactionStartTime ?? 0))
          .flatMap((call) => {
            const agent = agents.get(call.sessionId);
            return agent ? { interaction: withDueDates(call), agent } : [];
          }),
      ),
    );
  }
}
