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

const lasting = { accessToken: 'token', refreshToken: 'refresh', expiresAt: Infinity };

/** A sign-in that has its tokens, and whose request for the own contact is under way. */
async function beginSignIn(tokens: Tokens = lasting) {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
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
  heard.length = 0;

  const provider = { revoke: vi.fn(async () => {}), refresh: vi.fn() };
  void authentication.login(provider as never, tokens, { sub: 'robin' });
  await vi.advanceTimersByTimeAsync(0);
  const request = TestBed.inject(HttpTestingController).expectOne(({ url }) => url.endsWith('/_me'));
  return { authentication, provider, request, heard };
}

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
  await vi.advanceTimersByTimeAsync(1500);
  request.flush(ownContact('online'));
  expect(heard).toEqual(['Authenticated', 'contact']);
});

test('a sign-in that is cancelled while it waits signs nobody in', async () => {
  const { authentication, provider, request } = await beginSignIn();
  const loggedIn = collect(authentication.loggedIn$);
  authentication.logout();
  await vi.advanceTimersByTimeAsync(5000);
  expect(loggedIn).not.toContain(true);
  expect(request.cancelled).toBe(true);
  expect(provider.revoke).toHaveBeenCalledOnce();
});

test('a session that nobody uses is renewed in time, outlasts a provider out of reach, and ends with its refusal once it may', async () => {
  const hour = 3_600_000;
  const { authentication, provider, request, heard } = await beginSignIn({ ...lasting, expiresAt: Date.now() + hour });
  request.flush(ownContact('online'));
  let mayEnd = false;
  authentication.checkAccessToken(() => mayEnd).subscribe();
  await vi.advanceTimersByTimeAsync(0);
  // Left unanswered, these would be sent again, and end the session themselves.
  for (const other of TestBed.inject(HttpTestingController).match(() => true)) other.flush({ items: [] });
  heard.length = 0;

  provider.refresh.mockImplementation(async () => ({ ...lasting, expiresAt: Date.now() + hour }));
  await vi.advanceTimersByTimeAsync(hour);
  expect(provider.refresh).toHaveBeenCalledOnce();

  // It wakes up before its network does.
  provider.refresh.mockRejectedValue(new SignInFailure('unavailable', ''));
  vi.setSystemTime(Date.now() + 8 * hour);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(provider.refresh.mock.calls.length).toBeGreaterThan(2);
  expect(heard).toEqual([]);

  provider.refresh.mockReset().mockRejectedValue(new SignInFailure('expired', ''));
  await vi.advanceTimersByTimeAsync(hour);
  expect(provider.refresh).toHaveBeenCalledOnce();
  expect(heard).toEqual([]);
  mayEnd = true;
  await vi.advanceTimersByTimeAsync(15_000);
  expect(heard).toEqual(['Authentication Failed']);
  expect(authentication.failure()).toBe('expired');
});
