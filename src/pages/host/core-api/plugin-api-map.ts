import { AuthenticationPluginApi } from '../../plugins/authentication/authentication-plugin-api';
import { PluginBus } from '../../plugins/bus/plugin-bus';
import { CallHistoryApi } from '../../plugins/call-history/call-history-api';
import { ChatApi } from '../../plugins/chat/chat-api';
import { ContactCenterApi } from '../../plugins/contact-center/contact-center-api';
import { ContactsApi } from '../../plugins/contacts/contacts-api';
import { ContactsV2Api } from '../../plugins/contacts/contacts-v2-api';
import { ArchivingApi, CallCenterApi, FilesApi } from '../../plugins/empty-plugins';
import { MeetingApi } from '../../plugins/meetings/meeting-api';
import { NotificationsHubApi } from '../../plugins/notifications-hub/notifications-hub-api';
import { OutlookApi } from '../../plugins/outlook/outlook-api';
import type { PluginApis } from '../../plugins/registry/plugin-registry-module';
import { SettingsPluginApi } from '../../plugins/settings/settings-plugin-api';
import { SharedComponentsApi } from '../../plugins/shared-components/shared-components-api';
import { TranscriptsApi } from '../../plugins/transcripts/transcripts-api';
import { VoicePluginApi } from '../../plugins/voice/voice-plugin-api';
import { VoicemailsPluginApi } from '../../plugins/voicemails/voicemails-plugin-api';
import { XmppConnectionApi } from '../../plugins/xmpp-connection/xmpp-connection-api';
import { CoreApi } from './core-api';

/** The registry makes one instance of each class. */
export const PluginApiMap = {
  authenticationApi: AuthenticationPluginApi,
  archivingApi: ArchivingApi,
  plenovaApi: MeetingApi,
  callCenterApi: CallCenterApi,
  chatApi: ChatApi,
  contactCenterApi: ContactCenterApi,
  contactsApi: ContactsApi,
  contactsV2Api: ContactsV2Api,
  coreApi: CoreApi,
  filesApi: FilesApi,
  notificationsApi: PluginBus,
  notificationsHubApi: NotificationsHubApi,
  callHistoryApi: CallHistoryApi,
  outlookApi: OutlookApi,
  settingsApi: SettingsPluginApi,
  sharedComponentsApi: SharedComponentsApi,
  transcriptsApi: TranscriptsApi,
  voiceApi: VoicePluginApi,
  voicemailsApi: VoicemailsPluginApi,
  xmppConnectionApi: XmppConnectionApi,
};

export type ApiMap = PluginApis<typeof PluginApiMap>;
