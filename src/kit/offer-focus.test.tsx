/*
 * Checks when offerFocus gives the focus to something that has just appeared, and when it holds
 * back because the user is still typing. Each test plays a row of keys, clicks and pauses through
 * act, offers the focus to one button and looks at which element is active. Fake timers make the
 * pauses exact, and clearing up after each test ends whatever typing it left behind.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { isTextField } from './held-enter';
import { offerFocus } from './offer-focus';

const pressed = vi.fn();
/**
 * Looked up anew each time, as every test renders its own button.
 */
const appeared = () => screen.getByRole('button', { name: 'Appeared' });

beforeEach(() => {
  // The clock is faked before anything is rendered or typed.
  vi.useFakeTimers();
  pressed.mockReset();
  render(
    <>
      <button type="button" onClick={pressed}>
        Appeared
      </button>
      <button type="button">Chosen</button>
    </>,
  );
});

afterEach(() => {
  // A click ends a text, so the next test doesn't begin in the middle of one. Pending timers must
  // run out before the real clock returns.
  fireEvent.click(document.body);
  vi.runAllTimers();
  vi.useRealTimers();
});

/** A number is a pause. */
function act(steps: (string | number)[]): void {
  for (const step of steps) {
    // Read again for every step, since the step before may have moved the focus. With nothing
    // focused, the body takes the key.
    const target = document.activeElement ?? document.body;
    // A refused key has no further effect. Otherwise a blank clicks a focused button, and a single
    // character sends an input event if a text field has the focus.
    if (typeof step === 'number') vi.advanceTimersByTime(step);
    else if (step === 'click') fireEvent.click(document.body);
    else if (step === 'pasted by mouse') fireEvent.input(target);
    else if (!fireEvent.keyDown(target, { key: step })) continue;
    else if (step === ' ' && target.matches('button')) fireEvent.click(target);
    else if (step.length === 1 && isTextField(target)) fireEvent.input(target);
  }
}

// The limit is one second: 900 ms after the last key the text still goes on, at 1000 ms it is
// over. A click or Tab ends it at once.
test.each<[string, (string | number)[], boolean]>([
  ['after nothing', [], true],
  ['within a text whose field has gone', ['a', ' ', 900], false],
  ['a second after a text', ['a', 1000], true],
  ['after a click', ['a', 'click'], true],
  ['after Tab', ['a', 'Tab'], true],
])('what appears %s: %j', (_when, steps, hasFocus) => {
  act(steps);
  offerFocus(appeared());
  expect(document.activeElement === appeared()).toBe(hasFocus);
});

// The steps of the first list are played in the field, those of the second after it has gone. A
// text area with nothing but Shift pressed still withholds the focus, an input doesn't.
test.each<['input' | 'textarea', (string | number)[], (string | number)[], boolean]>([
  ['input', ['Shift'], [], true],
  ['textarea', ['Shift'], [], false],
  ['textarea', ['pasted by mouse'], [], false],
  ['textarea', ['a', 'Enter', 'click'], [5000, 'b', 5000], false],
  ['textarea', ['a'], [5000, 'click'], true],
  // As Enter clicks the button of a form.
  ['input', ['a', 'Enter', 'click'], [5000], true],
  ['input', ['Enter', 'a'], [5000], false],
])('after a focused %s with %j has gone, and %j, what appears has the focus: %s', (Field, before, after, hasFocus) => {
  const field = render(<Field aria-label="Field" />);
  screen.getByRole('textbox').focus();
  act(before);
  // The field goes while it has the focus, which then falls back to the body.
  field.unmount();
  act(after);
  offerFocus(appeared());
  expect(document.activeElement === appeared()).toBe(hasFocus);
});

test('an empty area that has gone keeps the focus from what appears then, but not from what comes later', () => {
  const area = render(<textarea />);
  screen.getByRole('textbox').focus();
  area.unmount();
  offerFocus(appeared());
  // After 2000 ms the focus is still withheld; the 1000 ms below make it 3000, and it is given.
  act([2000]);
  offerFocus(appeared());
  expect(document.activeElement).toBe(document.body);
  act([1000]);
  offerFocus(appeared());
  expect(document.activeElement).toBe(appeared());
});

// A letter typed 500 ms after the area has gone withholds the focus even 5000 ms later, until a
// click. A blank or Escape doesn't, nor does a letter that comes only after 5000 ms.
test.each<[(string | number)[], boolean]>([
  [[500, 'a', 5000], false],
  [[500, 'a', 5000, 'click'], true],
  [[500, ' ', 5000], true],
  [[500, 'Escape', 5000], true],
  [[5000, 'a', 1000], true],
])('when an empty area has gone, and then %j, what comes later has the focus: %s', (steps, hasFocus) => {
  const area = render(<textarea />);
  screen.getByRole('textbox').focus();
  area.unmount();
  offerFocus(appeared());
  act(steps);
  offerFocus(appeared());
  expect(document.activeElement === appeared()).toBe(hasFocus);
});

test('a button that was chosen by keyboard hands the focus on at once', () => {
  act(['a']);
  screen.getByRole('button', { name: 'Chosen' }).focus();
  // The blank presses the focused button, which counts as a choice and not as more text, though a
  // letter came just before.
  act([' ']);
  offerFocus(appeared());
  expect(document.activeElement).toBe(appeared());
});

test('a text that is typed at a button presses neither that nor what appears', () => {
  const chosen = screen.getByRole('button', { name: 'Chosen' });
  // Both buttons now report to the same mock, so the one check at the end covers either of them.
  chosen.addEventListener('click', pressed);
  chosen.focus();
  act(['a', ' ', 'b']);
  offerFocus(appeared());
  act([1000, ' ']);
  expect(pressed).not.toHaveBeenCalled();
});

test('a letter that chooses from a menu leaves Enter to press the choice', () => {
  const choose = vi.fn();
  render(
    <div role="menu">
      <button type="button" role="menuitem" onKeyDown={choose}>
        Delete
      </button>
    </div>,
  );
  screen.getByRole('menuitem').focus();
  act(['d', 'Enter']);
  // Both keys must reach the item; an Enter taken for part of a text would be stopped and leave
  // the count at 1.
  expect(choose).toHaveBeenCalledTimes(2);
});

// In the second row the last blank comes 2300 ms after the button appeared, but only 900 ms after
// the letter before it, so it still belongs to the text.
test.each<[string, (string | number)[], number]>([
  ['at once', [500, ' '], 0],
  ['in a text that goes on there', [500, 'a', 900, ' ', 'b', 900, ' '], 0],
  ['after a second', [1000, ' '], 1],
  ['in the pause after a text', ['a', 1000, ' '], 1],
])('a blank %s presses it: %j', (_when, steps, count) => {
  offerFocus(appeared());
  act(steps);
  expect(pressed).toHaveBeenCalledTimes(count);
});
