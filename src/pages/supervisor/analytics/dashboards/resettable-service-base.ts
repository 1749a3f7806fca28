import { BehaviorSubject, filter } from 'rxjs';

export enum ServiceState {
  RESET = 'RESET',
  INITIALIZED = 'INITIALIZED',
  NOT_STARTED = 'NOT_STARTED',
}

export abstract class ResettableServiceBase {
  private readonly state = new BehaviorSubject(ServiceState.NOT_STARTED);

  /** Also tells who comes after the reset, until the service is initialized again. */
  readonly needsReset$ = this.state.pipe(filter((state) => state === ServiceState.RESET));

  protected setServiceInitialized(): void {
    this.state.next(ServiceState.INITIALIZED);
  }

  protected setServiceReset(): void {
    this.state.next(ServiceState.RESET);
  }
}
