/*
 * Draws an animated block in place of text that is still loading. The sizes are CSS lengths with
 * their unit, such as the `308px` of the time zone.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';

@Component({
  selector: 'app-text-skeleton',
  template: `
    <div
      class="strell-skeleton-animation"
      autotest-selector="text-skeleton"
      [style]="{ height: height(), width: width(), 'border-radius': borderRadius() }"
    ></div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextSkeletonComponent {
  readonly height = input('24px');
  readonly width = input('214px');
  readonly borderRadius = input('4px');
}
