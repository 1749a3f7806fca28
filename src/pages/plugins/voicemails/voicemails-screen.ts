/*
 * Shows the voicemails and the one selected among them. The list state and the selected id are
 * both signals, and the selection is computed from the two. An unread selection is reported to the
 * service once seen; the screen does not alter the list itself, which changes through
 * VoicemailsPluginApi.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { TranslocoPipe } from '@jsverse/transloco';
import { StrellAvatar } from '#pages/kit/avatar';
import { StrellEllipsisHint } from '#pages/kit/ellipsis';
import { StrellListKeys } from '#pages/kit/list-keys';
import { formatDuration } from '#shared/values/format-duration';
import { pluginPaths } from '../registry/paths';
import { EmptyState } from '../screens/empty-state';
import { ListStatus } from '../screens/list-status';
import { markWhenSeen } from '../screens/mark-when-seen';
import { injectSelectedId } from '../screens/selected-id';
import { injectTimeFormat } from '../screens/times';
import { ServiceClient } from '../service/service-client';
import { VoicemailsPluginApi } from './voicemails-plugin-api';

@Component({
  selector: 'app-voicemails-screen',
  imports: [EmptyState, ListStatus, RouterLink, StrellAvatar, StrellEllipsisHint, StrellListKeys, TranslocoPipe],
  templateUrl: './voicemails-screen.html',
  styleUrl: '../screens/screen.css',
  styles: `
    .transcript { gap: var(--space-2); padding: var(--space-5); }
    .transcript p { max-width: 560px; font: var(--font-lead); overflow-wrap: anywhere; user-select: text; }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VoicemailsScreen {
  protected readonly path = pluginPaths.voicemails;
  protected readonly voicemails = inject(VoicemailsPluginApi).voicemails;
  protected readonly state = toSignal(this.voicemails.state$, { requireSync: true });
  protected readonly selectedId = injectSelectedId();
  /**
   * Undefined while the id matches no entry, for example before the list has loaded; it is
   * computed again when either signal changes.
   */
  protected readonly selected = computed(() => this.state().value.find(({ id }) => id === this.selectedId()));
  protected readonly time = injectTimeFormat();
  protected readonly duration = formatDuration;

  constructor() {
    // Injected here because inject works only in an injection context, which the callback below
    // may no longer have when it runs.
    const service = inject(ServiceClient);
    // Returning undefined means there is nothing to mark. The check of isRead keeps a voicemail
    // that was already read from being sent again.
    markWhenSeen(() => {
      const voicemail = this.selected();
      return voicemail && !voicemail.isRead
        ? service.request('markVoicemailRead', { voicemailId: voicemail.id })
        : undefined;
    });
  }
}
