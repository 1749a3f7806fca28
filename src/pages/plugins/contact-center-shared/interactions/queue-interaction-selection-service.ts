/*
 * Holds the one selected row for the whole application and hands it to whoever subscribes. A late
 * subscriber gets the current selection at once; undefined means that nothing is selected.
 */
import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

export interface SelectedInteraction {
  id: string;
  /** The row of a list. */
  interaction: object;
}

@Injectable({ providedIn: 'root' })
export class QueueInteractionSelectionService {
  private readonly selected = new BehaviorSubject<SelectedInteraction | undefined>(undefined);

  readonly selectedInteraction$ = this.selected.asObservable();

  select(selection: SelectedInteraction | undefined): void {
    this.selected.next(selection);
  }
}
