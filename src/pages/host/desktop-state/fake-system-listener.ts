import { Injectable, inject } from '@angular/core';
import { LoggerService } from '#shared/logging/logger-service';
import { FakedSystemState, fakeableSessionStates } from './faked-system-state';

type FakingEvent = CustomEvent<{ timePassed?: unknown; stateToUse?: unknown } | null>;

/** The window events that fake the away time and the session state. Their senders rely on the spelling. */
@Injectable({ providedIn: 'root' })
export class FakeSystemListener {
  private readonly faked = inject(FakedSystemState);
  private readonly logger = inject(LoggerService);

  initialize(): void {
    window.addEventListener('system-supress:awaytime', (event) => this.fakeAwayTime(event as FakingEvent));
    window.addEventListener('system-restore:awaytime', () => {
      this.logger.info('restored system away timer');
      this.faked.awaySeconds = 0;
    });
    window.addEventListener('system-supress:sessionstate', (event) => this.fakeSessionState(event as FakingEvent));
    window.addEventListener('system-restore:sessionstate', () => {
      this.logger.info('system session state restored');
      this.faked.sessionState = undefined;
    });
  }

  private fakeAwayTime(event: FakingEvent): void {
    const { detail } = event;
    const timePassed = Number(detail?.timePassed);
    const timeToUse = Number.isFinite(timePassed) && timePassed > 0 ? timePassed : 0;
    this.logger.info('system away time supressed', event, { detail }, { timeToUse });
    this.logger.info(`faked system away timer to value ${timeToUse}`);
    this.faked.awaySeconds = timeToUse;
  }

  private fakeSessionState(event: FakingEvent): void {
    const wanted = event.detail?.stateToUse;
    if (!wanted) {
      this.logger.info('attempt to supress system session state with malformed event', event);
      return;
    }
    this.logger.info('system session state supressed', wanted);
    this.faked.sessionState = fakeableSessionStates.find((state) => state === wanted) ?? this.faked.sessionState;
  }
}
