/*
 * Feeds the settings page with signals made from the settings and contacts streams, next to a few
 * values read once from the configuration. A voicemail change is merged into the present settings
 * and handed to `SettingsPluginApi`; no copy is kept here, so the page shows it when the stream
 * emits. Signing out goes through `LeaveQuestion` first, and `logout()` runs only on its consent.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { StrellAvatar } from '#pages/kit/avatar';
import { StrellIcon } from '#pages/kit/icon';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { ContactsApi } from '../contacts/contacts-api';
import { LeaveQuestion } from '../dialogs/leave-question';
import { injectConfiguration } from '../registry/plugin-context';
import { ClientFrames } from '../sdk-host/client-frames';
import { EmbeddedClient } from '../sdk-host/embedded-client';
import { LanguageSelect } from '../shared-components/language-select';
import { UpdateRow } from '../updates/update-row';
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
  private readonly leaveQuestion = inject(LeaveQuestion);

  protected readonly api = inject(SettingsPluginApi);
  /**
   * The stream has to emit as soon as it is subscribed to, or `toSignal` throws while the
   * component is built. In return the signal has no undefined state.
   */
  protected readonly settings = toSignal(this.api.applicationSettings$, { requireSync: true });
  protected readonly offered = injectConfiguration('settings').plugin.applicationSettingsVisibility;
  protected readonly connectionCheckUrl = injectConfiguration('settings').plugin.connectionCheckUrl;
  protected readonly areClientsServed = inject(ClientFrames).areServed;
  /**
   * Undefined until the first contact arrives.
   */
  protected readonly own = toSignal(inject(ContactsApi).currentContact$);

  protected changeVoicemails(change: Partial<ApplicationSettings['voicemails']>): void {
    // The other voicemail fields are passed along, since the change carries the group as a whole:
    // `{ a: 1, b: 2 }` with `{ b: 3 }` gives `{ a: 1, b: 3 }`.
    this.api.changeApplicationSettings({ voicemails: { ...this.settings().voicemails, ...change } });
  }

  protected async signOut(): Promise<void> {
    const inCall = { heading: 'PLUGINS.SETTINGS.SIGN_OUT_IN_CALL', confirm: 'PLUGINS.SETTINGS.SIGN_OUT' };
    if (await this.leaveQuestion.mayLeave(inCall)) this.authentication.logout();
  }
}
