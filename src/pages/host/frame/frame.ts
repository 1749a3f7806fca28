/*
 * Lays out header, banner, agent bars, calls panel, navigation and the main area for a signed-in
 * user. One connection state feeds two places: a lost XMPP connection greys the logo, while the
 * banner also reacts to a missing network.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { AgentBarsSlot } from '../../plugins/contact-center/agent-bars-slot';
import { CallsPanel } from '../../plugins/voice/calls-panel';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { NavigationColumnComponent } from '../navigation-tabs/navigation-column';
import { FrameWrapperComponent } from '../toasts/frame-wrapper';
import { injectConnectionState } from './connection-state';
import { FrameBannerComponent } from './frame-banner';
import { FrameHeaderComponent } from './frame-header';

/** What a signed-in user sees around the plugins' pages. */
@Component({
  selector: 'app-frame',
  imports: [
    AgentBarsSlot,
    CallsPanel,
    FrameBannerComponent,
    FrameHeaderComponent,
    FrameWrapperComponent,
    NavigationColumnComponent,
  ],
  template: `
    <app-frame-header
      [headerClass]="configuration.protocolName"
      [headerLabel]="configuration.headerLabel"
      [showRightCornerLogo]="configuration.showAdditionalLogos"
      [logoModification]="connection.isXmppDisconnected() ? 'm-gray' : ''"
    >
      <app-frame-banner [isOffline]="connection.isOffline()" />
    </app-frame-header>
    <app-agent-bars-slot />
    <app-calls-panel />
    <app-navigation-column class="column" />
    <main><app-frame-wrapper /></main>
  `,
  styleUrl: './frame-layout.css',
  host: { 'data-fits-window': '' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FrameComponent {
  /**
   * Its getters throw until the gateway is bootstrapped, so this component must not be rendered
   * earlier.
   */
  protected readonly configuration = inject(ConfigurationGateway);
  /**
   * Calls `inject` inside, which works here because a field initializer runs in the injection
   * context. Its subscriptions end with this component.
   */
  protected readonly connection = injectConnectionState();
}
