import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import type { FileLanguage } from '#shared/languages/file-languages';
import { type ProductOptions, startProduct } from '../support/product';
import { signInButton } from '../support/sign-in';

/** The delivered texts of a language. */
export function textsOf(language: FileLanguage) {
  const file = join(import.meta.dirname, `../../src/shared/translations/host/${language}.json`);
  return JSON.parse(readFileSync(file, 'utf8'));
}

export async function buttonText(page: Page): Promise<string> {
  return (await page.innerText(signInButton)).trim();
}

/** Starts the product, and waits for its sign-in screen. */
export async function openFirstScreen(options?: ProductOptions) {
  const product = await startProduct(options);
  const page = await product.hostPage();
  await page.waitForSelector(signInButton);
  return { product, page };
}
