/*
 * Tests the tab view and the scroll area where their behaviour depends on time or on earlier
 * renders. Both render again with changed props in mid-test, so each step relies on the state left
 * by the one before.
 */
import { fireEvent, screen } from '@testing-library/react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { byId, renderView } from '../../testing/render-view';
import { ScrollArea } from './scroll-area';
import { TabView, TabViewPanel } from './tab-view';

/**
 * The panels share one id, so the test can read whichever is shown.
 */
function Tabs({ names }: { names: string[] }) {
  return (
    <TabView id="v" tabs={names.map((id) => ({ id, text: id }))} ariaLabels={{ nav: 'n', tabs: 't', actions: 'a' }}>
      {names.map((id) => (
        <TabViewPanel key={id} id="panel">
          {id}
        </TabViewPanel>
      ))}
    </TabView>
  );
}

test('the arrow keys move among tabs, and the choice outlasts tabs that come and go', async () => {
  const { user, rerender } = renderView(<Tabs names={['a', 'c']} />);
  const chosen = () => [screen.getByRole('radio', { checked: true }).textContent, byId('panel').textContent];
  // The arrow wraps from a to c but moves only the focus: a stays chosen until Enter is pressed.
  await user.keyboard('{Tab}{ArrowLeft}');
  expect(chosen()).toEqual(['a', 'a']);
  // Enter chooses c, and the arrow then moves the focus back to a. After the focus leaves, the
  // single tab stop is the chosen tab again.
  await user.keyboard('{Enter}{ArrowRight}{Tab}');
  expect(screen.getAllByRole('radio').map((radio) => radio.tabIndex)).toEqual([-1, 0]);

  rerender(<Tabs names={['a', 'b', 'c']} />);
  expect(chosen()).toEqual(['c', 'c']);
  // Losing the chosen tab falls back to the first one, and c doesn't regain the choice when it
  // returns.
  rerender(<Tabs names={['a', 'b']} />);
  rerender(<Tabs names={['a', 'b', 'c']} />);
  expect(chosen()).toEqual(['a', 'a']);
});

test('a scroll area tells its latest handler of the end once in 300 ms, and not after it has gone', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const [first, second] = [vi.fn(), vi.fn()];
  const { rerender, unmount } = renderView(<ScrollArea id="s" onYReachEnd={first} />);
  const reachEnd = () => fireEvent(byId('s'), new Event('ps-y-reach-end'));

  // The two events, 200 ms apart, make one call. It is still pending when the handler is replaced,
  // so the second handler gets it and the first none.
  reachEnd();
  vi.advanceTimersByTime(200);
  reachEnd();
  rerender(<ScrollArea id="s" onYReachEnd={second} />);
  vi.advanceTimersByTime(1000);
  // Unmounting comes before the wait is over and must cancel this call.
  reachEnd();
  unmount();
  vi.advanceTimersByTime(1000);
  expect([first.mock.calls.length, second.mock.calls.length]).toEqual([0, 1]);
});
