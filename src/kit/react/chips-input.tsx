/*
 * Renders a text field whose finished parts turn into removable chips. The caller owns the chips
 * and changes them in `onAdd` and `onRemove`; only the unfinished text is kept here. Typing, Enter
 * and blur go through one function, which separates finished texts from the one still being typed.
 */
import { type KeyboardEvent, useId, useRef, useState } from 'react';
import { StrellIcon } from './icon';

interface StrellChipsInputProps {
  qaIdentifier: string;
  ariaLabel: string;
  removeLabel: string;
  chips: { text: string; invalid?: boolean }[];
  error?: string;
  disabled?: boolean;
  autoFocus?: boolean;
  /** Into the texts of its chips. */
  split(text: string): string[];
  onAdd(texts: string[]): void;
  onRemove(index: number): void;
}

/** What is typed becomes a chip at a comma, a semicolon or Enter, and when the focus leaves. */
export function StrellChipsInput({
  qaIdentifier,
  ariaLabel,
  removeLabel,
  chips,
  error,
  split,
  onAdd,
  onRemove,
  ...native
}: StrellChipsInputProps) {
  const [typed, setTyped] = useState('');
  const input = useRef<HTMLInputElement>(null);
  const errorId = useId();

  // Where `split` gives `a` and `b` for `a, b`, `a` is added and `b` stays in the field. After `a,
  // b,` both are added and the field empties.
  function take(text: string): void {
    const whole = split(text);
    const last = /[,;]\s*$/.test(text) ? '' : (whole.pop() ?? '');
    // On its own it stays as it was typed, with its blanks.
    setTyped(whole.length > 0 ? last : last && text);
    if (whole.length > 0) onAdd(whole);
  }

  function onKeyDown({ key, nativeEvent, repeat }: KeyboardEvent): void {
    // During composition, Enter and Backspace belong to the input method and must not touch the
    // chips.
    if (nativeEvent.isComposing) return;
    // The added comma marks the text as finished, so that nothing is held back as still being
    // typed.
    if (key === 'Enter') take(`${typed},`);
    // Without the check for `repeat`, a Backspace held down to empty the field would go on into
    // the chips.
    if (key === 'Backspace' && !typed && !repeat && chips.length > 0) onRemove(chips.length - 1);
  }

  function remove(index: number): void {
    // The pressed button may vanish with its chip, and the focus would be lost with it.
    input.current?.focus();
    onRemove(index);
  }

  return (
    <div className="strell-field" data-qa={qaIdentifier}>
      <div className="strell-chips">
        {chips.map(({ text, invalid }, index) => (
          <span key={index} className={`strell-chip ${invalid ? 'strell-chip_invalid' : ''}`}>
            <span className="strell-truncate">{text}</span>
            <button
              type="button"
              aria-label={`${removeLabel} ${text}`}
              disabled={native.disabled}
              onClick={() => remove(index)}
            >
              <StrellIcon type="ic-close-tiny-16" />
            </button>
          </span>
        ))}
        <input
          {...native}
          ref={input}
          className="strell-chips__input"
          aria-label={ariaLabel}
          aria-invalid={Boolean(error)}
          aria-describedby={error && errorId}
          spellCheck={false}
          value={typed}
          onChange={({ currentTarget }) => take(currentTarget.value)}
          onKeyDown={onKeyDown}
          onBlur={() => take(`${typed},`)}
        />
      </div>
      {error && (
        <span id={errorId} className="strell-field__error" role="alert">
          {error}
        </span>
      )}
    </div>
  );
}
