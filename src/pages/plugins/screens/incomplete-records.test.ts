/*
 * Feeds the lists with records whose person is missing or incomplete and checks what the user
 * reads. The first test renders four screens with the same four parties, the second looks at the
 * heading of a conversation, and the third sends an event without a person to a list that already
 * knows one. Each test starts from a `PluginStage`, which plays the service's answers and events.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { TranslocoService } from '@jsverse/transloco';
import { of } from 'rxjs';
import { expect, test } from 'vitest';
import type { ServiceEvent } from '#shared/service-api/events';
import { CallHistoryScreen } from '../call-history/call-history-screen';
import { ChatApi } from '../chat/chat-api';
import { ChatScreen } from '../chat/chat-screen';
import { ConversationView } from '../chat/conversation-view';
import { ContactsApi } from '../contacts/contacts-api';
import { ContactsScreen } from '../contacts/contacts-screen';
import { named } from '../service/names';
import { amara, ownContact, PluginStage } from '../testing/plugin-stage';
import { VoicePluginApi } from '../voice/voice-plugin-api';
import { VoicemailsPluginApi } from '../voicemails/voicemails-plugin-api';
import { VoicemailsScreen } from '../voicemails/voicemails-screen';

/** Without a name, with a blank one, unknown, and as it should be. */
const parties = [
  { displayName: null, phoneNumber: '0199' },
  { displayName: ' ', phoneNumber: '0198' },
  undefined,
  amara,
];

// The last column names the field that holds the person. Contacts have none, because there the
// record itself is the person.
test.each<[string, Type<{ start(): void }>, Type<unknown>, string?]>([
  ['/conversations', ChatApi, ChatScreen, 'with'],
  ['/voicemails', VoicemailsPluginApi, VoicemailsScreen, 'from'],
  ['/calls', VoicePluginApi, CallHistoryScreen, 'from'],
  ['/contacts', ContactsApi, ContactsScreen],
])('%s: who has no name goes by the number, and hides nobody', (path, plugin, screen, member) => {
  // Comes first, as TestBed takes no configuration once something has been injected.
  TestBed.configureTestingModule({ providers: [provideRouter([])] });
  const stage = new PluginStage();
  // `injectTimeFormat` and `injectWindowFocused` read these streams when they are called, so they
  // must be there before a screen is created.
  Object.assign(stage.coreApi, { languageService: { language$: of('en-US') } });
  Object.assign(stage.coreApi.desktopState, { windowFocusState$: of('focused') });
  stage.start(plugin);
  stage.signIn();
  const items = parties.map((party, index) => {
    const ids = { id: `${index}`, callID: `${index}` };
    // Later spreads win: the blank name and number hold for the undefined party, the others bring
    // their own, and `ids` comes last to keep the four records apart.
    return member
      ? { ...ids, [member]: party }
      : { ...ownContact('online'), displayName: '', phoneNumber: '', ...party, ...ids };
  });
  stage.answer(path, { items });
  const fixture = TestBed.createComponent(screen);
  fixture.detectChanges();
  const names = () => [...fixture.nativeElement.querySelectorAll('li b')].map(({ textContent }) => textContent);
  // Same order as `parties`: null and a blank name both give way to the number, and with neither
  // the translation key appears, as no text is loaded yet.
  expect(names()).toEqual(['0199', '0198', 'PLUGINS.UNKNOWN', 'Amara Nwosu']);

  // Changes the language with the list on screen. Only the third name may change, which shows that
  // the text for an unknown person is not fixed when the record arrives.
  const translations = TestBed.inject(TranslocoService);
  translations.setTranslation({ PLUGINS: { UNKNOWN: 'Unbekannt' } }, 'de');
  translations.setActiveLang('de');
  fixture.detectChanges();
  expect(names()).toEqual(['0199', '0198', 'Unbekannt', 'Amara Nwosu']);
  expect(fixture.nativeElement.textContent).not.toMatch(/null|undefined|NaN/);
});

test('a text from a number without a name shows the number once in its heading', () => {
  const stage = new PluginStage();
  Object.assign(stage.coreApi, { languageService: { language$: of('en-US') } });
  Object.assign(stage.coreApi.desktopState, { windowFocusState$: of('focused') });
  const fixture = TestBed.createComponent(ConversationView);
  const texter = named({ id: '1', displayName: null, phoneNumber: '0199' });
  fixture.componentRef.setInput('conversation', { id: '1', with: texter, unreadCount: 0 });
  fixture.detectChanges();
  // Compares the whole text around the heading, so a number repeated below it would give
  // "01990199" and fail.
  expect(fixture.nativeElement.querySelector('h2').parentElement.textContent.trim()).toBe('0199');
});

test.each<[string, Type<{ start(): void }>, string, string]>([
  ['conversation-read', ChatApi, 'conversations', 'with'],
  ['voicemail-read', VoicemailsPluginApi, 'voicemails', 'from'],
  ['call', VoicePluginApi, 'calls', 'from'],
])('%s: who is known stays so after an event that names nobody', (type, plugin, list, member) => {
  const stage = new PluginStage();
  // Taken before there is any data; `value` is read again at the end and shows the list as it is
  // then.
  const data = Object(stage.start(plugin))[list];
  stage.signIn();
  // Carries both kinds of id, so that one record serves all three lists.
  const record = { id: '1', callID: '1', state: 'active' };
  stage.answer(`/${list}`, { items: [{ ...record, [member]: amara }] });
  // The key is the list's name without its last letter, as "calls" gives "call". The person is an
  // empty string, while the new state proves below that the event was applied.
  const event = { type, [list.slice(0, -1)]: { ...record, state: 'ended', [member]: '' } };
  stage.events.next(event as unknown as ServiceEvent);
  expect(data.value).toMatchObject([{ state: 'ended', [member]: amara }]);
});
