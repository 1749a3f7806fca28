/*
 * Ties the lifetime of RtdServicesModule to the host's session. The session id from the
 * configuration stream becomes a yes or no, `renew` turns that into the `session` signal, and
 * `services` creates the module on demand and hands out its injector. Readers get undefined while
 * there is no session.
 */
import {
  computed,
  createNgModule,
  EnvironmentInjector,
  Injectable,
  inject,
  type NgModuleRef,
  signal,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { distinctUntilChanged, finalize, map } from 'rxjs';
import { RTD_INTEGRATION_GATEWAY } from '../host-gateway/rtd-integration-gateway';
import { RtdServicesModule } from './rtd-services-module';

/** Keeps the services from the dashboard's first opening to the end of the session, so that the next user finds none. */
@Injectable()
export class RtdSessionScope {
  private readonly parent = inject(EnvironmentInjector);
  /**
   * Undefined means no session, an empty object a session whose services nobody has asked for yet.
   */
  private readonly session = signal<{ module?: NgModuleRef<unknown> } | undefined>(undefined);

  /** Made when first read. */
  readonly services = computed(() => {
    const session = this.session();
    if (!session) return undefined;
    // Stored on the session object, so a recomputation finds the same module. Without `untracked`,
    // signals read by service constructors would become dependencies of this computed.
    session.module ??= untracked(() => createNgModule(RtdServicesModule, this.parent));
    return session.module.injector;
  });

  constructor() {
    inject(RTD_INTEGRATION_GATEWAY)
      .configuration$.pipe(
        map(({ sessionId }) => sessionId !== ''),
        distinctUntilChanged(),
        takeUntilDestroyed(),
        finalize(() => this.renew(false)),
      )
      .subscribe((hasSession) => this.renew(hasSession));
  }

  /**
   * Destroys the old module before the signal changes, so a session never shares services with the
   * one before. Session ids '', 'a', '' lead to calls with false, true, false.
   */
  private renew(hasSession: boolean): void {
    untracked(this.session)?.module?.destroy();
    this.session.set(hasSession ? {} : undefined);
  }
}
