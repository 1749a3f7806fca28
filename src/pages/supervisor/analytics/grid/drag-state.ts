import { Injectable } from '@angular/core';
import { BehaviorSubject, filter } from 'rxjs';

/** Lets costly drawing wait while a tile is dragged, which it would make stutter. */
@Injectable({ providedIn: 'root' })
export class DragState {
  private readonly isDragging = new BehaviorSubject(false);

  /** Gives a value at once, or at the drop. */
  readonly atRest$ = this.isDragging.pipe(filter((isDragging) => !isDragging));

  set(isDragging: boolean): void {
    this.isDragging.next(isDragging);
  }
}
