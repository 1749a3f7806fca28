/*
 * Shows the contact roster together with the signed-in user's own contact, and reports the listed
 * contacts to the visibility service. The roster's state comes in as a signal that feeds the
 * template and an effect, which passes the ids on whenever the state changes. Presence looks and
 * texts come from the shared table.
 */
import { ChangeDetectionStrategy, Component, effect, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { StrellAvatar } from '#pages/kit/avatar';
import { StrellEllipsisHint } from '#pages/kit/ellipsis';
import { StrellPresence } from '#pages/kit/presence';
import { presenceStatuses } from '#shared/service-api/records';
import { EmptyState } from '../screens/empty-state';
import { ListStatus } from '../screens/list-status';
import { ContactsVisibilityService } from '../shared-components/contacts-visibility-service';
import { ContactsApi } from './contacts-api';
import { presences, statusOf } from './presence';

@Component({
  selector: 'app-contacts-screen',
  imports: [EmptyState, ListStatus, StrellAvatar, StrellEllipsisHint, StrellPresence, TranslocoPipe],
  templateUrl: './contacts-screen.html',
  styleUrls: ['../screens/screen.css', './contacts-screen.css'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContactsScreen {
  protected readonly contacts = inject(ContactsApi);
  protected readonly own = toSignal(this.contacts.currentContact$);
  /**
   * requireSync throws unless state$ emits on subscription, which keeps undefined out of the
   * signal's type.
   */
  protected readonly state = toSignal(this.contacts.roster.state$, { requireSync: true });
  protected readonly presences = presences;
  protected readonly statusOf = statusOf;
  protected readonly statuses = presenceStatuses;

  constructor() {
    const visibility = inject(ContactsVisibilityService);
    effect((onCleanup) => {
      // Reading state() here makes the effect run again with every new roster state.
      visibility.setVisibleContacts(this.state().value.map(({ id }) => id));
      // Runs before each rerun and when the screen is destroyed, so no ids stay registered after
      // the user has left.
      onCleanup(() => visibility.setVisibleContacts([]));
    });
  }
}
