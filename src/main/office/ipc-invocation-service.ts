import { catchError, defer, EMPTY, map, mergeMap, type Observable, type ObservableInput, of, Subscription } from 'rxjs';
import { ofBusType } from '#shared/channels/of-bus-type';
import {
  type IPCInvocationRequest,
  type IPCInvocationResult,
  ipcInvocationRequest,
  ipcInvocationResult,
  type OfficeRequestName,
} from '#shared/channels/office-integration';
import type { MainWindowService } from '../window/main-window-service';

export type Processor = (request: IPCInvocationRequest) => ObservableInput<unknown>;

/** Answers the host's requests on the bus, side by side. A request that no processor knows gets no result. */
export class IPCInvocationService {
  private readonly processors = new Map<string, Processor>();
  private subscription = Subscription.EMPTY;

  constructor(private readonly mainWindowService: Pick<MainWindowService, 'notification$' | 'notify'>) {}

  initialize(): void {
    this.subscription = this.mainWindowService.notification$
      .pipe(
        ofBusType(ipcInvocationRequest),
        mergeMap(({ payload }) => this.process(payload)),
      )
      .subscribe((result) => this.mainWindowService.notify(ipcInvocationResult, result));
  }

  dispose(): void {
    this.subscription.unsubscribe();
    this.processors.clear();
  }

  assignProcessorOnRequest(requestName: OfficeRequestName, processor: Processor): void {
    this.processors.set(requestName, processor);
  }

  private process(request: IPCInvocationRequest): Observable<IPCInvocationResult> {
    const { requestName, correlationId } = request;
    const processor = this.processors.get(requestName);
    if (!processor) return EMPTY;
    return defer(() => processor(request)).pipe(
      map((result) => ({ correlationId, result })),
      catchError((error) => of({ correlationId, error })),
    );
  }
}
