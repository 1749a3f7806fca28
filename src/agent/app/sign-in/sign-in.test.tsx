import { screen } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { AdminSessionClient } from '../../backend';
import { expiryMarkKey } from '../../features/session';
import { registrationActions } from '../../state';
import { renderView } from '../../testing/render-view';
import { startScriptedProxy } from '../../testing/scripted-proxy';
import { AuthenticationRoot } from './authentication-root';
import { PhoneRegistrationPage } from './phone-registration';

afterEach(() => history.replaceState(null, '', '/'));

test.each([
  ['https://portal.example:8443/sts/x', 'tessmoor-portal.example:8443'],
  ['portal.example', 'tessmoor'],
  ['https://../admin', 'tessmoor'],
  ['https://x?scope=all', 'tessmoor'],
])('of the issuer %s only a host names the referrer', (issuer, referrer) => {
  history.replaceState(null, '', `/?${new URLSearchParams({ issuer })}`);
  expect(AdminSessionClient.setAdminReferrer()).toBe(referrer);
});

test('a portal that a link named wrongly is asked once', async () => {
  const { requests } = await startScriptedProxy((url) => ({ status: /checkSession|wrong/.test(url) ? 401 : 200 }));
  const portals = () => requests.flatMap(({ url }) => /oauth2\/([^/]+)/.exec(url)?.[1] ?? []);
  for (const [query, portal] of [
    ['?issuer=https://wrong', 'tessmoor-wrong'],
    ['', 'tessmoor'],
  ] as const) {
    history.replaceState(null, '', `/auth/sts${query}`);
    const { unmount } = renderView(<AuthenticationRoot basePath="" />);
    await screen.findByRole('button', { name: /Reload/ });
    expect(portals().at(-1)).toBe(portal);
    unmount();
  }
});

test.each([
  [String(Date.now() - 59 * 60_000), 1],
  [String(Date.now() - 61 * 60_000), 0],
  ['yesterday', 0],
])('an expiry at %s gives %i warnings, once', (mark, count) => {
  sessionStorage.setItem(expiryMarkKey, mark);
  renderView(<PhoneRegistrationPage />);
  expect(screen.queryAllByText(/session has expired/)).toHaveLength(count);
  expect(sessionStorage.getItem(expiryMarkKey)).toBeNull();
});

test('a number of two digits is registered without its blanks, and is kept when that fails', async () => {
  const { user, store, dispatch } = renderView(<PhoneRegistrationPage />);
  const registration = () => store.getState().registration.phoneNumberRegistration;
  await user.keyboard(' 4 {Enter}');
  expect(registration().isLoading).toBe(false);
  await user.keyboard('7 {Enter}');
  expect(registration()).toMatchObject({ isLoading: true, phoneNumber: '47' });
  expect(screen.getByRole('button', { name: 'Signing in' })).toHaveProperty('disabled', true);

  dispatch(registrationActions.setRegistrationFailed());
  expect(screen.getByRole('alert').textContent).toBe('Something went wrong. Please try again');
  expect(document.activeElement).toHaveProperty('value', '47');
});
