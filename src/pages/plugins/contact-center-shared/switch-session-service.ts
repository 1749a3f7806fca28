import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

export interface SessionInfo {
  /** The bearer credential of all three services. */
  sessionId: string;
  dashboardConfigUrl: string;
  monitoringApiUrl: string;
  monitoringHubUrl: string;
  agentTimeZone: string;
  companyTimeZone: string;
}

/** The agent's session, as far as the supervisor modules need it. */
@Injectable({ providedIn: 'root' })
export class SwitchSessionService {
  private readonly sessionInfo = new BehaviorSubject<SessionInfo | undefined>(undefined);

  /** Undefined while there is no session. */
  readonly sessionInfo$ = this.sessionInfo.asObservable();

  publish(info: SessionInfo | undefined): void {
    this.sessionInfo.next(info);
  }
}
