import type { Page } from 'playwright-core';
import { vi } from 'vitest';
import type { AccountName } from '../../service/accounts/accounts';
import type { RunningApplication } from './application';

/** The button of the sign-in screen, in whatever language. */
export const signInButton = 'app-sign-in-screen button.sign-in';

const providerPage = '/user/sign-in/';

/** Clicks on the sign-in screen, and gives the provider's page once the login window shows. */
export async function openLoginWindow(application: RunningApplication): Promise<Page> {
  await (await application.page('/host/')).click(signInButton);
  const isShown = ({ url, visible }: { url: string; visible: boolean }) => visible && url.includes(providerPage);
  await vi.waitUntil(async () => (await application.get<Parameters<typeof isShown>[0][]>('windows')).some(isShown), {
    timeout: 45_000,
    interval: 25,
  });
  return application.page(providerPage);
}

export async function submitLogin(login: Page, name: string, password = name): Promise<void> {
  await login.fill('[name=login]', name);
  await login.fill('[name=password]', password);
  // The window closes under the submission, so playwright must not wait for its end.
  await login.$eval('form', (form) => void setTimeout(() => form.requestSubmit()));
}

/**
 * Signs in as a user does, from the sign-in screen on, and clicks through a new user's screens if they show.
 * @returns The host page, once it has left these screens.
 */
export async function signIn(application: RunningApplication, account: AccountName = 'user'): Promise<Page> {
  const host = await application.page('/host/');
  await submitLogin(await openLoginWindow(application), account);
  await host.waitForSelector('app-sign-in-screen', { state: 'detached' });
  if (await host.locator('app-tour').count()) {
    await host.click('app-tour button.next');
    await host.click('app-call-mode-selection button');
    await host.waitForSelector('app-call-mode-selection', { state: 'detached' });
  }
  return host;
}

export async function signOut(host: Page): Promise<void> {
  await host.click('.settings-tab button');
  await host.getByRole('button', { name: 'Sign out' }).click();
  await host.waitForSelector(signInButton);
}
