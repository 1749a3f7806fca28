/*
 * Shows the logged-on agents in two panels: one for the selected queue, one for everybody by team.
 * Both take the same shared stream of agents and derive what they show in computed signals, so a
 * new value from the hub or another selected queue redraws them with no further call. Until the
 * first value comes, the agents signal is undefined, which the templates tell apart from an empty
 * list by showing a skeleton.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { QueueSelectionService } from '../queues/queue-selection-service';
import { RowsSkeletonComponent } from '../views/skeletons';
import { AgentListComponent } from './agent-list';
import { AgentsService } from './agents-service';

/**
 * The order of the branches matters: the derived list is also empty while agents are loading or no
 * queue is selected, so both cases have to be caught before the length is tested.
 */
@Component({
  selector: 'cca-queue-agents-panel',
  imports: [AgentListComponent, RowsSkeletonComponent, TranslocoPipe],
  template: `
    <h2 class="strell-truncate">{{ queue()?.name ?? ('CONTACTCENTER_NEW.MONITORING.AGENTS' | transloco) }}</h2>
    <div class="body" role="group" tabindex="0" [attr.aria-label]="'CONTACTCENTER_NEW.MONITORING.AGENTS' | transloco">
      @if (!allAgents()) {
        <cca-rows-skeleton [rowsCount]="4" />
      } @else if (!queue()) {
        <p class="strell-empty">{{ 'CONTACTCENTER_NEW.MONITORING.SELECT_QUEUE' | transloco }}</p>
      } @else if (agents().length === 0) {
        <p class="strell-empty">{{ 'CONTACTCENTER_NEW.MONITORING.ACCESSIBILITY_NO_AGENTS' | transloco }}</p>
      } @else {
        <h3>{{ 'CONTACTCENTER_NEW.MONITORING.AGENTS_DESCRIPTION' | transloco }}</h3>
        <cca-agent-list [agents]="agents()" />
      }
    </div>
  `,
  styleUrl: '../side-panel/panel-content.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QueueAgentsPanelComponent {
  protected readonly queue = toSignal(inject(QueueSelectionService).selectedQueue$);
  protected readonly allAgents = toSignal(inject(AgentsService).agents$);
  /**
   * An agent can belong to several queues: one with the queueIds [3, 7] is listed for queue 3 and
   * for queue 7. Without a queue the filter lets nobody through.
   */
  protected readonly agents = computed(() => {
    const queue = this.queue();
    return this.allAgents()?.filter(({ queueIds }) => queue && queueIds.includes(queue.id)) ?? [];
  });
}

/**
 * The loop has nothing to draw while the agents are loading, so the skeleton then stands alone
 * under the heading.
 */
@Component({
  selector: 'cca-agents-hierarchy-panel',
  imports: [AgentListComponent, RowsSkeletonComponent, TranslocoPipe],
  template: `
    @let heading = 'CONTACTCENTER_NEW.MONITORING.ALL_AGENTS' | transloco;
    <h2 class="strell-truncate">{{ heading }}</h2>
    <div class="body" role="group" tabindex="0" [attr.aria-label]="heading">
      @for (team of teams(); track team.name) {
        <h3>{{ team.name }}</h3>
        <cca-agent-list [agents]="team.agents" />
      }
      @if (!agents()) {
        <cca-rows-skeleton [rowsCount]="4" />
      }
    </div>
  `,
  styleUrl: '../side-panel/panel-content.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AgentsHierarchyPanelComponent {
  protected readonly agents = toSignal(inject(AgentsService).agents$);
  /**
   * The set leaves one entry for a team, which also makes the name fit for tracking. Agents of the
   * teams B, A, B give A with one agent, then B with two in the order they came. The sort goes by
   * character code, so capitals come before small letters.
   */
  protected readonly teams = computed(() => {
    const agents = this.agents() ?? [];
    const names = [...new Set(agents.map(({ team }) => team))].sort();
    return names.map((name) => ({ name, agents: agents.filter(({ team }) => team === name) }));
  });
}
