/*
 * Answers how idle the desktop is and announces screen locks. Lock and unlock events set one
 * shared flag; it feeds locked$ and takes precedence over the system's own idle state when a
 * question comes.
 */
import { BehaviorSubject, distinctUntilChanged, filter, map, type Observable, Subscription } from 'rxjs';
import { DesktopStateQueries } from '#shared/channels/names';
import type { DesktopState } from '#shared/channels/types';
import { createPrefixedLogger } from '#shared/logging/prefixed-logger';
import { desktop } from '#shell';
import { logger } from '../logging/logger';
import { channels } from '../messaging/channels';
import { listenEvent } from '../subscriptions/shell-events';

export class PowerMonitorService {
  private readonly logger = createPrefixedLogger('[PowerMonitorService]', logger);
  /**
   * Must stay above locked$, whose initializer reads it.
   */
  private readonly isLocked = new BehaviorSubject(false);
  private readonly subscriptions = new Subscription();
  /**
   * Kept only to log changes, as the host window polls. Undefined at first, so the first answer is
   * logged.
   */
  private lastAnswer?: DesktopState;

  /** Each time the screen locks, and at once if it is locked. */
  readonly locked$: Observable<void> = this.isLocked.pipe(
    distinctUntilChanged(),
    filter(Boolean),
    map(() => undefined),
  );

  initialize(): void {
    channels.handle(DesktopStateQueries.IdleState, async (_event, thresholdSeconds) => {
      const desktopState = await this.getCurrentDesktopState(thresholdSeconds);
      if (desktopState !== this.lastAnswer) this.logger.debug('Handled desktop state', { desktopState });
      this.lastAnswer = desktopState;
      return desktopState;
    });
    this.subscriptions.add(listenEvent(desktop, 'lock-screen', () => this.isLocked.next(true)));
    this.subscriptions.add(listenEvent(desktop, 'unlock-screen', () => this.isLocked.next(false)));
  }

  /** The query stays, and answers "unknown": the host window polls until it closes. */
  dispose(): void {
    // Also marks the service as disposed: getCurrentDesktopState reads the closed flag.
    this.subscriptions.unsubscribe();
    this.isLocked.complete();
  }

  private async getCurrentDesktopState(thresholdSeconds: number): Promise<DesktopState> {
    // Comes before the lock, because the flag keeps its last value after completion and would go
    // on answering "locked".
    if (this.subscriptions.closed) return 'unknown';
    if (this.isLocked.value) return 'locked';
    // A failed question becomes "unknown", so the host window's poll isn't rejected.
    return desktop.idleState(thresholdSeconds).catch(() => 'unknown');
  }
}

export const powerMonitorService = new PowerMonitorService();
