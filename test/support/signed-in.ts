import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import type { AccountName } from '../../service/accounts/accounts';
import { type ProductOptions, startProduct } from './product';
import { serviceOf } from './service';
import { signIn } from './sign-in';

export const openTab = (host: Page, route: string) => host.click(`.${route}-tab .tab-selector`);

/** The texts of a tab's counter: none or one. */
export const counter = (host: Page, route: string) => host.locator(`.${route}-tab .counter`).allInnerTexts();

/** The product in its frame, with the service's events connected. */
export async function startSignedIn(account: AccountName = 'user', options: ProductOptions = {}) {
  // With a call mode there is no welcome tour.
  const product = await startProduct({ ...options, args: ['--call-mode=webRtc', ...(options.args ?? [])] });
  const service = await serviceOf(product.userData);
  const host = await signIn(product, account);
  await host.waitForSelector('app-chat-screen .strell-row');
  const probe = () => service.control('presence', { of: 'lucia', status: 'online' });
  await expect.poll(async () => (await probe()).message).not.toContain('not connected');
  return { product, service, host };
}
