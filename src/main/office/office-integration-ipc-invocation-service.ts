import { merge, of, Subscription, switchMap } from 'rxjs';
import { ofBusType } from '#shared/channels/of-bus-type';
import {
  type OfficeRequestName,
  officeIntegrationCommand,
  officeIntegrationState,
  officeIntegrationStateRequest,
} from '#shared/channels/office-integration';
import type { MainWindowService } from '../window/main-window-service';
import type { IPCInvocationService, Processor } from './ipc-invocation-service';
import type { OfficeIntegrationService } from './office-integration-service';
import { getZmqModule } from './zeromq-loader';

/** Joins the link to the bus: requests in; results, commands and the state out. */
export class OfficeIntegrationIPCInvocationService {
  private readonly subscriptions = new Subscription();

  constructor(
    private readonly ipcInvocationService: IPCInvocationService,
    private readonly mainWindowService: Pick<MainWindowService, 'notification$' | 'notify'>,
    private readonly office: OfficeIntegrationService,
  ) {}

  initialize(): void {
    const { office, mainWindowService: host } = this;
    office.initialize();
    this.registerProcessors();
    this.subscriptions.add(office.command$.subscribe((command) => host.notify(officeIntegrationCommand, command)));

    const requestedState$ = host.notification$.pipe(
      ofBusType(officeIntegrationStateRequest),
      switchMap(() => office.state$),
    );
    this.subscriptions.add(
      merge(office.state$, requestedState$).subscribe((state) => host.notify(officeIntegrationState, state)),
    );
  }

  dispose(): void {
    this.subscriptions.unsubscribe();
    this.office.dispose();
  }

  private registerProcessors(): void {
    const { office } = this;
    const processors: Record<OfficeRequestName, Processor> = {
      isOfficeIntegrationSupportsPlatform: () => of(true),
      isOfficeIntegrationEnabled: () => office.isIntegrationEnabled$,
      isOfficeIntegrationBroken: () =>
        getZmqModule().then(
          () => false,
          () => true,
        ),
      runOfficeIntegration: () => office.runIntegration(),
      stopOfficeIntegration: () => office.stopIntegration(),
      enableOfficeIntegration: () => office.enableIntegration(),
      disableOfficeIntegration: () => office.disableIntegration(),
      sendOutlookNotification: ({ notification }) => office.sendNotification(notification),
    };
    for (const [name, processor] of Object.entries(processors)) {
      this.ipcInvocationService.assignProcessorOnRequest(name as OfficeRequestName, processor);
    }
  }
}
