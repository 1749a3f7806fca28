/*
 * Puts the bars element that the workspace owns into the page wherever this slot is created. The
 * styles are not encapsulated, because that element does not come from this template and scoped
 * styles would miss it.
 */
import { ChangeDetectionStrategy, Component, ElementRef, inject, ViewEncapsulation } from '@angular/core';
import { AgentWorkspace } from './agent-workspace';

/** Where the frame shows an agent's error bar and call bar. */
@Component({
  selector: 'app-agent-bars-slot',
  template: '',
  styles: `
    app-agent-bars-slot > div:not(:empty) {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-2);
      margin: 0 var(--space-3) var(--space-2);
    }
    app-agent-bars-slot #error {
      border-radius: var(--radius-large);
    }
  `,
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AgentBarsSlot {
  constructor() {
    // Appending moves the element with its content, so it is only ever in one slot: the latest.
    inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.append(inject(AgentWorkspace).barsElement);
  }
}
