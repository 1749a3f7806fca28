/*
 * Draws a named icon into its own host element, as the template is empty.
 */
import { ChangeDetectionStrategy, Component, ElementRef, effect, inject, input } from '@angular/core';
import { drawIcon, type IconName } from '#kit/icons';

/** Decoration only: the control or the text beside it carries the name. */
@Component({
  selector: 'strell-icon',
  template: '',
  styles: ':host { display: inline-flex; flex: none; vertical-align: middle; }',
  host: { class: 'strell-icon', 'aria-hidden': 'true' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StrellIcon {
  readonly name = input.required<IconName>();
  readonly size = input(16);

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Reads both inputs, so a change to either redraws. Replacing the children removes the
    // previous drawing, and the effect runs only once the required name is set.
    effect(() => host.replaceChildren(drawIcon(this.name(), this.size())));
  }
}
