import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { Home } from '../support/home';
import { startProduct } from '../support/product';
import { serviceOf } from '../support/service';

/** The product at its sign-in screen, under the local deployment with some core settings changed. */
export async function startWith(core: object) {
  const home = new Home();
  const local = JSON.parse(readFileSync(join(import.meta.dirname, '../../deployments/local.json'), 'utf8'));
  const deployment = join(home.path, 'deployment.json');
  writeFileSync(deployment, JSON.stringify({ ...local, core: { ...local.core, ...core } }));
  const product = await startProduct({ home, env: { KESSA_DEPLOYMENT: deployment } });
  return { product, host: await product.hostPage(), service: await serviceOf(product.userData) };
}

export const banners = (host: Page) => host.locator('app-frame-banner [autotest-selector]').allTextContents();

export const expectFocusOn = (host: Page, name: string) =>
  expect.poll(() => host.$eval(':focus', (element) => element.ariaLabel ?? element.textContent?.trim())).toBe(name);
