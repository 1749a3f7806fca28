import { computed, Directive, input } from '@angular/core';

/** The classes of a row that comes or goes; see `interactions-table.css`. */
const interactionRowAnimation = { enter: 'entering', leave: 'leaving' };
const noAnimation = { enter: '', leave: '' };

/** What the rows of the lists have in common. The list itself takes their clicks and keys. */
@Directive({
  selector: '[appInteractionRow]',
  host: {
    class: 'interaction',
    role: 'row',
    tabindex: '0',
    'autotest-selector': 'interaction',
    '[attr.data-interaction-id]': 'id()',
    '[attr.aria-current]': 'isSelected()',
    '[class.selected]': 'isSelected()',
    '[animate.enter]': 'animation().enter',
    '[animate.leave]': 'animation().leave',
  },
})
export class InteractionRow {
  readonly id = input.required<string>({ alias: 'appInteractionRow' });
  readonly isSelected = input.required<boolean>();
  readonly isAnimationDisabled = input.required<boolean>();

  protected readonly animation = computed(() => (this.isAnimationDisabled() ? noAnimation : interactionRowAnimation));
}
