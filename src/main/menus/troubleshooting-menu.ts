import { type MenuItem, windows } from '#shell';
import { openToolWindow } from '../diagnostics/tool-window';
import { translationService } from '../translation/translation-service';
import type { AppWindow, AppWindowFactory } from '../window/app-window';

export function getTroubleshootingMenuTemplate(mainWindow: AppWindow, windowFactory: AppWindowFactory): MenuItem[] {
  let internalsWindow: AppWindow | undefined;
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
        if (!internalsWindow || internalsWindow.isDestroyed) {
          internalsWindow = openToolWindow(windowFactory, 'chrome://webrtc-internals');
        }
        internalsWindow.showAndFocus();
      },
    },
  ];
}
