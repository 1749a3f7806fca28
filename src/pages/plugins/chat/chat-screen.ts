/*
 * Shows the list of conversations next to the one that the address selects, with the presence of
 * each partner. The address holds the selection: selectedId is read from it, and selected looks
 * that id up in the live list. If the loaded list lacks the id, an effect removes it from the
 * address, while isMissing remembers that this happened. Presences come from the contacts' roster,
 * joined by id.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, linkedSignal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router, RouterLink } from '@angular/router';
import { TranslocoPipe } from '@jsverse/transloco';
import { StrellAvatar } from '#pages/kit/avatar';
import { StrellEllipsisHint } from '#pages/kit/ellipsis';
import { StrellListKeys } from '#pages/kit/list-keys';
import { ContactsApi } from '../contacts/contacts-api';
import { presences, statusOf } from '../contacts/presence';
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
  /**
   * The map is rebuilt only when the roster changes, so presenceOf() doesn't search the roster for
   * each row.
   */
  private readonly statuses = computed(() => new Map(this.roster().map((contact) => [contact.id, statusOf(contact)])));

  protected readonly path = pluginPaths.chat;
  protected readonly conversations = inject(ChatApi).conversations;
  protected readonly state = toSignal(this.conversations.state$, { requireSync: true });
  protected readonly selectedId = injectSelectedId();
  /** A list of at most one, so that each conversation gets a view of its own. */
  protected readonly selected = computed(() => this.state().value.filter(({ id }) => id === this.selectedId()));
  /** Also once its address is gone, to which the next start would lead again. */
  protected readonly isMissing = linkedSignal<boolean, boolean>({
    // Until the list is ready, an empty selection proves nothing, as the conversation may still be
    // loading.
    source: () => this.state().status === 'ready' && this.selectedId() !== null && this.selected().length === 0,
    // If "x" isn't in the list, this turns true. Once the effect has cleared the address the
    // source is false, but the id is null and the former value true, so it stays true. Selecting
    // an existing conversation makes it false again.
    computation: (isMissing, former) => isMissing || (this.selectedId() === null && former?.value === true),
  });
  protected readonly time = injectTimeFormat();

  constructor() {
    const router = inject(Router);
    effect(() => {
      // The test for null ends the matter after one navigation, because isMissing stays true
      // afterwards. Replacing the entry keeps the back button from returning to the missing
      // conversation.
      if (this.isMissing() && this.selectedId() !== null)
        void router.navigate(['/main', this.path], { replaceUrl: true });
    });
  }

  /**
   * Undefined for a partner who isn't in the roster.
   */
  protected presenceOf(contactId: string) {
    const status = this.statuses().get(contactId);
    return status && presences[status]?.look;
  }
}
