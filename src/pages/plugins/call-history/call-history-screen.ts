/*
 * Supplies the call history's template with the calls, their loading state and the ids of the
 * missed calls not yet seen. It keeps no data of its own: the calls come from VoicePluginApi and
 * the unseen ids from CallHistoryApi, both turned into signals so that OnPush notices their
 * changes.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { StrellAvatar } from '#pages/kit/avatar';
import { StrellEllipsisHint } from '#pages/kit/ellipsis';
import { StrellIcon } from '#pages/kit/icon';
import { EmptyState } from '../screens/empty-state';
import { ListStatus } from '../screens/list-status';
import { injectTimeFormat } from '../screens/times';
import { callStateKeys } from '../voice/call-states';
import { VoicePluginApi } from '../voice/voice-plugin-api';
import { CallHistoryApi } from './call-history-api';

@Component({
  selector: 'app-call-history-screen',
  imports: [EmptyState, ListStatus, StrellAvatar, StrellEllipsisHint, StrellIcon, TranslocoPipe],
  templateUrl: './call-history-screen.html',
  styleUrl: '../screens/screen.css',
  styles: `
    .outcome { display: flex; align-items: center; gap: var(--space-1); }
    .missed { color: var(--text-error); }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CallHistoryScreen {
  protected readonly history = inject(CallHistoryApi);
  protected readonly calls = inject(VoicePluginApi).calls;
  /**
   * requireSync makes toSignal throw unless a value is there on subscription; in return the signal
   * is never undefined.
   */
  protected readonly state = toSignal(this.calls.state$, { requireSync: true });
  /**
   * This emits at once only when both of its sources have a value: the seen ids start as
   * undefined, which gives an empty list.
   */
  protected readonly unseen = toSignal(this.history.unseenCalls$, { requireSync: true });
  protected readonly stateKeys = callStateKeys;
  protected readonly time = injectTimeFormat();
}
