/*
 * Hooks the plugins' services into the start of the application. Angular creates a module, and so
 * runs its constructor, when it sets up the injector that imports it, which is before the
 * application's initializers run. The constructors therefore don't use the services themselves but
 * hand over their classes to be started later. A module that nobody imports starts nothing.
 */
import { NgModule } from '@angular/core';
import { CallHistoryApi } from './call-history/call-history-api';
import { ChatApi } from './chat/chat-api';
import { ContactCenterApi } from './contact-center/contact-center-api';
import { ContactsApi } from './contacts/contacts-api';
import { LeaveQuestion } from './dialogs/leave-question';
import { MeetingApi } from './meetings/meeting-api';
import { OutlookApi } from './outlook/outlook-api';
import { PortalApi } from './portal/portal-api';
import { startAfterInitializers } from './registry/start-after-initializers';
import { SettingsPluginApi } from './settings/settings-plugin-api';
import { TranscriptsApi } from './transcripts/transcripts-api';
import { UpdatesApi } from './updates/updates-api';
import { VoicePluginApi } from './voice/voice-plugin-api';
import { VoicemailsPluginApi } from './voicemails/voicemails-plugin-api';
import { XmppConnectionApi } from './xmpp-connection/xmpp-connection-api';

// The provider modules of the plugins that have work to start. The host imports them in its start order.

@NgModule()
export class CallHistoryServicesModule {
  /**
   * The constructor is an injection context, so what it calls may use `inject`. The other modules
   * follow the same pattern.
   */
  constructor() {
    startAfterInitializers(CallHistoryApi);
  }
}

@NgModule()
export class XmppConnectionServicesModule {
  constructor() {
    startAfterInitializers(XmppConnectionApi);
  }
}

@NgModule()
export class ContactsServicesModule {
  constructor() {
    startAfterInitializers(ContactsApi);
  }
}

@NgModule()
export class ContactCenterServicesModule {
  constructor() {
    startAfterInitializers(ContactCenterApi);
  }
}

@NgModule()
export class ChatServicesModule {
  constructor() {
    startAfterInitializers(ChatApi);
  }
}

@NgModule()
export class MeetingServicesModule {
  constructor() {
    startAfterInitializers(MeetingApi);
  }
}

@NgModule()
export class TranscriptsServicesModule {
  constructor() {
    startAfterInitializers(TranscriptsApi);
  }
}

@NgModule()
export class SettingsServicesModule {
  constructor() {
    // One module may hand over several classes. The settings go before the updates here, and
    // importing this module brings both.
    startAfterInitializers(SettingsPluginApi);
    startAfterInitializers(UpdatesApi);
  }
}

@NgModule()
export class OutlookServicesModule {
  constructor() {
    startAfterInitializers(OutlookApi);
  }
}

@NgModule()
export class VoiceServicesModule {
  constructor() {
    // The question asked on leaving has no module of its own here, so it is started along with the
    // voice plugin and is missing without this module.
    startAfterInitializers(VoicePluginApi);
    startAfterInitializers(LeaveQuestion);
  }
}

@NgModule()
export class VoicemailsServicesModule {
  constructor() {
    startAfterInitializers(VoicemailsPluginApi);
  }
}

@NgModule()
export class PortalServicesModule {
  constructor() {
    startAfterInitializers(PortalApi);
  }
}
