/*
 * Builds a list of actions once, and the template draws a row for each, with a spinner while it
 * runs. A click calls the action's `start`, which marks it busy and runs `export` or `restart`
 * with the action's translation key. From that key they form the keys of their messages, so a new
 * action needs its texts under the same stem. An export ends in a toast or a report to
 * `FailureReporter`; a restart leaves as a notification on the bus.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { TranslocoPipe, TranslocoService } from '@jsverse/transloco';
import { StrellSpinner } from '#pages/kit/spinner';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { PluginBus } from '../bus/plugin-bus';
import { ContactCenterApi } from '../contact-center/contact-center-api';
import { DialogService } from '../dialogs/dialog-service';
import { CORE_API, injectConfiguration } from '../registry/plugin-context';
import { FailureReporter } from '../service/failure-reporter';

const texts = 'PLUGINS.SETTINGS.SUPPORT';

/** What a user can do for support: save the logs, send them, restart with detailed ones. */
@Component({
  selector: 'app-support-actions',
  imports: [StrellSpinner, TranslocoPipe],
  template: `
    @for (action of actions; track action.key) {
      <div class="strell-row">
        <span class="strell-row__text" [id]="action.key">{{ action.key + '_HINT' | transloco }}</span>
        @if (action.isBusy()) {
          <strell-spinner [size]="16" />
        }
        <button
          type="button"
          class="strell-button strell-button_secondary"
          [attr.aria-describedby]="action.key"
          [attr.aria-disabled]="action.isBusy() || null"
          (click)="action.start()"
        >
          {{ action.key | transloco }}
        </button>
      </div>
    }
  `,
  styles: ':host { display: block; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SupportActions {
  private readonly coreApi = inject(CORE_API);
  private readonly bus = inject(PluginBus);
  private readonly contactCenter = inject(ContactCenterApi);
  private readonly dialogs = inject(DialogService);
  private readonly failures = inject(FailureReporter);
  private readonly translations = inject(TranslocoService);

  /**
   * Sending is offered only where a remote address is configured. The list is settled when the
   * component is built, and each entry has a busy state of its own, so saving doesn't hold up
   * sending.
   */
  protected readonly actions = [
    action(`${texts}.SAVE`, (key) => this.export('local', key)),
    ...(injectConfiguration('settings').core.exportLogsRemoteUrl
      ? [action(`${texts}.SEND`, (key) => this.export('remote', key))]
      : []),
    action(`${texts}.RESTART`, (key) => this.restart(key)),
  ];

  private async export(destination: 'local' | 'remote', key: string): Promise<void> {
    try {
      const { unreadableFiles } = await this.coreApi.exportLogsService.export(destination);
      const content = this.translations.translate(`${key}_DONE`);
      this.coreApi.toastNotificationService.add({ id: key, type: 'default', content, ttl: 5000 });
      // Unreadable files don't make the export a failure: the success toast is shown as well, and
      // a second one names them.
      if (unreadableFiles.length > 0) this.warnOf(unreadableFiles);
    } catch (error) {
      this.failures.report(`${key}_FAILED`, error);
    }
  }

  private warnOf(unreadableFiles: string[]): void {
    const id = `${texts}.UNREADABLE`;
    const content = this.translations.translate(id, { files: unreadableFiles.join(', ') });
    this.coreApi.toastNotificationService.add({ id, type: 'red', content, ttl: 15_000 });
  }

  private async restart(key: string): Promise<void> {
    const question = { heading: `${key}_QUESTION`, text: `${key}_WARNING`, confirm: key };
    // The second question is put only after the first is confirmed; either refusal ends it without
    // a notification.
    if ((await this.dialogs.confirm(question)) && (await this.contactCenter.mayLeave()))
      this.bus.notify(NotificationConstants.restartWithDiagnostics);
  }
}

function action(key: string, run: (key: string) => Promise<void>) {
  const isBusy = signal(false);
  async function start(): Promise<void> {
    // `aria-disabled` leaves the button clickable, so a second click during a run has to be
    // dropped here.
    if (isBusy()) return;
    isBusy.set(true);
    // Clears the busy state after a rejection too, which still reaches the caller.
    await run(key).finally(() => isBusy.set(false));
  }
  return { key, isBusy, start };
}
