/*
 * Checks the title, body and permission handling of the notices against a stub of the browser's
 * `Notification`, and the initials on their own. Each stub records the notices in an array for the
 * test to compare, and it is removed after each test.
 */
import { afterEach, expect, test, vi } from 'vitest';
import {
  getInitials,
  IncomingInteractionKind,
  notifyChatMessage,
  notifyIncomingInteraction,
} from './desktop-notifications';

/** The test's page has no notifications of its own. */
function allowNotifications(permission: NotificationPermission) {
  const shown: [title: string, body?: string][] = [];
  class Recorded {
    /**
     * Static, because the code under test asks the constructor for permission before it creates a
     * notice.
     */
    static requestPermission = async () => permission;
    constructor(title: string, { body }: NotificationOptions) {
      shown.push([title, body]);
    }
  }
  vi.stubGlobal('Notification', Recorded);
  return shown;
}

afterEach(() => vi.unstubAllGlobals());

// In the second row, name and number both reduce to 1415555 once the punctuation is gone, so the
// name stands alone. In the last row there is no number, so no separator appears.
test.each([
  [{ name: 'Maya', number: '4155550130', queue: 'Billing' }, 'Maya • 4155550130', 'Billing\nRückruf'],
  [{ name: '+1 (415) 555', number: '1415555' }, '+1 (415) 555', 'Rückruf'],
  [{ number: '4155550130' }, '4155550130', 'Rückruf'],
  [{ name: '田辺' }, '田辺', 'Rückruf'],
])('a callback of %o is titled %j', async (caller, title, body) => {
  const shown = allowNotifications('granted');
  await notifyIncomingInteraction(IncomingInteractionKind.CallbackCall, caller, 'de');
  expect(shown).toEqual([[title, body]]);
});

// The 'mirrow' row expects nothing in spite of the permission, because that message goes to the
// bridge, which holds its idle host here.
test.each([
  ['web', 'granted', [['visitor-7', 'Website\nMei: Hello']]],
  ['web', 'denied', []],
  ['mirrow', 'granted', []],
] as const)('a chat message in the mode %s, with permission %s, shows %j', async (mode, permission, expected) => {
  const shown = allowNotifications(permission);
  await notifyChatMessage({ mode, chatId: '1', userId: 'visitor-7', queue: 'Website', sender: 'Mei', text: 'Hello' });
  expect(shown).toEqual(expected);
});

test('initials are those of the first and the last word', () => {
  expect(['pieter de wit', 'maya', ''].map(getInitials)).toEqual(['PW', 'M', '']);
});
