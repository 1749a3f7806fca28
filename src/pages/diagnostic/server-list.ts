/*
 * Lists the endpoints to diagnose by section and runs a check on each of them. The built-in
 * sections come from the data service, the account's own section from the startup arguments, and
 * every emission of the former rebuilds the whole list. Each item carries its result as a signal,
 * so a row can change while the list itself stays as it is.
 */
import { ChangeDetectionStrategy, Component, Injector, inject, type Signal, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { StrellIcon } from '#pages/kit/icon';
import type { DiagnosticHandler } from '#shared/channels/types';
import type { CheckResult } from './checks/check-result';
import { DiagnosticDataService } from './diagnostic-data-service';
import { StartupArgsService } from './startup-args-service';

interface ServerCheckItem {
  name: string;
  url: string;
  hostname: string;
  result: Signal<CheckResult>;
}

@Component({
  selector: 'app-server-list',
  imports: [StrellIcon],
  templateUrl: './server-list.html',
  styleUrl: './server-list.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ServerListComponent {
  private readonly data = inject(DiagnosticDataService);
  private readonly injector = inject(Injector);

  protected readonly showMoreColumns = signal(false);
  protected readonly sections = signal<{ section: string; items: ServerCheckItem[] }[]>([]);

  constructor() {
    const { registeredHandlersSection } = inject(StartupArgsService);
    this.data
      .getServers()
      .pipe(takeUntilDestroyed())
      .subscribe((builtIn) =>
        this.sections.set(
          [...builtIn, registeredHandlersSection]
            .filter(({ data }) => data.length > 0)
            .map(({ section, data }) => ({ section, items: data.map((endpoint) => this.startCheck(endpoint)) })),
        ),
      );
  }

  private startCheck(endpoint: DiagnosticHandler): ServerCheckItem {
    const { name, url, type } = endpoint;
    const initialValue: CheckResult = { status: 'Waiting' };
    // toSignal subscribes at once, so the check starts here and not when the row is drawn. The
    // injector is handed over because a subscription callback may run outside the injection
    // context; it also ties the check to the component's life.
    const result = toSignal(this.data.getHandler(type).check(endpoint), { initialValue, injector: this.injector });
    // Shows the whole url where there is no host: canParse keeps the constructor from throwing,
    // and a text such as data:text/plain parses but has an empty hostname.
    return { name, url, hostname: (URL.canParse(url) && new URL(url).hostname) || url, result };
  }
}
