/*
 * Reaches an element by Tab alone and presses a key on it, without a click.
 */
import type { Locator } from 'playwright-core';

const mostTabStops = 80;

/** Presses Tab until the element has the focus. */
export async function tabTo(element: Locator): Promise<void> {
  await element.waitFor();
  // Looks before it presses, so an element that has the focus gets no Tab; 80 looks allow for 79
  // presses.
  for (let stop = 0; stop < mostTabStops; stop++) {
    if (await element.evaluate((node) => node === document.activeElement)) return;
    await element.page().keyboard.press('Tab');
  }
  throw new Error(`Tab does not reach ${element}.`);
}

export async function pressByKeyboard(element: Locator, key = 'Enter'): Promise<void> {
  await tabTo(element);
  await element.page().keyboard.press(key);
}
