/*
 * Checks on which side the list opens around the limit of its width, and that a choice reaches the
 * callback once.
 */
import { screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { AgentStatus, statusOption } from '../../model';
import { renderView } from '../../testing/render-view';
import { InteractionStatusSwitcher } from './interaction-status-switcher';

// With a list of 300 and a margin of 24, an end at 324 leaves exactly 300, which isn't more than
// the width; 325 leaves 301.
test.each([
  [324, 'left'],
  [325, 'right'],
] as const)('beside a button that ends at %i px it opens from the %s', async (end, side) => {
  const container = document.createElement('div');
  // Set by hand, because the test DOM does no layout.
  container.getBoundingClientRect = () => new DOMRect(end - 200, 0, 200, 40);
  const choose = vi.fn();
  const { user } = renderView(
    <InteractionStatusSwitcher canSwitch setStatusAndSaveState={choose} container={{ current: container }} />,
  );

  await user.click(screen.getByLabelText('Show other actions'));
  expect(screen.getByLabelText('Close interaction and set status to').style[side]).toBe('0px');
  await user.click(screen.getByText('Busy on break'));
  expect(choose.mock.calls).toEqual([[statusOption(AgentStatus.BusyOnBreak)]]);
});
