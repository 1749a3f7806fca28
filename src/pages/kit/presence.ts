import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { STRELL_TEXT } from './texts';

const disc = 'M6 0a6 6 0 1 0 0 12A6 6 0 0 0 6 0Z';

// Each state has a shape of its own, cut out of the disc: colour alone does not tell them apart.
const looks = {
  online: { text: 'ONLINE', colour: 'online', cut: 'M2.6 6.4l1-1 1.6 1.6 3.2-3.2 1 1L5.2 9Z' },
  away: { text: 'AWAY', colour: 'away', cut: 'M5.2 2.5h1.5v3.3l2 1.4-.9 1.2-2.6-1.8Z' },
  busy: { text: 'BUSY', colour: 'busy', cut: '' },
  'do-not-disturb': { text: 'DO_NOT_DISTURB', colour: 'busy', cut: 'M2.5 5h7v2h-7Z' },
  offline: { text: 'OFFLINE', colour: 'offline', cut: 'M6 2a4 4 0 1 0 0 8 4 4 0 0 0 0-8Z' },
} as const;

export type StrellPresenceState = keyof typeof looks;

@Component({
  selector: 'strell-presence',
  template: '<svg viewBox="0 0 12 12" fill="currentColor" fill-rule="evenodd"><path [attr.d]="shape()" /></svg>',
  styles: ':host { display: inline-flex; flex: none; width: 12px; height: 12px; }',
  host: {
    role: 'img',
    '[attr.aria-label]': 'text(look().text)',
    '[style.color]': '"var(--presence-" + look().colour + ")"',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StrellPresence {
  readonly state = input.required<StrellPresenceState>();
  protected readonly text = inject(STRELL_TEXT);
  protected readonly look = computed(() => looks[this.state()]);
  protected readonly shape = computed(() => disc + this.look().cut);
}
