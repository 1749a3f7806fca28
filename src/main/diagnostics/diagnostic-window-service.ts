import type { DiagnosticStartupOptions } from '#shared/support/diagnostic-options';
import type { MenuItem } from '#shell';
import type { ConfigurationService } from '../deployment/configuration-service';
import type { AppWindow, AppWindowFactory } from '../window/app-window';
import { getPageUrl } from '../window/url-helper';
import type { DiagnosticConfigurationService } from './diagnostic-configuration-service';
import { getDiagnosticHosts } from './diagnostic-hosts';
import { openToolWindow } from './tool-window';

interface Context {
  windowFactory: AppWindowFactory;
  diagnosticConfigurationService: DiagnosticConfigurationService;
  configurationService: ConfigurationService;
}

/** Owns the one window of the diagnostic tool, and the menu item that opens it. */
export class DiagnosticWindowService {
  private diagnosticWindow?: AppWindow;

  constructor(private readonly context: Context) {}

  getDiagnosticMenuItem(): MenuItem {
    return {
      label: 'Open diagnostic tool',
      accelerator: 'CmdOrCtrl+Shift+Alt+B',
      action: () => this.openDiagnosticWindow(),
    };
  }

  openDiagnosticWindow(): void {
    if (!this.diagnosticWindow || this.diagnosticWindow.isDestroyed) {
      this.diagnosticWindow = openToolWindow(this.context.windowFactory, this.getDiagnosticStartupUrl());
      this.diagnosticWindow.preventInWindowRedirects();
    }
    this.diagnosticWindow.showAndFocus();
  }

  dispose(): void {
    this.diagnosticWindow?.dispose();
  }

  private getDiagnosticStartupUrl(): string {
    const options: DiagnosticStartupOptions = {
      registeredHandlers: this.context.diagnosticConfigurationService.diagnosticHandlers,
      hosts: getDiagnosticHosts(this.context.configurationService),
    };
    return `${getPageUrl('diagnostic/index')}#${encodeURIComponent(JSON.stringify(options))}`;
  }
}
