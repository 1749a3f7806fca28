/*
 * Exercises the model's helpers through the index module, mostly as tables of inputs and expected
 * results. Some helpers keep state in their module or in the document's cookies, and no hook
 * resets it between tests, so the order of the tests counts. The first language test expects
 * `lang=ja` to be the whole of `document.cookie`, so it has to run before the tests that set
 * session cookies. The logger tests build their own loggers, but the telemetry client they set
 * stays for the rest of the run.
 */
import Cookies from 'js-cookie';
import { DateTime } from 'luxon';
import { describe, expect, test, vi } from 'vitest';
import {
  AppLogger,
  DateAndTimeStore,
  equalsIgnoreCase,
  formatEmailAddressList,
  getCookie,
  getStoredLanguage,
  isTodayOrPast,
  isVersionAtLeast,
  keepCookiesOfTab,
  normalizePhoneNumber,
  removeCookie,
  removeCookies,
  setCookie,
  setTelemetryClient,
  splitEmailAddresses,
  startOfTomorrow,
  storeLanguage,
  traceToAppInsights,
} from '.';

// A plus survives only in front of the digits, and one without digits gives undefined. The "(0)"
// goes after +49 but stays as a digit after +39 and +225, and also where it does not directly
// follow the country code, as in the last row.
test.each([
  [' +1 (202) 555 ', '+1202555'],
  ['1+2', '12'],
  ['+', undefined],
  ['(+49) 30 9018209', '+49309018209'],
  ['Tel. +49 30 9018209', '+49309018209'],
  ['\u202a+49 30 9018209\u202c', '+49309018209'],
  ['+49 (0)30 9018209', '+49309018209'],
  ['0049 (0)30 9018209', '0049309018209'],
  ['+39 (0)6 1234567', '+39061234567'],
  ['+225 (0)1 23 45 67 89', '+2250123456789'],
  ['+38 (0)44 490 12 34', '+380444901234'],
  ['+4 (0)21 123 4567', '+40211234567'],
  ['+49 30 9018-(0)', '+493090180'],
])('the phone number "%s"', (text, expected) => {
  expect(normalizePhoneNumber(text)).toBe(expected);
});

// Parts compare as numbers: 8.10 is above 8.5, though as text it would sort below. What can't be
// parsed counts as too old.
test.each([
  ['8.5.8.0', true],
  ['8.10.0.0', true],
  ['8.5.7.99', false],
  ['nonsense', false],
  [undefined, false],
])('the version %s', (version, expected) => {
  expect(isVersionAtLeast(version, '8.5.8.0')).toBe(expected);
});

test('ids are equal whatever their case, but two absent ones are not', () => {
  expect([equalsIgnoreCase('Ab', 'aB'), equalsIgnoreCase(undefined, undefined)]).toEqual([true, false]);
});

test('an address list names who has a name', () => {
  expect(
    formatEmailAddressList([
      { name: 'Ada', address: 'a@x' },
      { name: '', address: 'b@x' },
    ]),
  ).toBe('Ada <a@x>; b@x');
});

// A comma inside a name does not split an address, so "Lovelace, Ada <a@x>" yields one entry. Text
// without a complete address comes back as it was, for example "c d" and "Ada <a@".
test.each([
  ['a@x, b@x;c d', ['a@x', 'b@x', 'c d']],
  ['Ada <a@x>', ['a@x']],
  ['Lovelace, Ada <a@x>; "Babbage, Charles" <b@x>, c@x', ['a@x', 'b@x', 'c@x']],
  ['a@x <a@x> "b@x" <b@x>', ['a@x', 'b@x']],
  ['a@x b@x  c@x Ada <d@x>', ['a@x', 'b@x', 'c@x', 'd@x']],
  ['Ada <a@', ['Ada <a@']],
])('the addresses in %s', (text, addresses) => {
  expect(splitEmailAddresses(text)).toEqual(addresses);
});

test('today lasts until midnight', () => {
  // Midnight itself already belongs to tomorrow; one millisecond earlier is the last moment of
  // today.
  const midnight = startOfTomorrow();
  expect([new Date(midnight.getTime() - 1), midnight, null].map(isTodayOrPast)).toEqual([true, false, false]);
});

test('the stored language changes only by being stored', () => {
  setCookie('lang', 'de');
  expect(getStoredLanguage()).toBe('de');
  setCookie('lang', 'nl');
  // The first read cached "de" in the module, so the cookie's new value goes unnoticed.
  expect(getStoredLanguage()).toBe('de');
  storeLanguage('ja');
  // An underscore makes no valid language tag, so this call changes neither the cache nor the
  // cookie.
  storeLanguage('en_US');
  expect([getStoredLanguage(), document.cookie]).toEqual(['ja', 'lang=ja']);
});

