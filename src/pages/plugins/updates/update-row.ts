/*
 * Offers at most one action for the updater's present state. The step in `UpdatesApi.state` picks
 * it through the `actions` table, and `perform` passes it on to `UpdatesApi`. The row keeps no
 * state of its own: what follows shows when the step changes.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { LeaveQuestion } from '../dialogs/leave-question';
import { CORE_API } from '../registry/plugin-context';
import type { UpdateState } from './update-state';
import { UpdatesApi } from './updates-api';

type Action = 'CHECK' | 'DOWNLOAD' | 'CANCEL' | 'RESTART';

/**
 * Typed over the steps, so a new one fails to compile until it has an entry. `undefined` means
 * there is nothing to do.
 */
const actions: Record<UpdateState['step'], Action | undefined> = {
  unknown: 'CHECK',
  managed: undefined,
  checking: 'CHECK',
  current: 'CHECK',
  unreachable: 'CHECK',
  refused: 'CHECK',
  failed: 'CHECK',
  available: 'DOWNLOAD',
  downloading: 'CANCEL',
  downloaded: 'RESTART',
  installing: 'RESTART',
};

const restartInCall = { heading: 'PLUGINS.UPDATES.RESTART_IN_CALL', confirm: 'PLUGINS.UPDATES.RESTART' };

@Component({
  selector: 'app-update-row',
  imports: [TranslocoPipe],
  templateUrl: './update-row.html',
  styleUrl: './update-row.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UpdateRow {
  private readonly updates = inject(UpdatesApi);
  private readonly leaveQuestion = inject(LeaveQuestion);

  protected readonly version = inject(CORE_API).appInformation.version;
  protected readonly state = this.updates.state;
  protected readonly action = computed(() => actions[this.state().step]);
  /**
   * Both steps have an action in the table, so `perform` needs this to ignore a repeated click.
   * `downloading` isn't among them, or it couldn't be cancelled.
   */
  protected readonly isBusy = computed(() => ['checking', 'installing'].includes(this.state().step));

  protected async perform(action: Action): Promise<void> {
    if (this.isBusy()) return;
    if (action === 'CHECK') this.updates.check();
    else if (action === 'DOWNLOAD') this.updates.download();
    else if (action === 'CANCEL') this.updates.cancel();
    else if (await this.leaveQuestion.mayLeave(restartInCall)) this.updates.install();
  }
}
