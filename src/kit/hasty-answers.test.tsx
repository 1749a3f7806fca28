/*
 * Plays quick clicks and keys against the listeners of ignoreHastyAnswers and checks which of them
 * reach the buttons. Time is a variable that the tests move by hand, and every event reads its
 * time stamp from it. The listeners are installed once and keep their state from test to test, so
 * the order of presses matters across tests as well. The cases cover a question that opens or
 * closes, a button that is replaced, one that changes its meaning, and one that stays the same.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { type ComponentProps, useState } from 'react';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { ignoreHastyAnswers } from './hasty-answers';

/**
 * It is never set back, as the listeners remember the time of the last press between tests.
 */
let now = 0;

beforeAll(ignoreHastyAnswers);
beforeEach(() => void vi.spyOn(Event.prototype, 'timeStamp', 'get').mockImplementation(() => now));

/** A key, or which click of a row of clicks it is. */
type Press = [button: string, how: string | number, laterMs?: number];

/**
 * Acts as a browser does: a key that was not refused and is Enter also clicks the button. That
 * click has no detail, so it doesn't count as the second of a row.
 */
function press([name, how, laterMs = 0]: Press): void {
  now += laterMs;
  const button = screen.getByRole('button', { name });
  if (typeof how === 'number') {
    fireEvent.mouseDown(button, { detail: how });
    fireEvent.click(button, { detail: how });
  } else if (fireEvent.keyDown(button, { key: how }) && how === 'Enter') fireEvent.click(button);
}

// The last column lists what really happened. In 'Enter again and again' the Enter at 600 ms is
// refused and doesn't restart the pause, so the one at 1200 ms counts. The letter typed at 600 ms
// does restart it, so there the Enter at 1200 ms comes too early.
test.each<[string, Press[], string[]]>([
  [
    'a double click',
    [
      ['Leave', 1],
      ['Discard', 2],
    ],
    ['asked'],
  ],
  [
    'two clicks',
    [
      ['Leave', 1],
      ['Discard', 1],
    ],
    ['asked', 'discarded'],
  ],
  [
    'a double click on the answer',
    [
      ['Leave', 1],
      ['Discard', 1],
      ['Leave', 2],
    ],
    ['asked', 'discarded'],
  ],
  [
    'two Enters',
    [
      ['Leave', 'Enter'],
      ['Discard', 'Enter'],
    ],
    ['asked'],
  ],
  [
    'Enter again and again',
    [
      ['Leave', 'Enter'],
      ['Discard', 'Enter', 600],
      ['Discard', 'Enter', 600],
    ],
    ['asked', 'discarded'],
  ],
  [
    'an Enter while the text goes on',
    [
      ['Leave', 'Enter'],
      ['Discard', 'a', 600],
      ['Discard', 'Enter', 600],
    ],
    ['asked'],
  ],
  [
    'an Enter, Tab and another',
    [
      ['Leave', 'Enter'],
      ['Leave', 'Tab'],
      ['Discard', 'Enter'],
    ],
    ['asked', 'discarded'],
  ],
])('%s', (_name, presses, expected) => {
  const done: string[] = [];
  function Page() {
    const [isAsking, setIsAsking] = useState(false);
    const become = (next: boolean) => {
      done.push(next ? 'asked' : 'discarded');
      setIsAsking(next);
    };
    return (
      <>
        <button type="button" onClick={() => become(true)}>
          Leave
        </button>
        {isAsking && (
          <div role="alertdialog">
            <button type="button" onClick={() => become(false)}>
              Discard
            </button>
          </div>
        )}
      </>
    );
  }
  render(<Page />);
  // Tab is never refused and makes the listeners take note of the dialog open now. Without it the
  // dialog of an earlier test could still be remembered, and the first Enter would be refused.
  press(['Leave', 'Tab']);
  presses.forEach(press);
  expect(done).toEqual(expected);
});

test('a double click doesn’t press the button that has taken the place of the first', () => {
  function Letters() {
    const [letter, setLetter] = useState(1);
    // The key makes React put a new element in place of the old one, so the second click meets a
    // different control.
    return (
      <button key={letter} type="button" onClick={() => setLetter(letter + 1)}>
        Close letter {letter}
      </button>
    );
  }
  render(<Letters />);
  press(['Close letter 1', 1]);
  press(['Close letter 2', 2]);
  press(['Close letter 2', 1]);
  screen.getByRole('button', { name: 'Close letter 3' });
});

// Each row changes one part of what the listeners compare: text, label, pressed state or expanded
// state.
test.each<[string, (isOn: boolean) => ComponentProps<'button'>]>([
  ['text', (isOn) => ({ children: isOn ? 'Go on break' : 'Go available' })],
  ['name', (isOn) => ({ 'aria-label': isOn ? 'Restore' : 'Maximize' })],
  ['pressed state', (isOn) => ({ 'aria-pressed': isOn })],
  ['expanded state', (isOn) => ({ 'aria-expanded': isOn })],
])('a double click doesn’t undo itself on a button that changes its %s, and a click of its own does', (_what, look) => {
  const onClick = vi.fn();
  const button = (isOn: boolean) => {
    const { children, ...attributes } = look(isOn);
    return (
      <button type="button" onClick={onClick} {...attributes}>
        <svg role="img" aria-label="Icon" />
        {children}
      </button>
    );
  };
  const { rerender } = render(button(false));
  // The events hit the icon, which is no control itself, so they must be traced up to the button.
  const icon = screen.getByRole('img');
  // A refused mousedown returns false, and then no click follows.
  const click = (detail: number) => fireEvent.mouseDown(icon, { detail }) && fireEvent.click(icon, { detail });
  click(1);
  // The service may answer only while the button is down again.
  fireEvent.mouseDown(icon, { detail: 2 });
  // The mousedown was accepted with the old meaning; the click that belongs to it now finds
  // another and is refused.
  rerender(button(true));
  fireEvent.click(icon, { detail: 2 });
  click(3);
  expect(onClick).toHaveBeenCalledTimes(1);
  // A first click is accepted whatever the meaning, and the new meaning is remembered.
  click(1);
  expect(onClick).toHaveBeenCalledTimes(2);
  rerender(button(false));
  click(2);
  expect(onClick).toHaveBeenCalledTimes(2);
  // Refused clicks don't move the time of the last press, so a full second has now passed since
  // click(1) and the third click counts.
  now += 1000;
  click(3);
  expect(onClick).toHaveBeenCalledTimes(3);
});

// The paragraph's nearest control is the tab panel, whose text is not part of its meaning. So the
// second mousedown isn't refused though the number has changed, and a double click can still
// select a word.
test('quick clicks all count on a button that stays the same, and a word can be chosen where the text changes', () => {
  const onClick = vi.fn();
  const page = (waiting: number) => (
    <section role="tabpanel">
      <button type="button" onClick={onClick}>
        Next
      </button>
      <p>{waiting} are waiting</p>
    </section>
  );
  const { rerender } = render(page(1));
  for (const detail of [1, 2, 3]) press(['Next', detail]);
  expect(onClick).toHaveBeenCalledTimes(3);

  fireEvent.mouseDown(screen.getByText(/waiting/), { detail: 1 });
  rerender(page(2));
  expect(fireEvent.mouseDown(screen.getByText(/waiting/), { detail: 2 })).toBe(true);
});
