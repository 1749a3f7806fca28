/*
 * Shows the visible destinations as a virtualized listbox with a single tab stop, and offers a
 * typed phone number as a destination when nothing else is found. Scrolling that has settled
 * stores the range of rows in view, which decides whose presence is asked for and keeps the tab
 * stop inside that range. An arrow key scrolls the next row into view, marks focus as due and
 * moves the tab stop; the row that receives it then focuses itself once it is in the DOM.
 */
import type { Virtualizer } from '@tanstack/react-virtual';
import { type KeyboardEvent, memo, type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { shallowEqual } from 'react-redux';
import { StrellEmptyState } from '#kit/react/empty-state';
import { StrellIcon } from '#kit/react/icon';
import { type Destination, getDestinationKey, normalizePhoneNumber } from '../../../model';
import {
  type RootState,
  selectDestinationFilterType,
  selectDestinationSearchText,
  selectVisibleDestinations,
  useAppSelector,
} from '../../../state';
import {
  AriaLive,
  AriaRole,
  CircleLoader,
  ScrollArea,
  SectionPanel,
  useLocalizedStrings,
  VirtualizedList,
  virtualizedListDefaults,
} from '../../../ui';
import { DestinationItem } from '../item/destination-item';
import { destinationListStrings } from './list.strings';
import * as styles from './list.styles';
import { usePresenceOfRows } from './use-presence-of-rows';

const listId = 'destination-section';
const scrollOptions = { suppressScrollX: true, minScrollbarLength: 40 };
/**
 * Both ends are inclusive, so this stands for the first row and not for an empty range.
 */
const noRange = { startIndex: 0, endIndex: 0 };
const arrowSteps: Record<string, number> = { ArrowDown: 1, ArrowUp: -1 };

/**
 * When the bounds cross, the lowest wins: for an empty list clamp(0, 0, -1) gives 0.
 */
const clamp = (value: number, lowest: number, highest: number) => Math.max(lowest, Math.min(value, highest));

const selectIsLoading = ({ destinations: { phonebook, agents, secondLevelIvrs, queuesDirectory } }: RootState) =>
  [phonebook, agents, secondLevelIvrs, queuesDirectory].some(({ isLoading }) => isLoading);

interface ListProps {
  performAction: (destination: Destination) => void;
}

interface ListRowProps extends ListProps {
  destination: Destination;
  index: number;
  count: number;
  isTabStop: boolean;
  /** Set by an arrow key: the row that it leads to may not be drawn yet. */
  isFocusDue: RefObject<boolean>;
  /**
   * Makes a row that got focus by pointer or script the tab stop too, so the next arrow key starts
   * from it.
   */
  onFocus: (index: number) => void;
}

/**
 * Memoized, so moving the tab stop redraws the row that loses it and the row that gains it. This
 * holds as long as the parent passes the same performAction on each render.
 */
const ListRow = memo(({ index, count, isTabStop, isFocusDue, onFocus, ...item }: ListRowProps) => {
  const element = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    // The tab stop also moves when the list scrolls or the search changes. Without the flag, those
    // moves would pull focus out of the search box.
    if (!isTabStop || !isFocusDue.current) return;
    isFocusDue.current = false;
    element.current?.focus();
  }, [isTabStop, isFocusDue]);
  return (
    <DestinationItem
      {...item}
      ref={element}
      tabIndex={isTabStop ? 0 : -1}
      aria-posinset={index + 1}
      aria-setsize={count}
      onFocus={() => onFocus(index)}
    />
  );
});

/**
 * The number serves as id, name and sole phone number. Text that normalizes to nothing gives
 * undefined, and no row is offered.
 */
function typedNumberAsContact(searchText: string): Destination | undefined {
  const value = normalizePhoneNumber(searchText);
  if (value)
    return { id: value, name: value, numbers: [{ value, type: 'landline' }], destinationType: 'Contact Center' };
}

function NoDestinations({ text }: { text: string }) {
  const isLoading = useAppSelector(selectIsLoading);
  // The id is withheld during loading, so it marks a list that is really empty.
  return (
    <div id={isLoading ? undefined : 'filter-contact-center-empty'} className={styles.placeholder}>
      {isLoading ? (
        <CircleLoader size={32} />
      ) : (
        <StrellEmptyState image={<StrellIcon type="ic-search-24" />} title={text} />
      )}
    </div>
  );
}

