/*
 * Checks that a held Enter or Space acts once and is repeated only in the text field where it was
 * pressed. A last test reads the pages' scripts to see that each installs the listeners.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { beforeAll, expect, test, vi } from 'vitest';
import { pressHeldKeysOnce } from './held-enter';

beforeAll(pressHeldKeysOnce);

// pressedIn receives the first keydown and heldIn the repeated one, which differ where the focus
// has moved meanwhile.
test.each([
  ['a button', 'Enter', 'button', 'button', false],
  ['a button', 'ArrowDown', 'button', 'button', true],
  ['a checkbox', ' ', 'checkbox', 'checkbox', false],
  ['a text', 'Enter', 'textbox', 'textbox', true],
  ['a text that got the focus meanwhile', 'Enter', 'button', 'textbox', false],
  ['a search field', ' ', 'searchbox', 'searchbox', true],
  // There it would search, add or send again.
  ['a search field', 'Enter', 'searchbox', 'searchbox', false],
])('held in %s, "%s" is repeated only where it writes', (_name, key, pressedIn, heldIn, isRepeated) => {
  const hear = vi.fn();
  render(
    // biome-ignore lint/a11y/noStaticElementInteractions: it only listens
    <div onKeyDown={hear}>
      <button type="button">Press</button>
      <input type="checkbox" />
      <textarea />
      <input type="search" />
    </div>,
  );
  fireEvent.keyDown(screen.getByRole(pressedIn), { key });
  expect(fireEvent.keyDown(screen.getByRole(heldIn), { key, repeat: true })).toBe(isRepeated);
  // The first press is heard in every case. A refused repetition is stopped on its way down and
  // never reaches the div.
  expect(hear).toHaveBeenCalledTimes(isRepeated ? 2 : 1);
});

test('what began in a context menu, which shows its keys to nobody, doesn’t go on in the text', () => {
  render(<textarea />);
  const text = screen.getByRole('textbox');
  fireEvent.keyDown(text, { key: 'Enter' });
  // Letting go clears the remembered field, so a repetition without a press of its own is refused
  // even in a text area.
  fireEvent.keyUp(text, { key: 'Enter' });
  expect(fireEvent.keyDown(text, { key: 'Enter', repeat: true })).toBe(false);
});

/**
 * Loads the scripts as plain text without running them. The line break in the expected string
 * demands a call that isn't indented.
 */
const starts = import.meta.glob<string>('../pages/*/main.ts', { query: '?raw', import: 'default', eager: true });
test.each(Object.entries(starts))('%s obeys it', (_path, script) => expect(script).toContain('\npressHeldKeysOnce();'));
