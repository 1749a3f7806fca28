import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { type ProductOptions, type RunningProduct, startProduct, type WindowReport } from '../support/product';
import { serviceOf } from '../support/service';
import { signInButton } from '../support/sign-in';

/** The product at its sign-in screen, for somebody whom no welcome tour awaits. */
export async function startSignedOut(options: ProductOptions = {}) {
  const product = await startProduct({ ...options, stored: { callMode: '"webRtc"' } });
  const host = await product.hostPage();
  await host.waitForSelector(signInButton);
  return { product, host, service: await serviceOf(product.userData) };
}

/** The main window and the login window, as far as they exist. */
export async function windowsOf(product: RunningProduct): Promise<{ main?: WindowReport; login?: WindowReport }> {
  const windows = await product.get<(WindowReport & { options: { label?: string } })[]>('windows');
  const labelled = (label: string) => windows.find(({ options }) => options.label === label);
  return { main: labelled('[MainWindow]'), login: labelled('[LoginWindow]') };
}

export async function expectOnlyMainWindow(product: RunningProduct): Promise<void> {
  await expect
    .poll(() => windowsOf(product))
    .toMatchObject({ main: { visible: true, minimized: false, skipTaskbar: false }, login: undefined });
}

export const noticeOf = (host: Page): ReturnType<typeof expect.poll<string>> =>
  expect.poll(() => host.innerText('app-sign-in-screen [role=alert]'));

export const expectPlace = (host: Page, path: string) =>
  expect.poll(() => new URL(host.url()).pathname).toContain(path);

/** Fills with what the page and the provider exchange at the token address, as lists of names and values. */
export function watchTokenRequests(host: Page): Record<string, string>[] {
  const exchanges: Record<string, string>[] = [];
  host.on('requestfinished', async (request) => {
    if (request.method() !== 'POST' || !request.url().endsWith('/token')) return;
    exchanges.push({ ...request.postDataJSON(), ...(await (await request.response())?.json()) });
  });
  return exchanges;
}
