import { ChangeDetectionStrategy, Component } from '@angular/core';
import { StrellIcon } from '#pages/kit/icon';

/** Speech bubbles in the shape of the brand's mark. */
@Component({
  selector: 'app-sign-in-artwork',
  imports: [StrellIcon],
  template: `
    <div class="bubble chat"><i></i><i></i><i></i></div>
    <div class="bubble phone"><strell-icon name="phone" [size]="52" /></div>
    <div class="bubble contacts"><strell-icon name="contacts" [size]="40" /></div>
    <div class="bubble voicemail"><strell-icon name="voicemail" [size]="32" /></div>
  `,
  styleUrl: './sign-in-artwork.css',
  host: { 'aria-hidden': 'true' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SignInArtwork {}
