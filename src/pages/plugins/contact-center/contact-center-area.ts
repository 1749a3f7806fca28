/*
 * Frames the views of the area: a supervisor gets three links above the routed view, everybody
 * else the view alone. The link to the agent's screen does not track its own state, but counts as
 * the current page while neither of the other two is active.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { RouterLink, RouterLinkActive, RouterOutlet } from '@angular/router';
import { TranslocoPipe } from '@jsverse/transloco';
import { supervisorPaths } from '../contact-center-shared/supervisor-paths';
import { injectIsSupervisor } from './is-supervisor';

/** Lets a supervisor go between the agent's screen, the queues and the dashboard. */
@Component({
  selector: 'app-contact-center-area',
  imports: [RouterLink, RouterLinkActive, RouterOutlet, TranslocoPipe],
  template: `
    @if (isSupervisor()) {
      <nav [attr.aria-label]="'CONTACTCENTER_NEW.VIEWS.LABEL' | transloco">
        <a routerLink="." [attr.aria-current]="queues.isActive || dashboard.isActive ? null : 'page'">
          {{ 'CONTACTCENTER_NEW.VIEWS.AGENT' | transloco }}
        </a>
        <a #queues="routerLinkActive" routerLinkActive ariaCurrentWhenActive="page" [routerLink]="paths.queues">
          {{ 'CONTACTCENTER_NEW.VIEWS.QUEUES' | transloco }}
        </a>
        <a #dashboard="routerLinkActive" routerLinkActive ariaCurrentWhenActive="page" [routerLink]="paths.analytics">
          {{ 'CONTACTCENTER_NEW.VIEWS.DASHBOARD' | transloco }}
        </a>
      </nav>
    }
    <div class="view"><router-outlet /></div>
  `,
  styleUrl: './contact-center-area.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContactCenterArea {
  /**
   * The template calls it as a signal, so the links come and go with its value in spite of
   * `OnPush`.
   */
  protected readonly isSupervisor = injectIsSupervisor();
  /**
   * A template reaches only members of its class, hence a field for the imported constant.
   */
  protected readonly paths = supervisorPaths;
}
