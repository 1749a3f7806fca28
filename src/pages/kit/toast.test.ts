/*
 * Tests when a toast closes, on a simulated clock. `show` plays the toast's owner: it supplies the
 * item, changes its inputs and watches the trigger.
 */
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { StrellToast, type StrellToastContent, type StrellToastOptions } from './toast';

// Must precede the creation of the toast, whose first render may already start a timer.
beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

function show(options: StrellToastOptions, action?: StrellToastContent['action']) {
  const closeTrigger = new Subject<void>();
  const closed = vi.fn();
  // Counts completion, not the value before it, as the closing.
  closeTrigger.subscribe({ complete: closed });
  const fixture = TestBed.createComponent(StrellToast);
  const element: HTMLElement = fixture.nativeElement;
  // Builds new item, content and options objects each time around the same trigger, so that equal
  // but not identical items can be tried.
  const say = (text: string) => {
    fixture.componentRef.setInput('item', { closeTrigger, content: { text, action }, options: { ...options } });
    fixture.detectChanges();
  };
  const fire = (type: string) => {
    element.dispatchEvent(new Event(type));
    fixture.detectChanges();
  };
  const cover = (isCovered: boolean) => {
    fixture.componentRef.setInput('isCovered', isCovered);
    fixture.detectChanges();
  };
  // Time adds up over the calls, and a closing in any earlier one counts too.
  const closedAfter = (milliseconds: number) => {
    vi.advanceTimersByTime(milliseconds);
    return closed.mock.calls.length > 0;
  };
  say('Copied');
  return { element, say, fire, cover, closedAfter };
}

const undo = { label: 'Undo', run: vi.fn() };

// Without a timeout, a plain message leaves after 5000 ms, while an action or the kind 'dangerous'
// makes it stay. An explicit timeout overrides both, and 0 means staying.
it.each([
  [{ kind: 'default' }, undefined, true],
  [{ kind: 'default', timeout: 0 }, undefined, false],
  [{ kind: 'default' }, undo, false],
  [{ kind: 'dangerous' }, undefined, false],
  [{ kind: 'dangerous', timeout: 2000 }, undo, true],
] as const)('%j with the action %j leaves by itself: %s', (options, action, leaves) => {
  const { closedAfter } = show(options, action);
  // One millisecond short of 2000, the shortest timeout in the list.
  expect(closedAfter(1999)).toBe(false);
  expect(closedAfter(60_000)).toBe(leaves);
});

it.each([
  ['pointerenter', 'pointerleave'],
  ['focusin', 'focusout'],
])('waits from %s to %s', (enter, leave) => {
  const { fire, closedAfter } = show({ kind: 'default', timeout: 1000 });
  fire(enter);
  expect(closedAfter(60_000)).toBe(false);
  // The timer was cleared, not paused, so the full 1000 ms begin here.
  fire(leave);
  expect(closedAfter(1000)).toBe(true);
});

it('waits while it is covered', () => {
  const { cover, closedAfter } = show({ kind: 'default', timeout: 1000 });
  cover(true);
  expect(closedAfter(60_000)).toBe(false);
  cover(false);
  expect(closedAfter(1000)).toBe(true);
});

// After 900 ms the new text starts another 1000. The second 'Saved' equals the first and leaves
// the timer running, so 900 + 100 ms complete it.
it('starts its time anew only for a new message', () => {
  const { say, closedAfter } = show({ kind: 'default', timeout: 1000 });
  closedAfter(900);
  say('Saved');
  expect(closedAfter(900)).toBe(false);
  say('Saved');
  expect(closedAfter(100)).toBe(true);
});

it.each([
  ['.action', 1],
  ['[aria-label=Close]', 0],
])('closes on a click on %s', (selector, runs) => {
  const run = vi.fn();
  const { element, closedAfter } = show({ kind: 'default' }, { label: 'Undo', run });
  element.querySelector<HTMLElement>(selector)?.click();
  // No time passes, so the click itself must have closed it.
  expect(closedAfter(0)).toBe(true);
  expect(run).toHaveBeenCalledTimes(runs);
});
