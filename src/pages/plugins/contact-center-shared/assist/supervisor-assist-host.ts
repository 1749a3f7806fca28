/*
 * Shows a titled panel around a component class that is supplied from elsewhere through an
 * injection token, so nothing here imports that component.
 */
import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, InjectionToken, inject, type Type } from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';

export const SUPERVISOR_ASSIST_COMPONENT = new InjectionToken<Type<unknown>>('SupervisorAssistComponent');

@Component({
  selector: 'cca-supervisor-assist-host',
  imports: [NgComponentOutlet, TranslocoPipe],
  template: `
    <h2 class="strell-truncate">{{ 'CONTACTCENTER_NEW.MONITORING.QUEUE_INTERACTIONS.AI_ASSIST.TITLE' | transloco }}</h2>
    <ng-container *ngComponentOutlet="assist" />
  `,
  styleUrl: '../side-panel/panel-content.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SupervisorAssistHostComponent {
  /**
   * Has no default: creating the host fails unless its injector can provide the token.
   */
  protected readonly assist = inject(SUPERVISOR_ASSIST_COMPONENT);
}
