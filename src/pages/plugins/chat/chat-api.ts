/*
 * Keeps the list of conversations up to date and connects chat with the rest of the application:
 * badges, notices, links and the navigation tab. The list is loaded from the service and then
 * changed by events of the notifications hub, each of which merges one conversation and sorts the
 * list again. The unread counts derive from that list, so they need no upkeep. Separately, each
 * message event may become a notice on the bus, unless the message is the user's own or its
 * conversation is being watched. Requests to open a chat, from the bus or from a link, both end in
 * openChat().
 */
import { Injectable, inject } from '@angular/core';
import { from, map, type Observable, of } from 'rxjs';
import { unreadChats, unreadCompanySms } from '#shared/channels/missed-events';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { ofBusType } from '#shared/channels/of-bus-type';
import type { Conversation, Message, Sent } from '#shared/service-api/records';
import { scopes } from '#shared/service-api/scopes';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { PluginBus } from '../bus/plugin-bus';
import { publishCount } from '../bus/publish-count';
import { NotificationsHubApi } from '../notifications-hub/notifications-hub-api';
import { pluginPaths } from '../registry/paths';
import { CORE_API, injectConfiguration } from '../registry/plugin-context';
import { itemsOf, upsert } from '../service/lists';
import { LiveData } from '../service/live-data';
import { named, withSender } from '../service/names';
import { ServiceClient } from '../service/service-client';

/** @param known Stands in for what the conversation comes without. */
function complete(conversation: Sent<Conversation>, known?: Partial<Conversation>): Conversation {
  // The spread comes first so that the two completed fields win over what was sent. Using || lets
  // null fall back to the known value just as a missing field does.
  return {
    ...conversation,
    with: named(conversation.with || known?.with),
    lastMessage: conversation.lastMessage || known?.lastMessage,
  };
}

/**
 * Without a message the time is 0, which places the conversation after those with a message from
 * 1970 or later.
 */
const latestTime = ({ lastMessage }: Conversation) => (lastMessage ? Date.parse(lastMessage.sentAt) : 0);

/**
 * toSorted returns a new array and keeps the order of equal times, so conversations without
 * messages don't swap places.
 */
const latestFirst = (conversations: Conversation[]) => conversations.toSorted((a, b) => latestTime(b) - latestTime(a));

@Injectable({ providedIn: 'root' })
export class ChatApi {
  private readonly coreApi = inject(CORE_API);
  private readonly authentication = inject(AuthenticationPluginApi);
  private readonly bus = inject(PluginBus);
  private readonly hub = inject(NotificationsHubApi);
  private readonly service = inject(ServiceClient);
  private readonly linkPrefix = injectConfiguration('chat').core.protocol;

  /** The id of the conversation that the user is looking at. Its messages need no notice. */
  watchedConversation?: string;

  /**
   * Each change is a function from the old list to the new one, so it can look up what is already
   * known of the conversation at the moment it is applied.
   */
  readonly conversations = new LiveData<Conversation[]>({
    name: 'the conversations',
    empty: [],
    load: itemsOf(this.service.request('conversations'), complete),
    changes$: this.hub.getNotifier(['message', 'conversation-read']).notifications$.pipe(
      map((event) => (all) => {
        const known = all.find(({ id }) => id === event.conversation.id);
        // A message event brings its own last message, while a read event has to keep the known
        // one. Either is only a fallback: complete() prefers a last message that the conversation
        // itself carries.
        const lastMessage = event.type === 'message' ? event.message : known?.lastMessage;
        return latestFirst(upsert(complete(event.conversation, { ...known, lastMessage }), 'id')(all));
      }),
    ),
  });

  /**
   * Counts conversations, not messages: unread counts of 3, 0 and 1 make 2.
   */
  private readonly unread$ = this.conversations.value$.pipe(
    map((all) => all.filter(({ unreadCount }) => unreadCount > 0)),
  );

  readonly unreadCount$ = this.unread$.pipe(map(({ length }) => length));

  start(): void {
    this.authentication.registerT1Scopes([scopes.chat]);
    this.conversations.follow();
    // Each unread conversation falls into exactly one of the two counts, so they can be added up
    // without counting one twice.
    const countOf = (wanted: boolean) =>
      this.unread$.pipe(map((unread) => unread.filter(({ isCompanySms }) => isCompanySms === wanted).length));
    publishCount(this.bus, unreadChats, countOf(false));
    publishCount(this.bus, unreadCompanySms, countOf(true));
    this.hub
      .getNotifier(['message'])
      .notifications$.subscribe(({ message, conversation }) => this.announce(message, conversation));
    this.bus.notification$
      .pipe(ofBusType(NotificationConstants.openChat))
      .subscribe(({ payload }) => void this.openChat(payload?.conversationId));
    this.coreApi.protocolService.registerProtocols([
      { prefix: this.linkPrefix, handlePayload: (payload: string) => this.followLink(payload) },
    ]);
    this.coreApi.mainNavigationService.addDefaultTab(
      {
        iconSource: 'chat',
        tooltipTextLocalizationKey: 'PLUGINS.CHAT.TITLE',
        navigationRoute: pluginPaths.chat,
        badge$: this.unreadCount$.pipe(map((value) => ({ value }))),
      },
      10,
    );
  }

  openChat(conversationId?: string): Promise<boolean> {
    // Without an id the path has no second segment, and the chat opens with no conversation
    // selected.
    return this.coreApi.locationService.navigateToPluginUrl(
      pluginPaths.chat,
      ...(conversationId ? [conversationId] : []),
    );
  }

  /** "chat" and "chat/<conversation>"; the system may add a slash, the sender a query. */
  private followLink(payload: string): Observable<boolean> {
    // "chat/amara/?from=mail" yields "amara". An id can't begin with a dot or contain a slash, so
    // neither "chat/.." nor "chat/../settings" matches, and a link can't lead out of the chat.
    const link = /^chat(?:\/([\w@+-][\w@+.-]*))?\/?(?:[?#].*)?$/.exec(payload);
    // The router answers false for the place that is open already, which is no reason to go elsewhere.
    return link ? from(this.openChat(link[1])).pipe(map(() => true)) : of(false);
  }

  private announce(sent: Sent<Message>, conversation: Sent<Conversation>): void {
    // The event may leave the partner out; the list then supplies it. The partner is needed both
    // for the displayed name and to tell whose message it is.
    const partner = named(conversation.with || this.conversations.value.find(({ id }) => id === conversation.id)?.with);
    const message = withSender(sent, partner);
    // A conversation has one partner, so any other sender is the user, perhaps on another device.
    // A message without a sender has been given the partner by withSender() and is announced.
    const isOwn = message.from.id !== partner.id;
    if (isOwn || conversation.id === this.watchedConversation) return;
    this.bus.notify(NotificationConstants.chatMessage, {
      conversationId: conversation.id,
      messageId: message.id,
      displayName: message.from.displayName,
      text: message.text,
    });
  }
}
