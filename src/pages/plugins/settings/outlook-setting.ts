/*
 * Shows the switch for the link to Outlook, with a hint on how the link is doing. Nothing is shown
 * while the API has no state.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { OutlookApi } from '../outlook/outlook-api';
import { SettingSwitch } from './setting-switch';

@Component({
  selector: 'app-outlook-setting',
  imports: [SettingSwitch],
  template: `
    @if (outlook.state()) {
      <app-setting-switch
        aria-live="polite"
        textKey="PLUGINS.OUTLOOK.LINK"
        [hintKey]="'PLUGINS.OUTLOOK.' + status()"
        [checked]="isOn()"
        (switched)="outlook.switchLink($event)"
      />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OutlookSetting {
  protected readonly outlook = inject(OutlookApi);
  /**
   * What the user has just asked for goes before what is registered. `??` lets a wanted `false`
   * count, so the switch goes off at once.
   */
  protected readonly isOn = computed(() => this.outlook.wanted() ?? this.outlook.state()?.isRegistered ?? false);
  /**
   * The order decides: a wish to connect hides a broken link, and `OFF` hides both. The result is
   * the end of a translation key.
   */
  protected readonly status = computed(() => {
    if (!this.isOn()) return 'OFF';
    if (this.outlook.wanted()) return 'CONNECTING';
    if (this.outlook.isBroken()) return 'BROKEN';
    return this.outlook.state()?.isRunned ? 'CONNECTED' : 'DISCONNECTED';
  });
}
