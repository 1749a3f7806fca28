/*
 * Checks that the suspend dialog, left mounted over midnight, works out its offered date anew when
 * it is opened.
 */
import { screen } from '@testing-library/react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { renderView } from '../../../testing/render-view';
import { SuspendEmailDialog } from './suspend-dialog';

test('an e-mail that was opened before midnight offers the tomorrow of the day on which it is suspended', async () => {
  onTestFinished(() => void vi.useRealTimers());
  // Just Date is faked; real timers keep user events and the calendar's own timeout running.
  // Months count from 0, so 11 is December.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 11, 30, 17) });
  const { user } = renderView(<SuspendEmailDialog />);
  const offered = async () => {
    await user.click(screen.getByRole('button', { name: 'Suspend' }));
    const { value } = screen.getByRole<HTMLInputElement>('combobox', { name: 'Due date' });
    await user.click(screen.getByRole('button', { name: 'Cancel' }));
    return value;
  };
  expect(await offered()).toBe('Dec 31, 2026');
  // The date held since the first opening, December 31, is now today, so opening must replace it.
  vi.setSystemTime(new Date(2026, 11, 31, 9));
  expect(await offered()).toBe('Jan 1, 2027');
});
