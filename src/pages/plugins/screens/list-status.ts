/*
 * Chooses one display from the load state and the length of the list. Items come first: with three
 * of them, a failure adds the banner about outdated data, and loading shows nothing extra. Without
 * items it is the spinner, the failure with its button, or the projected content.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { StrellIcon } from '#pages/kit/icon';
import { StrellSpinner } from '#pages/kit/spinner';
import type { LoadState } from '../service/live-data';
import { EmptyState } from './empty-state';

/** Stands above a list and tells why it is empty or may be out of date. Its content shows for a list without items. */
@Component({
  selector: 'app-list-status',
  imports: [EmptyState, StrellIcon, StrellSpinner, TranslocoPipe],
  template: `
    @let status = state().status;
    @if (state().value.length > 0) {
      @if (status === 'failed') {
        <p class="strell-banner strell-banner_warning" role="status">
          <strell-icon name="warning" [size]="16" />
          <span class="strell-banner__text">{{ 'PLUGINS.LIST.OUTDATED' | transloco }}</span>
        </p>
      }
    } @else if (status === 'loading') {
      <strell-spinner />
    } @else if (status === 'failed') {
      <app-empty-state role="alert" icon="warning" textKey="PLUGINS.LIST.FAILED">
        <button type="button" class="strell-button strell-button_secondary" (click)="retry.emit()">
          {{ 'PLUGINS.LIST.RETRY' | transloco }}
        </button>
      </app-empty-state>
    } @else {
      <ng-content />
    }
  `,
  styles: `
    :host { display: contents; }
    strell-spinner { margin: auto; }
    .strell-banner { margin-bottom: var(--space-2); }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListStatus {
  /**
   * Only the length and the status are read, so a list of any kind of item fits.
   */
  readonly state = input.required<LoadState<unknown[]>>();
  /**
   * Emitted by the button of an empty, failed list. The component loads nothing itself, so the
   * parent has to act on it.
   */
  readonly retry = output();
}
