/*
 * Keeps `takeSettledClicks` applied to a button for as long as an edge is set.
 */
import { Directive, ElementRef, effect, inject, input } from '@angular/core';
import { takeSettledClicks } from '#kit/settled-clicks';

/** For a button under which the page can move: see `takeSettledClicks`. */
@Directive({ selector: 'button[strellSettledClicks]' })
export class StrellSettledClicks {
  readonly edge = input<'top' | 'bottom' | undefined>('top', { alias: 'strellSettledClicks' });

  constructor() {
    const button = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    effect((onCleanup) => {
      const edge = this.edge();
      // The returned function runs before another edge is applied and on destroy; without an edge
      // nothing is attached.
      if (edge) onCleanup(takeSettledClicks(button, edge));
    });
  }
}
