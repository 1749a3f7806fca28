import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { TranslocoPipe } from '@jsverse/transloco';
import { StrellAvatar } from '#pages/kit/avatar';
import { StrellEllipsisHint } from '#pages/kit/ellipsis';
import { StrellListKeys } from '#pages/kit/list-keys';
import { ContactsApi } from '../contacts/contacts-api';
import { presences } from '../contacts/presence';
import { pluginPaths } from '../registry/paths';
import { EmptyState } from '../screens/empty-state';
import { ListStatus } from '../screens/list-status';
import { injectSelectedId } from '../screens/selected-id';
import { injectTimeFormat } from '../screens/times';
import { ChatApi } from './chat-api';
import { ConversationView } from './conversation-view';

@Component({
  selector: 'app-chat-screen',
  imports: [
    ConversationView,
    EmptyState,
    ListStatus,
    RouterLink,
    StrellAvatar,
    StrellEllipsisHint,
    StrellListKeys,
    TranslocoPipe,
  ],
  templateUrl: './chat-screen.html',
  styleUrl: '../screens/screen.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatScreen {
  private readonly roster = toSignal(inject(ContactsApi).roster.value$, { requireSync: true });

  protected readonly path = pluginPaths.chat;
  protected readonly conversations = inject(ChatApi).conversations;
  protected readonly state = toSignal(this.conversations.state$, { requireSync: true });
  protected readonly selectedId = injectSelectedId();
  /** A list of at most one, so that each conversation gets a view of its own. */
  protected readonly selected = computed(() => this.state().value.filter(({ id }) => id === this.selectedId()));
  protected readonly time = injectTimeFormat();

  protected presenceOf(contactId: string) {
    const status = this.roster().find(({ id }) => id === contactId)?.presence.status;
    return status && presences[status]?.look;
  }
}