export function DestinationList({ performAction }: ListProps) {
  const { strings } = useLocalizedStrings(destinationListStrings);
  const destinations = useAppSelector(selectVisibleDestinations);
  const searchText = useAppSelector(selectDestinationSearchText);
  const filterType = useAppSelector(selectDestinationFilterType);
  // State rather than a ref: the virtualized list needs its scroll element, and setting it causes
  // the render that can draw the list.
  const [container, setContainer] = useState<HTMLElement>();
  const [range, setRange] = useState(noRange);
  const [focusedIndex, setFocusedIndex] = useState(0);
  const isFocusDue = useRef(false);

  const count = destinations.length;
  // The stored index can outlast a list that got shorter: index 7 with 3 rows gives 2.
  const tabStop = clamp(focusedIndex, 0, count - 1);
  const typedNumber = count === 0 ? typedNumberAsContact(searchText) : undefined;
  // A typed number counts as one result, which keeps the placeholder away and has it announced as
  // found.
  const foundCount = typedNumber ? 1 : count;
  // The end of slice is exclusive: a range of 3 to 5 needs slice(3, 6).
  usePresenceOfRows(destinations.slice(range.startIndex, range.endIndex + 1));

  useEffect(() => {
    if (container) container.scrollTop = 0;
    setFocusedIndex(0);
  }, [container, filterType, searchText]);

  function keepSettledRange(virtualizer: Virtualizer<HTMLElement, Element>) {
    // Rows that merely pass by during a scroll are left out of the range.
    if (virtualizer.isScrolling) return;
    const { startIndex, endIndex } = virtualizer.calculateRange() ?? noRange;
    // Returning the kept object lets React skip a render when the range is the same.
    setRange((kept) => (shallowEqual(kept, { startIndex, endIndex }) ? kept : { startIndex, endIndex }));
    // A row that was scrolled away is not drawn, and would take the list's tab stop with it.
    setFocusedIndex((index) => clamp(index, startIndex, endIndex));
  }

  function moveFocus(event: KeyboardEvent) {
    const step = arrowSteps[event.key];
    // Other keys keep their usual effect, as preventDefault comes after this check.
    if (!step || !container) return;
    event.preventDefault();
    const next = clamp(tabStop + step, 0, count - 1);
    // At either end the tab stop stays put, so no row's effect would clear the flag, and a later
    // scroll would take focus.
    if (next === tabStop) return;
    const { rowSize } = virtualizedListDefaults;
    // The bounds are the scroll positions that show the whole row. With rows of 50 in a view of
    // 200, row 6 needs 150 to 300: a position of 100 becomes 150, and 200 stays. This relies on
    // rows of one fixed height.
    container.scrollTop = clamp(container.scrollTop, (next + 1) * rowSize - container.clientHeight, next * rowSize);
    isFocusDue.current = true;
    setFocusedIndex(next);
  }

  function renderRow({ index }: { index: number }) {
    const destination = destinations[index];
    const row = { index, count, isTabStop: index === tabStop, isFocusDue, performAction, onFocus: setFocusedIndex };
    // An index past the end of the list draws nothing. The key comes from the destination, so a
    // row's element isn't reused for another one that takes its place.
    return destination && <ListRow key={getDestinationKey(destination)} destination={destination} {...row} />;
  }

  return (
    <SectionPanel className={styles.panel}>
      <ScrollArea
        className={styles.scrolling}
        options={scrollOptions}
        scrollableContentId={listId}
        containerRef={setContainer}
      >
        <span className="strell-sr-only" aria-live={AriaLive.Polite}>
          {searchText && (foundCount > 0 ? `${strings.foundContacts}: ${foundCount}` : strings.nothingFound)}
        </span>
        <div
          id={listId}
          role={AriaRole.Listbox}
          aria-label={strings.destinations}
          data-qa-loaded="true"
          onKeyDown={moveFocus}
        >
          {container && (
            <VirtualizedList
              getScrollElement={() => container}
              itemsCount={count}
              itemRenderer={renderRow}
              onChange={keepSettledRange}
            />
          )}
          {typedNumber && <DestinationItem destination={typedNumber} performAction={performAction} tabIndex={0} />}
        </div>
        {foundCount === 0 && <NoDestinations text={strings.nothingFound} />}
      </ScrollArea>
    </SectionPanel>
  );
}
