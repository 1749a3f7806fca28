/*
 * Turns the chat messages and e-mails of the agent application into notices on the plugin bus. Its
 * only state is the set of chat ids announced so far, which tells a new chat from a further
 * message in one.
 */
import { inject } from '@angular/core';
import type { KessaInteropService } from '#agent';
import { appResetNotifications } from '#shared/channels/missed-events';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { PluginBus } from '../bus/plugin-bus';

/** The members of the interop object that become cards in the popup. */
export function injectInteractionNotices() {
  const bus = inject(PluginBus);
  const { ccaIncomingChat, ccaIncomingChatMessage, ccaIncomingEmail } = NotificationConstants;
  const announcedChats = new Set<string>();

  return {
    addNewMessageToChat({ chatId: id, displayName = '', queue = '', text = '' }) {
      // The lookup must come before the add: the first message with an id goes out as
      // ccaIncomingChat, the second as ccaIncomingChatMessage.
      const type = announcedChats.has(id) ? ccaIncomingChatMessage : ccaIncomingChat;
      announcedChats.add(id);
      bus.notify(type, { id, displayName, phoneNumber: '', queue, text });
    },

    showEmailNotification({ emailId: id, emailAddress = '', queueName: queue = '', subject: text = '' }) {
      // "Name <address>", or the address alone.
      const displayName = emailAddress.replace(/ <[^<>]*>(?=;|$)/g, '');
      bus.notify(ccaIncomingEmail, { id, displayName, phoneNumber: '', queue, text });
    },

    tidyUp: () => bus.notify(appResetNotifications),
  } satisfies Partial<KessaInteropService>;
}
