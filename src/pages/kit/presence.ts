/*
 * Shows a presence state as a small coloured shape that carries its own accessible name. The one
 * `state` input selects both the entry of `presenceLooks` that is drawn and the key of the spoken
 * text, so the two cannot disagree.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { presenceLooks, type StrellPresenceState } from '#kit/presence';
import { STRELL_TEXT } from './texts';

export type { StrellPresenceState };

const texts = {
  online: 'ONLINE',
  away: 'AWAY',
  busy: 'BUSY',
  'do-not-disturb': 'DO_NOT_DISTURB',
  offline: 'OFFLINE',
} as const;

@Component({
  selector: 'strell-presence',
  template: '<svg viewBox="0 0 12 12" fill="currentColor" fill-rule="evenodd"><path [attr.d]="look().shape" /></svg>',
  styles: ':host { display: inline-flex; flex: none; width: 12px; height: 12px; }',
  host: { role: 'img', '[attr.aria-label]': 'label()', '[style.color]': 'look().colour' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StrellPresence {
  readonly state = input.required<StrellPresenceState>();
  private readonly text = inject(STRELL_TEXT);
  protected readonly look = computed(() => presenceLooks[this.state()]);

  /**
   * Looks the text up at each check of the host binding, so the name follows the language as well
   * as the state.
   */
  protected label(): string {
    return this.text(texts[this.state()]);
  }
}
