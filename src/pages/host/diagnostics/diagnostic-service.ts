/*
 * Passes lists of handlers to the main process over the bridge and withdraws them whenever the
 * core gateway reports that nobody is authenticated. Nothing is kept here, so the lists live on
 * the other side.
 */
import { Injectable, inject } from '@angular/core';
import { clearDiagnosticHandlers, registerDiagnosticHandler } from '#shared/channels/names';
import type { DiagnosticHandler } from '#shared/channels/types';
import { BridgeChannelAdapter } from '../../common/bridge/bridge-channel-adapter';
import { CoreGateway } from '../gateways/core-gateway';

/** Tells the main process which of the account's endpoints the diagnostic tool should check. */
@Injectable({ providedIn: 'root' })
export class DiagnosticService {
  private readonly core = inject(CoreGateway);
  private readonly bridge = inject(BridgeChannelAdapter);

  initialize(): void {
    // Until `initialize` has run, losing the authentication withdraws nothing. The subscription is
    // never ended here.
    this.core.notAuthenticated$.subscribe(() => this.clearDiagnosticHandlers());
  }

  registerDiagnosticHandlers(handlers: DiagnosticHandler[]): void {
    this.bridge.send(registerDiagnosticHandler, handlers);
  }

  clearDiagnosticHandlers(): void {
    this.bridge.send(clearDiagnosticHandlers);
  }
}
