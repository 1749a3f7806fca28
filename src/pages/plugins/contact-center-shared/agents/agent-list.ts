/*
 * Draws monitored agents as rows with an avatar, a name, a caption and a running time. A lookup
 * table turns an agent's status into a caption key and a presence; the agent's own activity text,
 * if there is one, takes the caption's place. The rows read the same clock signal, so their times
 * move on together, and a tick of that signal is what gets this OnPush component checked again
 * while the agents stay the same.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { StrellAvatar } from '#pages/kit/avatar';
import type { StrellPresenceState } from '#pages/kit/presence';
import { AgentStatus } from '#shared/contact-center/agent-state';
import type { MonitoredAgent } from '#shared/contact-center/queue-monitoring';
import { MonitoringHubStatePresentationService } from '../hub/monitoring-hub-state-presentation-service';
import { DurationInMssPipe } from '../views/duration-in-mss-pipe';

interface Look {
  text: string;
  presence: StrellPresenceState;
}

/**
 * Stands outside the table because it is the answer for a status that the table lacks.
 */
const unavailable: Look = { text: 'UNAVAILABLE', presence: 'away' };
const onCall: Look = { text: 'ON_CALL', presence: 'busy' };
const wrappingUp: Look = { text: 'WRAPPING_UP', presence: 'busy' };
/**
 * The text is the last part of a translation key: 'ON_CALL' is looked up as
 * CONTACTCENTER_NEW.MONITORING.AGENT_STATUS.ON_CALL, so a new text needs its translation too.
 */
const looks = new Map<string, Look>([
  [AgentStatus.Available, { text: 'AVAILABLE', presence: 'online' }],
  [AgentStatus.BusyOnCall, onCall],
  [AgentStatus.BusyDialingOut, onCall],
  [AgentStatus.BusyChatting, { text: 'CHATTING', presence: 'busy' }],
  [AgentStatus.BusyOnEmail, { text: 'ON_EMAIL', presence: 'busy' }],
  [AgentStatus.BusyWrappingUp, wrappingUp],
  [AgentStatus.BusyAfterCallWork, wrappingUp],
  [AgentStatus.BusyOnBreak, { text: 'ON_BREAK', presence: 'away' }],
]);

/**
 * Tracking by session id keeps an agent's row in place when a new array arrives. An empty activity
 * falls through to the status caption, and a missing or zero start leaves the time out.
 */
@Component({
  selector: 'cca-agent-list',
  imports: [DurationInMssPipe, StrellAvatar, TranslocoPipe],
  template: `
    <ul class="strell-list">
      @for (agent of agents(); track agent.sessionId) {
        @let look = lookOf(agent);
        <li class="strell-row" autotest-selector="agent">
          <strell-avatar aria-hidden="true" [name]="agent.name" [presence]="look.presence" />
          <span class="strell-row__text">
            <b class="strell-truncate">{{ agent.name }}</b>
            <span class="strell-caption strell-truncate">
              {{ agent.activity || ('CONTACTCENTER_NEW.MONITORING.AGENT_STATUS.' + look.text | transloco) }}
            </span>
          </span>
          @if (agent.statusStartTime; as start) {
            <span class="time strell-caption">{{ start | durationInMss: now() }}</span>
          }
        </li>
      }
    </ul>
  `,
  styles: '.time { font-variant-numeric: tabular-nums; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AgentListComponent {
  readonly agents = input.required<MonitoredAgent[]>();

  /**
   * With requireSync, toSignal throws unless the source emits on subscription. The clock stream
   * does, as it starts with a value.
   */
  protected readonly now = toSignal(inject(MonitoringHubStatePresentationService).dateNow$, { requireSync: true });

  protected lookOf({ status }: MonitoredAgent): Look {
    return looks.get(status) ?? unavailable;
  }
}
