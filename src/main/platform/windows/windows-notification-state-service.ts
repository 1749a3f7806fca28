/*
 * Asks the shell at each call whether do-not-disturb is on, and keeps no state. If that call
 * throws, the error goes to the debug log and the answer is false.
 */
import type { Logger } from '#shared/logging/prefixed-logger';
import { desktop } from '#shell';
import type { NotificationStateService } from '../../desktop-state/desktop-state-service';

export class WindowsNotificationStateService implements NotificationStateService {
  constructor(private readonly logger: Logger) {}

  async getDoNotDisturb(): Promise<boolean> {
    try {
      return desktop.doNotDisturb();
    } catch (error) {
      this.logger.debug('[WindowsNotificationStateService]: Failed to get DnD mode', { error });
      return false;
    }
  }
}
