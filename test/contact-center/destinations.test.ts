/*
 * Walks the list of call destinations by keyboard, then searches it and dials one entry. Since
 * just part of the rows exists in the page, places are read from `aria-posinset` and the total
 * from `aria-setsize`, not by counting elements. The service's record of calls proves which number
 * was dialled.
 */
import { expect, test } from 'vitest';
import { accessibilityFaults } from '../support/accessibility';
import { centerOf } from '../support/contact-center';
import { openTab, startSignedIn } from '../support/signed-in';

test('a list that draws only the rows in view is walked by keyboard, and a number in it is dialled', async () => {
  const { host, service } = await startSignedIn('agent');
  const rows = host.getByRole('listbox', { name: 'Destinations' }).getByRole('option');
  const focusedPlace = () => host.evaluate(() => Number(document.activeElement?.ariaPosInSet));
  const press = async (key: string, times = 1) => {
    for (let time = 0; time < times; time++) await host.keyboard.press(key);
  };

  await openTab(host, 'contact-center');
  await host.locator('[data-qa="dial-out-button"]:enabled').press('Enter');
  await host.locator('[data-qa="destination"] [data-testid="presence-status"]').first().waitFor();
  const count = Number(await rows.first().getAttribute('aria-setsize'));
  // Makes sure the list really leaves rows out; otherwise the walk below would prove nothing.
  expect(await rows.count()).toBeLessThan(count);

  await press('Tab', 2);
  await press('ArrowUp');
  expect(await focusedPlace()).toBe(1);
  // Goes past the end on purpose. With 40 rows, 39 presses lead from the first to the last, and
  // the other two must not wrap around.
  await press('ArrowDown', count + 1);
  await expect.poll(focusedPlace).toBe(count);

  // The list keeps a tab stop when the row that had it is scrolled away.
  await press('Shift+Tab');
  await rows.last().evaluate((row) => row.closest('.ps')?.scrollTo(0, 0));
  await host.locator('[aria-posinset="1"]').waitFor();
  await host.locator('[role="option"][tabindex="0"]').waitFor();
  expect(await accessibilityFaults(host)).toEqual([]);

  await press('Shift+Tab');
  await host.keyboard.type('emeka manager');
  // Enter is pressed below without naming a row, so the search must have left a single one.
  await expect.poll(() => rows.count()).toBe(1);
  await press('Tab', 3);
  await press('Enter');
  await host.getByRole('button', { name: 'Change destination' }).waitFor();
  await press('ArrowDown');
  expect(await accessibilityFaults(host)).toEqual([]);
  await press('Tab');
  await press('Enter');
  await expect.poll(async () => JSON.stringify((await centerOf(service)).calls)).toContain('+44 7700 900016');
});
