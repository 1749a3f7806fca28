/*
 * Follows a single contact by id, as a view derived from the roster that ContactsApi holds.
 */
import { Injectable, inject } from '@angular/core';
import { distinctUntilChanged, map, type Observable } from 'rxjs';
import type { Contact } from '#shared/service-api/records';
import { ContactsApi } from './contacts-api';

@Injectable({ providedIn: 'root' })
export class ContactsV2Api {
  private readonly contacts = inject(ContactsApi);

  listenContactById(id: string): Observable<Contact | undefined> {
    // Gives undefined while no contact has this id. Repeats are dropped by reference, so an equal
    // but newly created contact object is emitted again.
    return this.contacts.roster.value$.pipe(
      map((contacts) => contacts.find((contact) => contact.id === id)),
      distinctUntilChanged(),
    );
  }
}
