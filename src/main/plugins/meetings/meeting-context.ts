/*
 * Bundles the start parameters with the three objects that the plugin builds once, so that its
 * services see the same open meetings and the same host queue.
 */
import type { PluginInitializationParameters } from '../plugin-parameters';
import type { MeetingConfigurationService } from './meeting-configuration-service';
import type { MeetingNotificationService } from './meeting-notification-service';
import type { MeetingWindowStateService } from './meeting-window-state-service';

/** What the plugin's services share. */
export interface MeetingContext extends PluginInitializationParameters {
  configuration: MeetingConfigurationService;
  meetings: MeetingWindowStateService;
  hostQueue: MeetingNotificationService;
}
