/*
 * Shows the messages of one conversation, keeps them current and tells the service when the user
 * has read them. The messages are loaded once the inputs are set and then extended by the hub's
 * message events for this conversation. While the window has the focus, the view also enters its
 * id as the watched conversation of ChatApi, which then leaves out notices for it. Both the
 * subscription and that entry are given up when the view is destroyed.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, effect, inject, input, type OnInit } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { defer, filter, map } from 'rxjs';
import { StrellAvatar } from '#pages/kit/avatar';
import { StrellEllipsisHint } from '#pages/kit/ellipsis';
import type { StrellPresenceState } from '#pages/kit/presence';
import type { Conversation, Message, Sent } from '#shared/service-api/records';
import { NotificationsHubApi } from '../notifications-hub/notifications-hub-api';
import { ListStatus } from '../screens/list-status';
import { injectWindowFocused, markWhenSeen } from '../screens/mark-when-seen';
import { injectTimeFormat } from '../screens/times';
import { itemsOf } from '../service/lists';
import { LiveData } from '../service/live-data';
import { withSender } from '../service/names';
import { ServiceClient } from '../service/service-client';
import { ChatApi } from './chat-api';

@Component({
  selector: 'app-conversation-view',
  imports: [ListStatus, StrellAvatar, StrellEllipsisHint, TranslocoPipe],
  templateUrl: './conversation-view.html',
  styleUrls: ['../screens/screen.css', './conversation-view.css'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConversationView implements OnInit {
  readonly conversation = input.required<Conversation>();
  readonly presence = input<StrellPresenceState>();

  private readonly service = inject(ServiceClient);
  private readonly destroyRef = inject(DestroyRef);

  /**
   * defer puts off reading the required input, which would throw while the fields are being
   * initialised. A message that is in the list already leaves it unchanged, so one that arrives
   * both by loading and as an event appears once; others go to the end.
   */
  protected readonly messages = new LiveData<Message[]>({
    name: 'the messages',
    empty: [],
    load: itemsOf(
      defer(() => this.service.request('messages', { conversationId: this.conversation().id })),
      (message) => this.complete(message),
    ),
    changes$: inject(NotificationsHubApi)
      .getNotifier(['message'])
      .notifications$.pipe(
        filter(({ message }) => message.conversationId === this.conversation().id),
        map(
          ({ message }) =>
            (all) =>
              all.some(({ id }) => id === message.id) ? all : [...all, this.complete(message)],
        ),
      ),
  });
  protected readonly state = toSignal(this.messages.state$, { requireSync: true });
  protected readonly time = injectTimeFormat();

  constructor() {
    const chat = inject(ChatApi);
    const focused = injectWindowFocused();
    // The cleanup runs before each new run and on destruction, so losing the focus clears the
    // entry and notices for this conversation appear again.
    effect((onCleanup) => {
      const { id } = this.conversation();
      if (focused()) chat.watchedConversation = id;
      onCleanup(() => {
        // Another view may have entered its id by now. If "b" has replaced "a", the cleanup of "a"
        // must leave "b" in place.
        if (chat.watchedConversation === id) chat.watchedConversation = undefined;
      });
    });
    // While the messages are loading, or if they couldn't be loaded, the user hasn't seen them, so
    // the conversation stays unread. Undefined means that there is nothing to mark, which also
    // spares a request when the unread count is 0.
    markWhenSeen(() => {
      const { id, unreadCount } = this.conversation();
      const isShown = this.state().status === 'ready';
      return isShown && unreadCount > 0
        ? this.service.request('markConversationRead', { conversationId: id })
        : undefined;
    });
  }

  /**
   * The earliest point at which the required input can be read; the constructor would be too soon
   * for loading.
   */
  ngOnInit(): void {
    const following = this.messages.follow();
    this.destroyRef.onDestroy(() => following.unsubscribe());
  }

  /** The user's own messages always name their sender. */
  private complete(message: Sent<Message>): Message {
    return withSender(message, this.conversation().with);
  }
}
