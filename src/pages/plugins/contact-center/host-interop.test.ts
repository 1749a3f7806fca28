/*
 * Checks how the service's contacts look once they reach the agent: null and missing values become
 * undefined, and a presence status the host doesn't know becomes 'unknown'.
 */
import { TestBed } from '@angular/core/testing';
import { EMPTY } from 'rxjs';
import { expect, test } from 'vitest';
import { ContactsApi } from '../contacts/contacts-api';
import { amara, ownContact, PluginStage } from '../testing/plugin-stage';
import type { AgentModule } from './agent-module';
import { injectHostInterop } from './host-interop';

test('a contact goes to the agent without what the service left out, and a newer presence as unknown', () => {
  const stage = new PluginStage();
  // injectHostInterop reads these streams while it builds its result, so they must exist before
  // the call. EMPTY completes at once and leaves the starting values alone.
  Object.assign(stage.coreApi, {
    appWindowService: { isAppWindowResizing$: EMPTY },
    featureFlagsService: { featuresChange$: EMPTY },
    languageService: { language$: EMPTY },
    networkService: { offline$: EMPTY, isOnline$: EMPTY },
  });
  stage.start(ContactsApi);
  stage.signIn();
  stage.answer('/contacts', { items: [{ ...amara, email: null }, ownContact('inMeeting'), ownContact('newer')] });

  // Of the agent only storeLanguage is read here, and language$ emits nothing, so an empty object
  // will do.
  const host = TestBed.runInInjectionContext(() => injectHostInterop({} as AgentModule, EMPTY));
  expect(host.getContacts()).toMatchObject([
    { id: 'amara', emailAddress: undefined, presence: undefined },
    { id: 'robin', emailAddress: 'robin@test', presence: { status: 'inMeeting' } },
    { id: 'robin', presence: { status: 'unknown' } },
  ]);
});
