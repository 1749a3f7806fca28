import { ChangeDetectionStrategy, Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { ContactCenterScreen } from './contact-center-screen';
import { injectIsSupervisor } from './is-supervisor';

/** Without a supervisor's session the agent's screen stands in, which says why there is none. */
@Component({
  selector: 'app-supervisor-gate',
  imports: [ContactCenterScreen, RouterOutlet],
  template: '@if (isSupervisor()) { <router-outlet /> } @else { <app-contact-center-screen /> }',
  styles: ':host { display: contents; } router-outlet { display: none; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SupervisorGate {
  protected readonly isSupervisor = injectIsSupervisor();
}
