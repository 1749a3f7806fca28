/*
 * Tests two controls by what the page shows: an error boundary with failing and working children,
 * and the search box driven by the keyboard alone.
 */
import { screen } from '@testing-library/react';
import { useRef, useState } from 'react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { renderView } from '../../testing/render-view';
import { ErrorBoundary } from './error-boundary';
import { SearchInput } from './search-input';

test('a failure to render stays inside its boundary', () => {
  // React also logs errors that a boundary catches, which would clutter the output of a passing
  // test.
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  onTestFinished(() => log.mockRestore());
  function Broken(): never {
    throw new Error('broken');
  }
  const { container } = renderView(
    <>
      <ErrorBoundary>
        <Broken />
      </ErrorBoundary>
      |
      <ErrorBoundary errorTemplate="Sorry">
        <Broken />
      </ErrorBoundary>
      |<ErrorBoundary>Fine</ErrorBoundary>
    </>,
  );
  // The bars part the three boundaries: the default text, the given template, and children that
  // the failures beside them leave alone.
  expect(container.textContent).toBe('Component failed to render|Sorry|Fine');
});

/**
 * Keeps the text, as the box shows only what it is given, and lends its own element as the
 * container of the options.
 */
function Search() {
  const [text, setText] = useState('');
  const results = useRef<HTMLDivElement>(null);
  return (
    <div ref={results}>
      <SearchInput
        searchString={text}
        onChange={({ target }) => setText(target.value)}
        clearSearch={() => setText('')}
        closePanel={() => {}}
        messagesContainer={results}
      />
      <button type="button" className="option">
        First
      </button>
      <button type="button" className="option">
        Last
      </button>
    </div>
  );
}

test('the search box is cleared and left by keyboard', async () => {
  const { user } = renderView(<Search />);
  // The first keys come without a click, so the box must already have the focus. Tab leads to the
  // button that clears, Enter presses it, and `x` arrives only if the focus is back in the box.
  await user.keyboard('abc{Tab}{Enter}x');
  expect(screen.getByRole('textbox')).toHaveProperty('value', 'x');
  // Up from the box wraps round to the last option.
  await user.keyboard('{ArrowUp}');
  expect(document.activeElement?.textContent).toBe('Last');
});
