import { NotificationConstants } from '../../notification-constants';
import { nothing, typed } from '../kinds';

export const applicationPayloads = {
  [NotificationConstants.appBeforeQuit]: nothing,
  [NotificationConstants.appQuitNotice]: nothing,
  /** True while the host has something to end at a service before the application ends; false once it has. */
  [NotificationConstants.appQuitNoticeWanted]: typed<boolean>(),
  /** True while the user is in a call. */
  [NotificationConstants.appQuitQuestionWanted]: typed<boolean>(),
  /** May the application end, as the user asks? */
  [NotificationConstants.appQuitQuestion]: nothing,
  /** False while the host asks the user; true once nothing is in the way. */
  [NotificationConstants.appQuitAnswer]: typed<boolean>(),
  [NotificationConstants.ipcInitialized]: nothing,
  [NotificationConstants.restartWithDiagnostics]: nothing,
  [NotificationConstants.loggerRotated]: nothing,

  /** Its functions stay in the host page. */
  toast: typed<{ id: string; content: string } & Record<string, unknown>>(),
};
