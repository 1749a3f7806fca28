/*
 * Draws the header from its inputs and the current co-branding; all inputs are optional, so the
 * loading outline and the full frame can share it.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { StrellLogo } from '../../kit/logo';
import { CoBrandingService } from '../co-branding/co-branding-service';

@Component({
  selector: 'app-frame-header',
  imports: [NgTemplateOutlet, StrellLogo, TranslocoPipe],
  templateUrl: './frame-header.html',
  styleUrl: './frame-header.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FrameHeaderComponent {
  readonly headerClass = input('');
  readonly headerLabel = input<string>();
  readonly showRightCornerLogo = input(false);
  readonly logoModification = input('');

  /**
   * `requireSync` makes creation throw unless the stream emits at once on subscription; in return
   * the template never meets an undefined value.
   */
  protected readonly coBranding = toSignal(inject(CoBrandingService).coBrandingInfo$, { requireSync: true });
}
