/*
 * Draws the same header as the full frame, but with no banner and no connection state, next to a
 * placeholder column and a spinner. The column has seven shapes whose animations start half a
 * second apart, from 0 to 3 seconds; the last one is a circle.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { StrellSpinner } from '../../kit/spinner';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { FrameHeaderComponent } from './frame-header';

/** The frame's outline, while the plugins are not ready. */
@Component({
  selector: 'app-loading',
  imports: [FrameHeaderComponent, StrellSpinner],
  template: `
    <app-frame-header
      [headerClass]="configuration.protocolName"
      [headerLabel]="configuration.headerLabel"
      [showRightCornerLogo]="configuration.showAdditionalLogos"
    />
    <div class="column">
      @for (turn of [0, 1, 2, 3, 4, 5, 6]; track turn) {
        <span [class]="$last ? 'circle' : 'square'" [style.animation-delay.s]="turn / 2"></span>
      }
    </div>
    <main><strell-spinner [size]="40" /></main>
  `,
  styleUrls: ['./frame-layout.css', './loading.css'],
  host: { 'data-fits-window': '' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LoadingComponent {
  /**
   * Read during rendering, so the configuration has to be bootstrapped before this outline
   * appears.
   */
  protected readonly configuration = inject(ConfigurationGateway);
}
