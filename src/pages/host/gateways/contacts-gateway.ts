/*
 * Forwards the host's calls to the contacts plugin's two interfaces, which `bootstrap` hands over.
 * Both are looked up at the moment of use, so injecting the gateway early is fine, but using it
 * early throws an error that names the missing one.
 */
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import type { PresenceStatus } from '#shared/service-api/records';
import type { ApiMap } from '../core-api/plugin-api-map';
import { present } from './present';

type Plugins = Pick<ApiMap, 'contactsApi' | 'contactsV2Api'>;

/** The host's way to the contacts plugin. */
@Injectable({ providedIn: 'root' })
export class ContactsGateway {
  private plugins?: Plugins;

  bootstrap(apiMap: Plugins): void {
    this.plugins = apiMap;
  }

  get currentContact$() {
    return this.contactsApi.currentContact$;
  }

  getCurrentContactOnce() {
    return this.contactsApi.getCurrentContactOnce();
  }

  get isSilentModeEnabled$() {
    return this.contactsApi.isSilentModeEnabled$;
  }

  /**
   * Ends silent mode by setting the presence to online. Nothing is returned: callers learn the
   * outcome from `isSilentModeEnabled$`.
   */
  disableSilentMode(): void {
    this.contactsApi.setPresenceStatus('online', true);
  }

  getNotificationHandlerFor(status: PresenceStatus) {
    return this.contactsApi.getNotificationHandlerFor(status);
  }

  registerRosterContactsStream(visibleIds$: Observable<readonly string[]>): void {
    this.contactsApi.registerRosterContactsStream(visibleIds$);
  }

  registerStatusDurationUpdates(updates$: Observable<unknown>): void {
    this.contactsApi.registerStatusDurationUpdates(updates$);
  }

  /**
   * The one member that needs the second interface; the others work without it.
   */
  listenContactById(id: string) {
    return present(this.plugins?.contactsV2Api, '[ContactsGateway] contactsApiV2Field').listenContactById(id);
  }

  private get contactsApi() {
    return present(this.plugins?.contactsApi, '[ContactsGateway] contactsApiField');
  }
}
