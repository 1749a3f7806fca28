import { ChangeDetectionStrategy, Component, ElementRef, inject, ViewEncapsulation } from '@angular/core';
import { AgentWorkspace } from './agent-workspace';

/** Where the frame shows an agent's call bar. */
@Component({
  selector: 'app-call-bar-slot',
  template: '',
  styles: 'app-call-bar-slot > div:not(:empty) { margin: 0 var(--space-3) var(--space-2); }',
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CallBarSlot {
  constructor() {
    inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.append(inject(AgentWorkspace).callBarElement);
  }
}
