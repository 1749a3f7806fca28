/*
 * Renders the bar above the list, with a search box and a choice of destination types. Both write
 * to the store: a chosen type at once, typed text after a pause. Until that pause ends the search
 * box shows its own local text, and afterwards the stored one.
 */
import { cx } from '@emotion/css';
import { useEffect, useRef, useState } from 'react';
import { StrellIconButton } from '#kit/react/button';
import { StrellIcon } from '#kit/react/icon';
import {
  callDestinationsActions,
  type DestinationFilterType,
  selectDestinationFilterType,
  selectDestinationSearchText,
  selectError,
  selectIsFiltering,
  useAppDispatch,
  useAppSelector,
} from '../../../state';
import { AriaRole, SegmentedControl, useLocalizedStrings } from '../../../ui';
import { destinationFilterStrings, destinationSearchStrings } from './list.strings';
import * as styles from './list.styles';

const typingPauseMs = 500;

function DestinationSearchInput() {
  const { strings } = useLocalizedStrings(destinationSearchStrings);
  const storedText = useAppSelector(selectDestinationSearchText);
  // Matters when the input mounts, as autoFocus does nothing on later renders.
  const isInError = useAppSelector((state) => selectError(state).isInError);
  const dispatch = useAppDispatch();
  // What is typed reaches the store after a pause. A text that comes there meanwhile replaces it.
  const [typed, setTyped] = useState<{ text: string; over: string }>();
  // Drops the local text as soon as the stored one differs from what it was typed over. With 'a'
  // stored and 'ab' typed, the store turning to 'ab' ends the local copy and the box still reads
  // 'ab'. Setting state during render is fine here because the condition is false on the next
  // pass.
  if (typed && typed.over !== storedText) setTyped(undefined);
  // A cleared box holds an empty string, which must win over the stored text, hence ?? and not ||.
  const text = typed?.text ?? storedText;
  const setText = (text: string) => setTyped({ text, over: storedText });
  const input = useRef<HTMLInputElement>(null);

  // Each change of text cancels the timer before it, so a quick run of keys causes one dispatch.
  // Returning to the stored text within the pause causes none.
  useEffect(() => {
    if (text === storedText) return;
    const pause = setTimeout(() => dispatch(callDestinationsActions.setSearchText(text)), typingPauseMs);
    return () => clearTimeout(pause);
  }, [text, storedText, dispatch]);

  // The button vanishes with the text, so focus is handed to the input instead of being lost. The
  // store follows after the usual pause.
  function clear() {
    setText('');
    input.current?.focus();
  }

  return (
    <div className={styles.searchBox} role={AriaRole.Search}>
      <input
        ref={input}
        id="destination-search-input"
        type="text"
        className="strell-input strell-input_large"
        placeholder={strings.searchPlaceholder}
        aria-label={strings.searchAriaLabel}
        data-skip-index="0"
        autoComplete="off"
        spellCheck={false}
        // biome-ignore lint/a11y/noAutofocus: the view was opened for searching
        autoFocus={!isInError}
        value={text}
        onChange={({ target }) => setText(target.value)}
      />
      <StrellIcon type="ic-search-16" />
      {text && (
        <StrellIconButton
          icon="ic-close-tiny-16"
          type="tertiary"
          style="neutral"
          ariaLabel={strings.buttonClear}
          onClick={clear}
        />
      )}
    </div>
  );
}

interface FilterProps {
  activeFilters: DestinationFilterType[];
}

/**
 * Options and activeType must both pass through here, or the active option isn't recognised:
 * 'Contact Center' becomes 'Contact-Center' on both sides.
 */
const optionIdOf = (type: string) => type.replaceAll(' ', '-');

function DestinationFilter({ activeFilters }: FilterProps) {
  const { strings } = useLocalizedStrings(destinationFilterStrings);
  const storedType = useAppSelector(selectDestinationFilterType);
  const dispatch = useAppDispatch();
  // The text's key is the type in lower case without its first space, as in 'contactcenter'; the
  // action keeps the type unchanged.
  const options = activeFilters.map((type) => ({
    id: optionIdOf(type),
    text: strings[type.toLowerCase().replace(' ', '') as keyof typeof destinationFilterStrings.en],
    action: () => dispatch(callDestinationsActions.setVisibleDestinationType(type)),
  }));
  return (
    <SegmentedControl
      id="destination-filter"
      ariaLabel={strings.contacts}
      options={options}
      activeType={optionIdOf(storedType)}
    />
  );
}

export function DestinationSearchAndFilter({ activeFilters }: FilterProps) {
  const isFiltering = useAppSelector(selectIsFiltering);
  return (
    <div id="search-and-filter" className={cx('strell-card', styles.bar)} data-qa-is-filtering={isFiltering}>
      <DestinationSearchInput />
      <DestinationFilter activeFilters={activeFilters} />
    </div>
  );
}
