import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import type { Subscription } from 'rxjs';
import { StrellAvatar } from '#pages/kit/avatar';
import { StrellIcon } from '#pages/kit/icon';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { ContactsApi } from '../contacts/contacts-api';
import { DialogService } from '../dialogs/dialog-service';
import { CORE_API, injectConfiguration } from '../registry/plugin-context';
import { FailureReporter } from '../service/failure-reporter';
import { VoicePluginApi } from '../voice/voice-plugin-api';
import type { ApplicationSettings } from './application-settings';
import { SettingSwitch } from './setting-switch';
import { SettingsPluginApi } from './settings-plugin-api';

/** In that language, so that it can be found from any other. */
function languageName(tag: string): string {
  try {
    const name = new Intl.DisplayNames(tag, { type: 'language', languageDisplay: 'standard' }).of(tag) ?? tag;
    return name.replace(/^./, (first) => first.toLocaleUpperCase(tag));
  } catch {
    return tag;
  }
}

@Component({
  selector: 'app-settings-screen',
  imports: [SettingSwitch, StrellAvatar, StrellIcon, TranslocoPipe],
  templateUrl: './settings-screen.html',
  styleUrls: ['../screens/screen.css', './settings-screen.css'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SettingsScreen {
  private readonly authentication = inject(AuthenticationPluginApi);
  private readonly languageService = inject(CORE_API).languageService;
  private readonly voice = inject(VoicePluginApi);
  private readonly dialogs = inject(DialogService);

  protected readonly api = inject(SettingsPluginApi);
  protected readonly settings = toSignal(this.api.applicationSettings$, { requireSync: true });
  protected readonly offered = injectConfiguration('settings').plugin.applicationSettingsVisibility;
  protected readonly own = toSignal(inject(ContactsApi).currentContact$);
  protected readonly language = toSignal(this.languageService.language$);
  protected readonly languages = this.languageService
    .getAvailableLanguages()
    .map((tag) => ({ tag, name: languageName(tag) }));

  private readonly failures = inject(FailureReporter);
  private languageChange?: Subscription;

  /** Outlives the screen; only a later choice abandons it. */
  protected chooseLanguage(list: HTMLSelectElement): void {
    this.languageChange?.unsubscribe();
    this.languageChange = this.languageService.setLanguage(list.value).subscribe({
      error: (error) => {
        list.value = this.languageService.getCurrentLanguage();
        this.failures.report('PLUGINS.SETTINGS.LANGUAGE_FAILED', error);
      },
    });
  }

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
    if (!isInCall || (await this.dialogs.confirm(question))) this.authentication.logout();
  }
}
