import axe from 'axe-core';
import type { Page } from 'playwright-core';

/** The rules that a page breaks seriously, each with the elements that do. */
export async function accessibilityFaults(page: Page): Promise<string[]> {
  // Contrast is measured as painted, so not in the middle of a fade.
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await page.evaluate(axe.source);
  const { violations }: axe.AxeResults = await page.evaluate('axe.run()');
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .map(({ id, nodes }) => `${id}: ${nodes.map(({ target }) => target).join(', ')}`);
}
