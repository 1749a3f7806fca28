import { take } from 'rxjs';
import { type MenuItem, windows } from '#shell';
import { translationService } from '../translation/translation-service';
import type { AppWindow, AppWindowFactory } from '../window/app-window';
import { AppWindowLabels } from '../window/window-parameters';

export function getTroubleshootingMenuTemplate(mainWindow: AppWindow, windowFactory: AppWindowFactory): MenuItem[] {
  let diagnosticWindow: AppWindow | undefined;
  return [
    {
      label: translationService.translate('OPEN_DEVELOPER_TOOLS'),
      accelerator: 'CmdOrCtrl+Shift+Alt+D',
      action() {
        const focused = windows.focused();
        if (focused) focused.page.openTools();
        else mainWindow.openDevTools();
      },
    },
    {
      label: translationService.translate('OPEN_WEBRTC_DIAGNOSTIC'),
      accelerator: 'CmdOrCtrl+Shift+Alt+Y',
      action() {
        if (!diagnosticWindow || diagnosticWindow.isDestroyed) diagnosticWindow = openWebRtcInternals(windowFactory);
        diagnosticWindow.showAndFocus();
      },
    },
  ];
}

function openWebRtcInternals(windowFactory: AppWindowFactory): AppWindow {
  const window = windowFactory({
    width: 800,
    height: 600,
    show: false,
    label: AppWindowLabels.Devtools,
    webRtcRedirectionEnvironments: [],
  });
  // The window logs a failed load itself, and shows the browser's account of it.
  window.open('chrome://webrtc-internals').catch(() => {});
  window.close$.pipe(take(1)).subscribe(() => window.dispose());
  return window;
}
