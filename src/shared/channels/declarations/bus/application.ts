import { NotificationConstants } from '../../notification-constants';
import { nothing } from '../kinds';

export const applicationPayloads = {
  [NotificationConstants.appBeforeQuit]: nothing,
  [NotificationConstants.ipcInitialized]: nothing,
  [NotificationConstants.restartWithDiagnostics]: nothing,
  [NotificationConstants.loggerRotated]: nothing,
};
