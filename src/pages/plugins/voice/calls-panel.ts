/*
 * Supplies the calls panel with the shown calls of VoicePluginApi and with a clock that ticks only
 * while there is at least one, from which the template gets the time each call has lasted.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { EMPTY, map, startWith, switchMap } from 'rxjs';
import { StrellAvatar } from '#pages/kit/avatar';
import { StrellEllipsisHint } from '#pages/kit/ellipsis';
import { StrellIcon } from '#pages/kit/icon';
import { StrellSettledClicks } from '#pages/kit/settled-clicks';
import { formatDuration } from '#shared/values/format-duration';
import { CORE_API } from '../registry/plugin-context';
import { callStateKeys } from './call-states';
import { VoicePluginApi } from './voice-plugin-api';

@Component({
  selector: 'app-calls-panel',
  imports: [StrellAvatar, StrellEllipsisHint, StrellIcon, StrellSettledClicks, TranslocoPipe],
  templateUrl: './calls-panel.html',
  styleUrl: './calls-panel.css',
  host: { 'aria-live': 'polite' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CallsPanel {
  private readonly ticks = inject(CORE_API).tickService;

  protected readonly voice = inject(VoicePluginApi);
  protected readonly calls = toSignal(this.voice.shownCalls$, { requireSync: true });
  protected readonly stateKeys = callStateKeys;

  /**
   * The tick's own value is dropped and the clock read afresh, so late ticks add up to no error.
   * startWith gives a time as soon as a call appears, without waiting for the first interval.
   */
  private readonly now = toSignal(
    this.voice.shownCalls$.pipe(
      switchMap((calls) => (calls.length > 0 ? this.ticks.getInterval().pipe(startWith(0)) : EMPTY)),
      map(() => Date.now()),
    ),
    { initialValue: 0 },
  );

  /**
   * A call that began 65,000 ms before the last tick gives 65 seconds.
   */
  protected durationSince(time: string): string {
    return formatDuration((this.now() - Date.parse(time)) / 1000);
  }
}
