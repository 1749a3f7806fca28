import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

/** Tells which contacts are on screen, so that their presence is kept current. */
@Injectable({ providedIn: 'root' })
export class ContactsVisibilityService {
  private readonly visible = new BehaviorSubject<readonly string[]>([]);

  readonly visibleContactsUpdate$ = this.visible.asObservable();

  setVisibleContacts(ids: readonly string[]): void {
    this.visible.next(ids);
  }
}
