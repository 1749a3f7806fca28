/*
 * Lists the channels and bus message types on which the login and popup windows may send, built
 * from the shared channel names. The window management list also serves the command handler, which
 * removes its listeners by it.
 */
import {
  NotificationWindowMessageTypes,
  notificationWindowEvent,
  PreloadQueries,
  WindowCommands,
  WindowQueries,
} from '#shared/channels/names';
import { NotificationConstants, windowOpeningNotifications } from '#shared/channels/notification-constants';
import type { SenderRights } from '../messaging/sender-rights';

// What stands behind the members of a bridge object, for the rights of the windows that have them.
export const windowManagementChannels = [...Object.values(WindowCommands), ...Object.values(WindowQueries)];
export const processIdsChannels = [
  PreloadQueries.MainProcessId,
  PreloadQueries.CurrentProcessId,
  PreloadQueries.AllProcessIds,
];

/**
 * Takes in the whole window management list, so a command or query added to the shared names opens
 * to the login window as well.
 */
export const loginRights: SenderRights = { channels: [...windowManagementChannels, PreloadQueries.WindowIdByTitle] };

export const popupRights: SenderRights = {
  channels: [...processIdsChannels, NotificationConstants.loggerSendMessage, notificationWindowEvent],
  busTypes: [
    NotificationWindowMessageTypes.Initialized,
    NotificationWindowMessageTypes.WindowStateUpdate,
    NotificationWindowMessageTypes.LogInfo,
    ...windowOpeningNotifications,
    NotificationConstants.answerCall,
    NotificationConstants.declineCall,
  ],
};