test('a stored language that is no tag gives way to the browser’s', async () => {
  setCookie('lang', 'en_US');
  // The module imported at the top still caches "ja". A reset and a fresh import give one with an
  // empty cache, which has to read the cookie again.
  vi.resetModules();
  const { getStoredLanguage } = await import('./stored-language');
  expect(getStoredLanguage()).toBe(navigator.language);
});

test('a tab keeps its own cookies over a reload, whatever another tab makes of them', () => {
  // Calling it again plays the part of a page load. `Cookies.set` writes to the browser's cookies
  // directly, as another tab would, while `setCookie` and `removeCookies` act for this tab.
  const reload = keepCookiesOfTab;
  Cookies.set('admin.session', 'first');
  reload();
  setCookie('podId', '7');
  Cookies.set('admin.session', 'other');
  expect(['admin.session', 'podId'].map(getCookie)).toEqual(['first', '7']);
  reload();
  expect(getCookie('admin.session')).toBe('first');
  removeCookies('admin.session', 'podId');
  // A removal is remembered too: the other tab's value must not come back with the reload.
  Cookies.set('podId', '99');
  reload();
  expect(['admin.session', 'podId'].map(getCookie)).toEqual([undefined, undefined]);
});

test('the zoned clock needs a zone, and writes its wall-clock time', () => {
  const clock = new DateAndTimeStore();
  expect(() => clock.getUTCTimestamp()).toThrow('not initialsed');
  clock.init('Europe/Berlin');
  // Berlin is an hour ahead of UTC in January, so 12:00 becomes 13:00. The result still ends in Z,
  // although it is wall-clock time and not that instant in UTC.
  expect(clock.getTimestampForTimezoneFromTimestamp('2026-01-15T12:00:00')).toBe('2026-01-15T13:00:00.000Z');
  // Here the Z is meant: 13:00 in Berlin is the instant 12:00 UTC.
  expect(clock.getDateForApiWithTimezoneOffset(DateTime.fromISO('2026-01-15T13:00', { zone: 'Europe/Berlin' }))).toBe(
    '2026-01-15T12:00:00.000Z',
  );
  // The input's Z is disregarded and 14:00 read as Berlin's wall clock, two hours ahead in July.
  expect(clock.getUTCDateTimeFromOffsetTimestamp('2026-07-15T14:00:00Z').toISO()).toBe('2026-07-15T12:00:00.000Z');
});

describe('what leaves the application', () => {
  const message = { logContext: 'SignalR', message: 'Hello' } as const;

  test('is logged only at the allowed levels, through the first transport of a type', () => {
    const logger = new AppLogger();
    const [first, second] = [vi.fn(), vi.fn()];
    logger.addTransport('host', first);
    logger.addTransport('host', second);
    // No level is allowed yet, so this must not reach a transport. Taking the levels away again,
    // further down, silences the logger in the same way.
    logger.error(message);
    logger.setLogLevels(['info']);
    logger.warn(message);
    logger.info(message);
    logger.setLogLevels(undefined);
    logger.info(message);
    expect([first.mock.calls, second.mock.calls]).toEqual([[[{ ...message, level: 'info' }]], []]);
  });

  test('holds no session id and no sign-in code, not even after the session', () => {
    const sent = vi.fn();
    const logger = new AppLogger();
    logger.addTransport('host', sent);
    logger.setLogLevels(['error']);
    setTelemetryClient({ trackTrace: sent });
    setCookie('secondary.session', 'ab+12');
    // The id differs in case from the cookie's and must be hidden all the same.
    traceToAppInsights('Offer', { event: { SessionId: 'AB+12' } });
    removeCookie('secondary.session');
    logger.error({
      ...message,
      message: 'At /sso?code=c0de&podId=7',
      contents: [new Error('GET /api/session/ab%2B12 failed')],
    });

    // The calls come in order, the trace first. The late error names the id in its URL-encoded
    // form, after the cookie is gone. Its stack is checked separately, because a stack repeats the
    // message.
    expect(sent.mock.calls).toMatchObject([
      [{ properties: { event: { SessionId: '[hidden]' } } }],
      [
        {
          message: 'At /sso?code=[hidden]&podId=7',
          contents: [{ message: 'GET /api/session/[hidden] failed', stack: expect.not.stringContaining('ab%2B12') }],
        },
      ],
    ]);
  });
});
