/*
 * Supplies the banner's template with the offline input, the silent-mode state and the key of the
 * user's status text. Turning silent mode off is a round trip: `turnOff` marks the request as
 * pending, and the next value of the contacts stream ends that.
 */
import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { map, tap } from 'rxjs';
import { StrellIcon } from '../../kit/icon';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { ContactsGateway } from '../gateways/contacts-gateway';
import { BannerText } from './banner-text';

/** Tells why nothing reaches the user: the connection is down, or else their own status silences it. */
@Component({
  selector: 'app-frame-banner',
  imports: [BannerText, StrellIcon, TranslocoPipe],
  templateUrl: './frame-banner.html',
  styleUrl: './frame-banner.css',
  host: { role: 'status' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FrameBannerComponent {
  readonly isOffline = input.required<boolean>();

  private readonly contacts = inject(ContactsGateway);

  protected readonly informationUrl = inject(ConfigurationGateway).persistentStatusInformationUrl;
  protected readonly isTurningOff = signal(false);
  /**
   * Any emission counts as the answer, even a repeated `true`, so the button works again when
   * silent mode stayed on. Undefined until the first value.
   */
  protected readonly isSilent = toSignal(
    this.contacts.isSilentModeEnabled$.pipe(tap(() => this.isTurningOff.set(false))),
  );
  protected readonly statusKey = toSignal(
    this.contacts.currentContact$.pipe(map(({ presence }) => presence.statusTranslationKey)),
  );

  protected turnOff(): void {
    // Further clicks are ignored while a request is pending.
    if (this.isTurningOff()) return;
    this.isTurningOff.set(true);
    this.contacts.disableSilentMode();
  }
}
