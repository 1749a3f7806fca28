/*
 * Drives ContactsApi with a simulated service and checks what becomes of the own presence through
 * idle times, choices of the user, refused changes, incomplete answers and a sign-out; the last
 * test covers the roster. The tests share signedIn, which starts the plugins, signs in and answers
 * the request for the own contact. Its grant then plays the service that accepts changes of
 * presence.
 */
import { BehaviorSubject, Subject } from 'rxjs';
import { expect, test } from 'vitest';
import { SettingsPluginApi } from '../settings/settings-plugin-api';
import { collect, ownContact, PluginStage } from '../testing/plugin-stage';
import { ContactsApi } from './contacts-api';

/**
 * The items are settings that exist before the start, such as a mark left by an earlier run. The
 * own contact is requested on sign-in, so '/_me' can be answered only after it.
 */
function signedIn(status: string, items = {}) {
  const stage = new PluginStage({ userSettings: { owner: 'robin', items } });
  const idle = new BehaviorSubject(false);
  const contacts = stage.start(ContactsApi);
  stage.start(SettingsPluginApi).registerPluginIdle(idle);
  stage.signIn();
  stage.answer('/_me', ownContact(status));

  /** Grants the changes of presence that were asked for, and names them. */
  const grant = () =>
    stage.waiting('/presence').map(({ body }) => {
      const { status } = body as { status: string };
      stage.answer('/presence', ownContact(status));
      return status;
    });
  return { stage, idle, contacts, grant };
}

// Only 'online' turns into 'away', and this sets the awayWhileIdle item. An 'away' from before the
// idle time has no such item, so it isn't turned back.
test.each([
  ['online', ['away'], ['online']],
  ['away', [], []],
  ['busy', [], []],
  ['dnd', [], []],
])('an idle time that begins as %s', (status, whenIdle, whenBack) => {
  const { idle, grant } = signedIn(status);
  idle.next(true);
  expect(grant()).toEqual(whenIdle);
  idle.next(false);
  expect(grant()).toEqual(whenBack);
});

test('an "away" that the user chooses after an idle time stays', () => {
  const { idle, contacts, grant } = signedIn('online');
  // A full idle time leaves awayWhileIdle set. The user's choice below has to remove it, or the
  // chosen 'away' would become 'online' again.
  for (const isIdle of [true, false]) {
    idle.next(isIdle);
    grant();
  }
  contacts.setPresenceStatus('away', true);
  // The second grant looks for a change that the granted 'away' might have set off.
  expect([grant(), grant()]).toEqual([['away'], []]);
});

test('comes back at the next start when the application was quit while idle', () => {
  // The stored item and the status 'away' are enough to ask for 'online', though this run saw no
  // idle time.
  expect(signedIn('away', { awayWhileIdle: true }).grant()).toEqual(['online']);
});

test('a refused change is reported, and silent mode says again that it is on', () => {
  const { stage, contacts } = signedIn('dnd');
  const silent = collect(contacts.isSilentModeEnabled$);
  contacts.setPresenceStatus('online', true);
  stage.answer('/presence', new Error('500'));
  // The second true is the repetition that the refusal causes, as the status itself didn't change.
  expect(silent).toEqual([true, true]);
  expect(stage.coreApi.toastNotificationService.add).toHaveBeenCalledOnce();
});

test.each([
  ['no presence', ownContact(null)],
  ['a newer presence', ownContact('presenting')],
  ['nothing', {}],
  ['no body', null],
])('"do not disturb" holds when the answer to it has %s', (_what, answer) => {
  const { stage, contacts } = signedIn('online');
  contacts.setPresenceStatus('dnd', true);
  stage.answer('/presence', answer);
  // None of these answers names a known status, so the one that was asked for is kept.
  expect(collect(contacts.currentContact$)).toMatchObject([{ displayName: 'Robin', presence: { status: 'dnd' } }]);
});

test('"do not disturb" outlasts an event without a presence, and a new connection that brings none, or no contact at first', () => {
  const { stage, contacts } = signedIn('dnd');
  const silent = collect(contacts.isSilentModeEnabled$);
  stage.events.next({ type: 'presence', contactId: 'robin', presence: null });
  // Each 'ready' has the own contact loaded again. The first answer lacks a presence, so the
  // former one is kept; the second lacks an id, so that load fails and the contact stays.
  for (const answer of [ownContact(null), { greeting: 'from a proxy' }]) {
    stage.events.next({ type: 'ready' });
    stage.answer('/_me', answer);
  }
  expect(silent).toEqual([true]);
  expect(collect(contacts.currentContact$)).toMatchObject([{ displayName: 'Robin' }]);
});

test('knows no contact after a sign-out', () => {
  const { stage, contacts } = signedIn('dnd');
  stage.signOut();
  expect(collect(contacts.currentContact$)).toEqual([]);
  // Unlike currentContact$, which stays silent, this answers with undefined.
  expect(collect(contacts.getCurrentContactOnce())).toEqual([undefined]);
  expect(collect(contacts.isSilentModeEnabled$)).toEqual([false]);
});

test('a contact on screen that the roster lacks has it loaded anew', () => {
  const { stage, contacts } = signedIn('online');
  stage.answer('/contacts', { items: [ownContact('online')] });
  const visibleIds$ = new Subject<string[]>();
  contacts.registerRosterContactsStream(visibleIds$);
  visibleIds$.next(['robin']);
  expect(stage.waiting('/contacts')).toHaveLength(0);
  // 'amara' isn't in the roster that was loaded, so one new request must be waiting.
  visibleIds$.next(['robin', 'amara']);
  expect(stage.waiting('/contacts')).toHaveLength(1);
});
