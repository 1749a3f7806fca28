/*
 * A labelled row with a switch. The value goes one way: a click flips the box and reports its new
 * position, and the parent then has to pass the matching `checked`.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';

@Component({
  selector: 'app-setting-switch',
  imports: [TranslocoPipe],
  template: `
    <label class="strell-row">
      <span class="strell-row__text">
        <span [id]="textKey()">{{ textKey() | transloco }}</span>
        @if (hintKey(); as hint) {
          <span class="strell-caption" [id]="hint">{{ hint | transloco }}</span>
        }
      </span>
      <input
        #box
        type="checkbox"
        role="switch"
        class="strell-switch"
        [attr.aria-labelledby]="textKey()"
        [attr.aria-describedby]="hintKey()"
        [checked]="checked()"
        (change)="switched.emit(box.checked)"
      />
    </label>
  `,
  styles: ':host { display: block; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SettingSwitch {
  /**
   * Also the id of the label's element, by which the switch is named, so a key should appear once
   * on a page. The same goes for `hintKey`.
   */
  readonly textKey = input.required<string>();
  /**
   * Without it, there is neither a hint nor a description for screen readers.
   */
  readonly hintKey = input<string>();
  readonly checked = input.required<boolean>();
  readonly switched = output<boolean>();
}
