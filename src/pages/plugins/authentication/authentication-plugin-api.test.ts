/*
 * Runs a sign-in and the session after it through the real AuthenticationPluginApi and
 * ContactsApi, against a stubbed provider, core API and HTTP backend. The tests start from
 * beginSignIn, which stops while the request for the own contact is still open, and then decide
 * how and when it is answered. Time is faked, so the preparation limit, the token checks and the
 * ends of tokens come due only when a test advances the clock. Contacts and statuses are noted in
 * one list, heard, because their order matters.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { TranslocoService } from '@jsverse/transloco';
import { expect, onTestFinished, test, vi } from 'vitest';
import { ContactsApi } from '../contacts/contacts-api';
import { CORE_API, PLUGIN_CONFIGURATIONS } from '../registry/plugin-context';
import { collect, ownContact } from '../testing/plugin-stage';
import { AuthenticationPluginApi } from './authentication-plugin-api';
import type { Tokens } from './openid-client';
import { SignInFailure } from './sign-in-failure';

/**
 * Infinity keeps a token from coming up for renewal, so a test that wants renewals overrides
 * expiresAt.
 */
const lasting = { accessToken: 'token', refreshToken: 'refresh', expiresAt: Infinity };

/** A sign-in that has its tokens, and whose request for the own contact is under way. */
async function beginSignIn(tokens: Tokens = lasting) {
  // Comes before the services are made, because timers started on the real clock would not follow
  // the advances in the tests.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  // With no renewals allowed, a single 401 is already final: the client refuses the session
  // instead of asking for another token.
  const entry = {
    core: { apiUrl: 'https://api.test' },
    plugin: { authenticationErrors: [401], maxReloginAttempts: 0 },
  };
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      {
        provide: CORE_API,
        useValue: {
          logger: { warn() {} },
          mainNavigationService: { addDefaultTab() {} },
        },
      },
      { provide: PLUGIN_CONFIGURATIONS, useValue: { core: entry, authentication: entry } },
      { provide: TranslocoService, useValue: {} },
    ],
  });
  const authentication = TestBed.inject(AuthenticationPluginApi);
  const contacts = TestBed.inject(ContactsApi);
  contacts.start();
  const heard: string[] = [];
  contacts.currentContact$.subscribe(() => heard.push('contact'));
  authentication.state$.subscribe(({ status }) => heard.push(status));
  // state$ repeats its current status to a new subscriber, so what was heard on subscribing is
  // dropped.
  heard.length = 0;

  const provider = { revoke: vi.fn(async () => {}), refresh: vi.fn() };
  // Not awaited, because login waits for the contact, the limit or a logout. Advancing by zero
  // lets the pending promises run, so that the request exists when expectOne looks for it.
  void authentication.login(provider as never, tokens, { sub: 'robin' });
  await vi.advanceTimersByTimeAsync(0);
  const request = TestBed.inject(HttpTestingController).expectOne(({ url }) => url.endsWith('/_me'));
  return { authentication, provider, request, heard };
}

// A 500 is not among the authenticationErrors, so the sign-in goes on without a contact. A 401
// fails the session before loggedIn is true, so login finds its session gone and returns without
// announcing anything.
test.each([
  [200, ['contact', 'Authenticated']],
  [500, ['Authenticated']],
  [401, ['Authentication Failed']],
])('a sign-in whose own contact is answered with %i goes on at once as %j', async (status, expected) => {
  const { request, heard } = await beginSignIn();
  request.flush(ownContact('online'), { status, statusText: 'Answered' });
  await vi.advanceTimersByTimeAsync(0);
  expect(heard).toEqual(expected);
});

test('a slow contact holds the sign-in up for a moment only, and follows it', async () => {
  const { request, heard } = await beginSignIn();
  // As long as preparationLimitMs, so the timer wins the race and the status is announced while
  // the request is still open.
  await vi.advanceTimersByTimeAsync(1500);
  request.flush(ownContact('online'));
  expect(heard).toEqual(['Authenticated', 'contact']);
});

