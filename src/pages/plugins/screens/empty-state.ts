import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import type { IconName } from '#kit/icons';
import { StrellIcon } from '#pages/kit/icon';

@Component({
  selector: 'app-empty-state',
  imports: [StrellIcon, TranslocoPipe],
  template: `
    <strell-icon [name]="icon()" [size]="24" />
    <h2>{{ textKey() | transloco }}</h2>
    <p>{{ textKey() + '_HINT' | transloco }}</p>
    <ng-content />
  `,
  host: { class: 'strell-empty' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmptyState {
  readonly icon = input.required<IconName>();
  /** Of the heading. The line below it has the same key followed by "_HINT". */
  readonly textKey = input.required<string>();
}
