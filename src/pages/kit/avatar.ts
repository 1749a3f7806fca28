/*
 * Draws a round of initials, or a person icon if the name yields none, with an optional presence
 * mark. The name sets both the letters and the colours, and all of it follows the inputs.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { avatarHue, initials } from '#kit/initials';
import { StrellIcon } from './icon';
import { StrellPresence, type StrellPresenceState } from './presence';

/** Stands beside a written name, so only the presence is read out. */
@Component({
  selector: 'strell-avatar',
  imports: [StrellIcon, StrellPresence],
  template: `
    @if (letters()) {
      <span aria-hidden="true">{{ letters() }}</span>
    } @else {
      <strell-icon name="person" [size]="size() / 2" />
    }
    @if (presence(); as state) {
      <strell-presence [state]="state" />
    }
  `,
  styleUrl: './avatar.css',
  host: {
    '[style.--size.px]': 'size()',
    '[style.background]': '"var(--" + hue() + "-2)"',
    '[style.color]': '"var(--" + hue() + "-8)"',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StrellAvatar {
  readonly name = input.required<string>();
  readonly presence = input<StrellPresenceState>();
  /**
   * In pixels; the fallback icon takes half of it, 16 by default.
   */
  readonly size = input(32);

  protected readonly letters = computed(() => initials(this.name()));
  /**
   * Completes the names of two style variables: a hue of `x` gives `--x-2` behind and `--x-8` for
   * the text.
   */
  protected readonly hue = computed(() => avatarHue(this.name()));
}
