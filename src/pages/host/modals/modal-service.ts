/*
 * Merges the open modals of two modal kits into one list and dismisses the non-persistent ones at
 * the next navigation. Each change of that list drops the current wait and starts a new one, so a
 * navigation acts on the modals that were open last. Nothing is dismissed until initialize() has
 * subscribed.
 */
import { Injectable, inject } from '@angular/core';
import { combineLatest, EMPTY, map, startWith, switchMap, take } from 'rxjs';
import { LoggerService } from '#shared/logging/logger-service';
import { type StrellModalEntry, StrellModalService } from '../../kit/modal-service';
import { DialogService } from '../../plugins/dialogs/dialog-service';
import { LocationService } from '../navigation/location-service';

function isPersistent({ componentInstance }: StrellModalEntry): boolean {
  return (componentInstance as { isPersistentModal?: boolean } | null)?.isPersistentModal === true;
}

/** Closes the open modals when the user navigates, but for those whose component has `isPersistentModal`. */
@Injectable({ providedIn: 'root' })
export class ModalService {
  private readonly location = inject(LocationService);
  private readonly logger = inject(LoggerService);
  private readonly kits = [inject(DialogService), inject(StrellModalService)];

  /**
   * startWith() gives each kit an empty list to begin with; otherwise combineLatest() would stay
   * silent until both kits had reported.
   */
  readonly activeInstances$ = combineLatest(this.kits.map((kit) => kit.activeInstances$.pipe(startWith([])))).pipe(
    map((lists) => lists.flat()),
  );

  initialize(): void {
    // isPersistent() is asked when the navigation comes, not when the modal opens, so a component
    // may still change its flag meanwhile.
    const atNextNavigation = (modals: StrellModalEntry[]) =>
      this.location.listenNavigation$().pipe(
        take(1),
        map(() => modals.filter((modal) => !isPersistent(modal))),
      );

    this.activeInstances$
      .pipe(switchMap((modals) => (modals.length > 0 ? atNextNavigation(modals) : EMPTY)))
      .subscribe((modals) => {
        for (const modal of modals) modal.dismiss();
        this.logger.debug('[ModalService] dismissed Modal windows on navigation:', modals.length);
      });
  }
}
