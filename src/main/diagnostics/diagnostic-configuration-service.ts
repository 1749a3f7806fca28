import { clearDiagnosticHandlers, hostPageLeft, registerDiagnosticHandler } from '#shared/channels/names';
import type { DiagnosticHandler } from '#shared/channels/types';
import { channels } from '../messaging/channels';

/** Keeps the endpoints of the signed-in account that the diagnostic tool checks. */
export class DiagnosticConfigurationService {
  private readonly registeredDiagnosticHandlers = new Map<string, DiagnosticHandler>();

  /** In the order in which their names were first registered. */
  get diagnosticHandlers(): DiagnosticHandler[] {
    return [...this.registeredDiagnosticHandlers.values()];
  }

  initialize(): void {
    channels.on(registerDiagnosticHandler, (_event, handlers) => this.registerDiagnosticHandlers(handlers));
    channels.on(clearDiagnosticHandlers, () => this.clear());
    channels.event(hostPageLeft).subscribe(() => this.clear());
  }

  dispose(): void {
    channels.removeAll(registerDiagnosticHandler);
    channels.removeAll(clearDiagnosticHandlers);
  }

  registerDiagnosticHandlers(handlers: readonly DiagnosticHandler[]): void {
    for (const handler of handlers) this.registeredDiagnosticHandlers.set(handler.name, handler);
  }

  clear(): void {
    this.registeredDiagnosticHandlers.clear();
  }
}
