/*
 * Lays out a routed screen and the side panel, whose content and open state come from the panel's
 * service. The width is kept here, in pixels, and changes only through `widen`, to which `drag`
 * passes the pointer's movement.
 */
import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { RouterOutlet } from '@angular/router';
import { TranslocoPipe } from '@jsverse/transloco';
import { StrellIcon } from '#pages/kit/icon';
import { RESIZABLE_CONTAINER_CLASS, SidePanelService } from './side-panel-service';

/** A routed screen with the side panel at its end. A closed panel keeps its content. */
@Component({
  selector: 'cca-side-panel-layout',
  imports: [NgComponentOutlet, RouterOutlet, StrellIcon, TranslocoPipe],
  templateUrl: './side-panel-layout.html',
  styleUrl: './side-panel-layout.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SidePanelLayoutComponent {
  protected readonly sidePanel = inject(SidePanelService);
  protected readonly content = toSignal(this.sidePanel.content$);
  /**
   * Needs a state upon subscription, or creation fails; the service's sources all have a first
   * value.
   */
  protected readonly state = toSignal(this.sidePanel.state$, { requireSync: true });
  protected readonly containerClass = RESIZABLE_CONTAINER_CLASS;
  protected readonly limits = { min: 260, max: 520 };
  protected readonly width = signal(300);

  protected widen(pixels: number): void {
    // Keeps the width within the limits: 300 plus 300 gives 520, not 600.
    this.width.update((width) => Math.min(Math.max(width + pixels, this.limits.min), this.limits.max));
  }

  protected drag(event: PointerEvent, grip: HTMLElement): void {
    // Without the capture the pointer is merely passing over. The distance is taken from the
    // grip's middle, and leftwards widens: on a grip 8 wide, an offset of -6 gives 6 + 4 = 10
    // pixels more.
    if (grip.hasPointerCapture(event.pointerId)) this.widen(Math.round(-event.offsetX + grip.offsetWidth / 2));
  }
}