test('a sign-in that is cancelled while it waits signs nobody in', async () => {
  const { authentication, provider, request } = await beginSignIn();
  const loggedIn = collect(authentication.loggedIn$);
  authentication.logout();
  // Well past the limit of 1500 ms, so a sign-in that went on in spite of the logout would have
  // shown by now.
  await vi.advanceTimersByTimeAsync(5000);
  expect(loggedIn).not.toContain(true);
  expect(request.cancelled).toBe(true);
  expect(provider.revoke).toHaveBeenCalledOnce();
});

test('a session that nobody uses is renewed in time, outlasts a provider out of reach, and ends with its refusal', async () => {
  const hour = 3_600_000;
  const { authentication, provider, request, heard } = await beginSignIn({ ...lasting, expiresAt: Date.now() + hour });
  request.flush(ownContact('online'));
  // The checks run only while accessToken$ has a subscriber, and start, which would subscribe, is
  // not called here.
  authentication.accessToken$.subscribe();
  await vi.advanceTimersByTimeAsync(0);
  // Left unanswered, these would be sent again, and end the session themselves.
  for (const other of TestBed.inject(HttpTestingController).match(() => true)) other.flush({ items: [] });
  heard.length = 0;

  provider.refresh.mockImplementation(async () => ({ ...lasting, expiresAt: Date.now() + hour }));
  // An hour holds 240 checks of 15 seconds. One of the last renews the token shortly before its
  // end, and the new one lasts an hour from then, so no second renewal is due yet.
  await vi.advanceTimersByTimeAsync(hour);
  expect(provider.refresh).toHaveBeenCalledOnce();

  // It wakes up before its network does.
  provider.refresh.mockRejectedValue(new SignInFailure('unavailable', ''));
  // Moves the clock without firing the timers in between, so the next check finds a token that is
  // hours past its end.
  vi.setSystemTime(Date.now() + 8 * hour);
  // Room for four checks, each of which may try the renewal anew.
  await vi.advanceTimersByTimeAsync(60_000);
  expect(provider.refresh.mock.calls.length).toBeGreaterThan(2);
  expect(heard).toEqual([]);

  provider.refresh.mockRejectedValue(new SignInFailure('expired', ''));
  await vi.advanceTimersByTimeAsync(15_000);
  expect(heard).toEqual(['Authentication Failed']);
  expect(authentication.failure()).toBe('expired');
});

// The provider refuses at the one renewal that falls due in the first minute. The service refuses
// with a 401 to the first request, and as no renewals are allowed, refresh is not called at all.
test.each([
  { who: 'the provider', lifetime: 60_000, renewals: 1 },
  { who: 'the service', lifetime: Infinity, renewals: 0 },
])('a session that $who refuses outlasts the work, whatever is requested, and ends after it', async (refusal) => {
  const tokens = { ...lasting, expiresAt: Date.now() + refusal.lifetime };
  const { authentication, provider, request, heard } = await beginSignIn(tokens);
  request.flush(ownContact('online'));
  provider.refresh.mockRejectedValue(new SignInFailure('expired', ''));
  let isAtWork = true;
  authentication.isAtWork = () => isAtWork;
  const given = collect(authentication.accessToken$);
  await vi.advanceTimersByTimeAsync(0);
  heard.length = 0;

  const failed = vi.fn();
  for (let minute = 0; minute < 3; minute++) {
    await vi.advanceTimersByTimeAsync(60_000);
    authentication.getCachedT1AuthorizedHttpClient().get('https://api.test/meetings').subscribe({ error: failed });
    await vi.advanceTimersByTimeAsync(0);
    const requests = TestBed.inject(HttpTestingController).match(({ url }) => url.endsWith('/meetings'));
    for (const sent of requests) sent.flush(null, { status: 401, statusText: 'Unauthorized' });
    // Tokens given out before the refusal do not count. From here on accessToken$ has to hold the
    // refused one back.
    if (minute === 0) given.length = 0;
  }
  expect(given).toEqual([]);
  expect(failed).toHaveBeenCalledTimes(3);
  expect(provider.refresh).toHaveBeenCalledTimes(refusal.renewals);
  expect(heard).toEqual([]);

  isAtWork = false;
  // One check is enough: it calls expire again, and now that isAtWork returns false, the refusal
  // reaches fail.
  await vi.advanceTimersByTimeAsync(15_000);
  expect(heard).toEqual(['Authentication Failed']);
  expect(authentication.failure()).toBe('expired');
});
