import { NotificationConstants } from '../../notification-constants';
import { nothing, typed } from '../kinds';

export const applicationPayloads = {
  [NotificationConstants.appBeforeQuit]: nothing,
  [NotificationConstants.ipcInitialized]: nothing,
  [NotificationConstants.restartWithDiagnostics]: nothing,
  [NotificationConstants.loggerRotated]: nothing,

  /** Its functions stay in the host page. */
  toast: typed<{ id: string; content: string } & Record<string, unknown>>(),
};
