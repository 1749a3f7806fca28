import type { Logger } from '#shared/logging/prefixed-logger';
import { desktop } from '#shell';

/** The system's do-not-disturb. The shell knows where each system keeps it. */
export class SystemNotificationStateService {
  constructor(
    private readonly logPrefix: string,
    private readonly logger: Logger,
  ) {}

  async getDoNotDisturb(): Promise<boolean> {
    try {
      return desktop.doNotDisturb();
    } catch (error) {
      this.logger.debug(`${this.logPrefix}: Failed to get DnD mode`, { error });
      return false;
    }
  }
}
