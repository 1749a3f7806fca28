/*
 * Renders a controlled search field with an icon and, while there is text, a clear button. The
 * text belongs to the caller, who gets edits through `onChange` and resets through `clearSearch`.
 * Vertical arrow keys pressed in the field carry the focus into the result list, which the caller
 * renders elsewhere and passes in as a ref.
 */
import { css, cx } from '@emotion/css';
import {
  type ChangeEventHandler,
  type KeyboardEvent,
  type Ref,
  type RefObject,
  useImperativeHandle,
  useRef,
} from 'react';
import { StrellIconButton } from '#kit/react/button';
import { StrellIcon } from '#kit/react/icon';
import { colours } from '../theme/colours';
import { useLocalizedStrings } from '../use-strings';
import { searchInputStrings } from './search-input.strings';

export interface SearchInputElements {
  input: HTMLInputElement | null;
  /**
   * Null while the search text is empty, because the button is not rendered then.
   */
  button: HTMLButtonElement | null;
}

interface SearchInputProps {
  ref?: Ref<SearchInputElements>;
  id?: string;
  className?: string;
  searchString: string;
  onChange: ChangeEventHandler<HTMLInputElement>;
  clearSearch(): void;
  /**
   * Called when Tab is pressed on the clear button.
   */
  closePanel?(): void;
  /** Holds the results, each with the class "option". */
  messagesContainer: RefObject<HTMLElement | null>;
}

const wrapper = css({
  position: 'relative',
  '& > input': {
    width: '100%',
    paddingInline: '32px 40px',
    border: `2px solid ${colours.border.neutral}`,
    '&:focus': { borderColor: colours.border.main },
  },
  '& > svg': { position: 'absolute', top: 13, left: 12, color: colours.icon.default },
  '& > button': { position: 'absolute', top: '50%', right: 6, translate: '0 -50%' },
});

export function SearchInput(props: SearchInputProps) {
  const { strings } = useLocalizedStrings(searchInputStrings);
  const input = useRef<HTMLInputElement>(null);
  const button = useRef<HTMLButtonElement>(null);
  // Without a dependency list the handle is rebuilt after each render, so it follows the clear
  // button as that appears and disappears.
  useImperativeHandle(props.ref, () => ({ input: input.current, button: button.current }));

  function enterResults(event: KeyboardEvent) {
    if (event.key !== 'ArrowUp' && event.key !== 'ArrowDown') return;
    // The options are read from the DOM at the key press, so they match the results on screen; a
    // container that is not mounted gives an empty list.
    const options = [...(props.messagesContainer.current?.querySelectorAll<HTMLElement>('.option') ?? [])];
    // Down enters at the top and Up at the bottom: with 5 results, `at(-1)` is the one at index 4.
    const option = options.at(event.key === 'ArrowUp' ? -1 : 0);
    if (!option) return;
    // Reached only when there is a result to focus, so with no results the arrows keep their usual
    // effect on the caret.
    event.preventDefault();
    option.focus();
  }

  function clear() {
    props.clearSearch();
    // Emptying the text removes the button that was just pressed, so the focus has to move to the
    // field or it would be lost.
    input.current?.focus();
  }

  return (
    <div className={cx(wrapper, props.className)}>
      <input
        ref={input}
        id={props.id}
        type="text"
        className="large"
        placeholder={strings.search}
        aria-label={strings.search}
        data-qa="search-input"
        // biome-ignore lint/a11y/noAutofocus: the panel around it was opened for searching
        autoFocus
        value={props.searchString}
        onChange={props.onChange}
        onKeyDown={enterResults}
      />
      <StrellIcon id="input-search-icon" type="ic-search-16" ariaLabel={strings.search} />
      {props.searchString && (
        <StrellIconButton
          ref={button}
          id="input-search-clear-btn"
          icon="ic-close-tiny-16"
          type="tertiary"
          style="neutral"
          size="tiny"
          ariaLabel={strings.buttonClear}
          onClick={clear}
          onKeyDown={({ key }) => key === 'Tab' && props.closePanel?.()}
        />
      )}
    </div>
  );
}
