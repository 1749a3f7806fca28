/*
 * Ties one module-wide service to the plugin's life cycle; `dispose` before `initialize` finds no
 * service and does nothing.
 */
import type { MainProcessPlugin } from '../plugin-parameters';
import { TranscriptsDesktopMainService } from './transcripts-desktop-main-service';

let service: TranscriptsDesktopMainService | undefined;

export const transcriptsPlugin: MainProcessPlugin = {
  initialize(parameters) {
    service = new TranscriptsDesktopMainService(parameters);
    service.initialize();
  },
  dispose: () => service?.dispose(),
};
