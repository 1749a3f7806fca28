import { combineLatest, type Observable, ReplaySubject, Subscription } from 'rxjs';
import type { OfficeCommand, OfficeIntegrationServiceState } from '#shared/channels/office-integration';
import { createPrefixedLogger, type Logger } from '#shared/logging/prefixed-logger';
import type { OfficeIntegrationRegistrationService } from './office-integration-registration-service';
import type { OfficeIntegrationRunnerService } from './office-integration-runner-service';
import type { OutlookCommunicationService } from './outlook-communication-service';

/** The link to Outlook as the host window sees it. */
export class OfficeIntegrationService {
  private readonly logger: Logger;
  private readonly state = new ReplaySubject<OfficeIntegrationServiceState>(1);
  private subscription = Subscription.EMPTY;

  readonly state$ = this.state.asObservable();
  readonly isIntegrationEnabled$: Observable<boolean>;
  readonly command$: Observable<OfficeCommand>;

  constructor(
    private readonly registration: OfficeIntegrationRegistrationService,
    private readonly runner: OfficeIntegrationRunnerService,
    private readonly communication: OutlookCommunicationService,
    logger: Logger,
  ) {
    this.logger = createPrefixedLogger('[Office Integration]', logger);
    this.isIntegrationEnabled$ = registration.isIntegrationEnabled$;
    this.command$ = communication.command$;
  }

  initialize(): void {
    const state$ = combineLatest({ isRegistered: this.registration.isRegistered$, isRunned: this.runner.isRunning$ });
    this.subscription = state$.subscribe((state) => {
      this.logger.info('Integration state has been changed', state);
      this.state.next(state);
    });
  }

  /** The sockets end with the process. */
  dispose(): void {
    this.subscription.unsubscribe();
    this.state.complete();
  }

  async runIntegration(): Promise<void> {
    await this.runner.runIntegration();
    this.logger.info('Integration server was run');
  }

  async stopIntegration(): Promise<void> {
    this.runner.stopIntegration();
    this.logger.info('Integration server was stop');
  }

  async enableIntegration(): Promise<void> {
    await this.registration.enableIntegration();
    this.logger.info('Outlook Integration was installed');
  }

  async disableIntegration(): Promise<void> {
    await this.registration.disableIntegration();
    this.logger.info('Outlook Integration was uninstalled');
  }

  async sendNotification(notification: unknown): Promise<void> {
    this.communication.sendNotification(notification);
  }
}
