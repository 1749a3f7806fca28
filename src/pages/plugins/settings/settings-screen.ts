import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { StrellAvatar } from '#pages/kit/avatar';
import { StrellIcon } from '#pages/kit/icon';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { ContactCenterApi } from '../contact-center/contact-center-api';
import { ContactsApi } from '../contacts/contacts-api';
import { DialogService } from '../dialogs/dialog-service';
import { injectConfiguration } from '../registry/plugin-context';
import { ClientFrames } from '../sdk-host/client-frames';
import { EmbeddedClient } from '../sdk-host/embedded-client';
import { LanguageSelect } from '../shared-components/language-select';
import { UpdateRow } from '../updates/update-row';
import { VoicePluginApi } from '../voice/voice-plugin-api';
import type { ApplicationSettings } from './application-settings';
import { OutlookSetting } from './outlook-setting';
import { SettingSwitch } from './setting-switch';
import { SettingsPluginApi } from './settings-plugin-api';
import { SupportActions } from './support-actions';

@Component({
  selector: 'app-settings-screen',
  imports: [
    EmbeddedClient,
    LanguageSelect,
    OutlookSetting,
    UpdateRow,
    SettingSwitch,
    StrellAvatar,
    StrellIcon,
    SupportActions,
    TranslocoPipe,
  ],
  templateUrl: './settings-screen.html',
  styleUrls: ['../screens/screen.css', './settings-screen.css'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SettingsScreen {
  private readonly authentication = inject(AuthenticationPluginApi);
  private readonly voice = inject(VoicePluginApi);
  private readonly contactCenter = inject(ContactCenterApi);
  private readonly dialogs = inject(DialogService);

  protected readonly api = inject(SettingsPluginApi);
  protected readonly settings = toSignal(this.api.applicationSettings$, { requireSync: true });
  protected readonly offered = injectConfiguration('settings').plugin.applicationSettingsVisibility;
  protected readonly connectionCheckUrl = injectConfiguration('settings').plugin.connectionCheckUrl;
  protected readonly areClientsServed = inject(ClientFrames).areServed;
  protected readonly own = toSignal(inject(ContactsApi).currentContact$);

  protected changeVoicemails(change: Partial<ApplicationSettings['voicemails']>): void {
    this.api.changeApplicationSettings({ voicemails: { ...this.settings().voicemails, ...change } });
  }

  protected async signOut(): Promise<void> {
    const question = {
      heading: 'PLUGINS.SETTINGS.SIGN_OUT_IN_CALL',
      text: 'PLUGINS.SETTINGS.SIGN_OUT_IN_CALL_HINT',
      confirm: 'PLUGINS.SETTINGS.SIGN_OUT',
    };
    const isInCall = this.voice.calls.value.some(({ state }) => state === 'active');
    const mayLeave = (!isInCall || (await this.dialogs.confirm(question))) && (await this.contactCenter.mayLeave());
    if (mayLeave) this.authentication.logout();
  }
}
