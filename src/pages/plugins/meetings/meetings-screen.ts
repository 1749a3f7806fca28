/*
 * Shows the list of meetings with its loading state. The data comes from the live list in
 * MeetingApi, which start() there follows and reloads, so this screen holds no copy and requests
 * nothing itself; the template gets the API for all else.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { StrellAvatar } from '#pages/kit/avatar';
import { StrellEllipsisHint } from '#pages/kit/ellipsis';
import { StrellIcon } from '#pages/kit/icon';
import { StrellSpinner } from '#pages/kit/spinner';
import { EmptyState } from '../screens/empty-state';
import { ListStatus } from '../screens/list-status';
import { injectTimeFormat } from '../screens/times';
import { MeetingApi } from './meeting-api';

@Component({
  selector: 'app-meetings-screen',
  imports: [EmptyState, ListStatus, StrellAvatar, StrellEllipsisHint, StrellIcon, StrellSpinner, TranslocoPipe],
  templateUrl: './meetings-screen.html',
  styleUrl: '../screens/screen.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MeetingsScreen {
  protected readonly api = inject(MeetingApi);
  /**
   * Reads api, so it has to stay below that field. requireSync relies on state$ emitting at once
   * and throws otherwise.
   */
  protected readonly state = toSignal(this.api.meetings.state$, { requireSync: true });
  protected readonly time = injectTimeFormat();
}
