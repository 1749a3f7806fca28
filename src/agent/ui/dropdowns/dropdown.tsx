/*
 * Implements a dropdown with a button-like trigger and a floating list of focusable rows. The
 * chosen value belongs to the caller, while whether the list is expanded is local state. Key
 * presses from trigger and rows bubble to the container, which handles Escape and the arrows in
 * one place; the activation keys are handled on the element itself. A choice closes the list and
 * returns the focus before the caller is told. Presses outside, and focus that moves elsewhere,
 * also close it.
 */
import { css, cx } from '@emotion/css';
import { type FocusEvent, type KeyboardEvent, type ReactNode, useRef, useState } from 'react';
import { StrellIcon } from '#kit/react/icon';
import { AriaRole } from '../accessibility/aria';
import { consuming, onActivationKey } from '../accessibility/keys';
import { ScrollArea } from '../layout/scroll-area';
import { designTokens } from '../theme/design-tokens';
import { useStringTable } from '../use-strings';
import { dropdownStrings } from './dropdown.strings';
import { FilterLink } from './filter-link';
import { checkMark, optionDividerStyle, panel, row } from './panel.styles';
import { usePressOutside } from './use-press-outside';

export interface DropdownItem<Id extends string | number = string | number> {
  id: Id;
  /**
   * Is exposed as a data attribute and plays no part in the selection, which goes by `id`.
   */
  value?: string;
  displayName: string;
  /** The box's text under `shortName`. */
  selectedName?: string;
  /** Runs in place of selecting the option. */
  action?: () => void;
  customClass?: string;
}

interface DropdownProps<Id extends string | number> {
  id: string;
  options: DropdownItem<Id>[];
  /**
   * The empty text and null match no option, so the trigger then has no chosen name to show.
   */
  selectedValue?: Id | '' | null;
  /** Gets the empty text when the choice is cleared. */
  setSelectedValue?: (id: Id | '') => void;
  /** A first row clears the choice. */
  optional?: boolean;
  language?: string;
  disabled?: boolean;
  displayName?: string;
  defaultValue?: string;
  shortName?: boolean;
  minWidth?: number;
  maxHeight?: number;
  borderless?: boolean;
  /**
   * The list then spans at least the trigger: with a `minWidth` of 200, a trigger of 150 pixels
   * gives a list of 200, and one of 320 gives 320.
   */
  stretchWidth?: boolean;
  /**
   * Aligns the right edges, so a list wider than the trigger extends to the left.
   */
  showOnLeft?: boolean;
  popUp?: boolean;
  /**
   * Sets the initial state; the list can be closed afterwards like any other.
   */
  forceExpanded?: boolean;
  /** The id of the field's label, which is read before the value. */
  ariaLabelledby?: string;
  /**
   * Replaces the default `FilterLink` inside the trigger.
   */
  children?: ReactNode;
}

const outer = css({ position: 'relative', display: 'inline-block', minWidth: 0, verticalAlign: 'middle' });
const stretched = css({ display: 'block', width: '100%' });
const triggerStyle = css({ borderRadius: designTokens.inputBorderRadius, outlineOffset: -1 });
/**
 * The scroll margin keeps 8 pixels free around the list when `reveal` scrolls to it. As `reveal`
 * is one constant function, React calls it when the list mounts and not on each render, so
 * scrolling by the user is not undone.
 */
const floating = css({ position: 'absolute', zIndex: 1000, maxWidth: 'max(100%, 400px)', padding: 4, scrollMargin: 8 });
const clearing = css({ marginBottom: 4, color: designTokens.colours.text.muted });

/** At the foot of a scrolling form, the list would open out of sight. */
const reveal = (list: HTMLElement | null) => list?.scrollIntoView({ block: 'nearest' });

/**
 * The clearing row has an empty id, for which the DOM attribute is left out.
 */
function DropdownOption({ option, selected, choose }: { option: DropdownItem; selected: boolean; choose: () => void }) {
  return (
    <div
      id={String(option.id) || undefined}
      className={cx(row, option.customClass)}
      role={AriaRole.Option}
      aria-selected={selected}
      tabIndex={0}
      data-qa="dropdown-option"
      data-qa-selected={selected}
      data-qa-name={option.value}
      data-qa-display-value={option.displayName}
      onClick={choose}
      onKeyDown={onActivationKey(consuming(choose))}
    >
      <span className="strell-truncate" title={option.displayName}>
        {option.displayName}
      </span>
      {selected && <StrellIcon type="ic-checkmark-16" className={checkMark} />}
    </div>
  );
}

/** A single choice in which every row is a tab stop. */
export function Dropdown<Id extends string | number>(props: DropdownProps<Id>) {
  const { id, options, optional, disabled, stretchWidth, minWidth = 200, maxHeight = 200 } = props;
  const strings = useStringTable(dropdownStrings, props.language);
  const [expanded, setExpanded] = useState(Boolean(props.forceExpanded));
  const container = useRef<HTMLDivElement>(null);
  const trigger = useRef<HTMLDivElement>(null);
  usePressOutside(container, expanded, () => setExpanded(false));

  // Compared strictly, so the number 1 does not match the text "1".
  const chosen = options.find((option) => option.id === props.selectedValue);
  // Carries the empty id that `setSelectedValue` receives on clearing. The divider is added when
  // there are options below to set it apart from.
  const none: DropdownItem<''> = {
    id: '',
    value: '',
    displayName: strings.none,
    customClass: cx(clearing, options.length > 0 && optionDividerStyle),
  };
  const rows = optional ? [none, ...options] : options;

  function toggle() {
    // An empty list cannot be opened, but an optional one has at least its clearing row.
    if (!disabled && rows.length > 0) setExpanded(!expanded);
  }

  function choose(option: DropdownItem<Id | ''>) {
    // Closing and refocusing come first, so an action that moves the focus elsewhere is not
    // overruled by the trigger.
    setExpanded(false);
    trigger.current?.focus();
    if (option.action) option.action();
    else props.setSelectedValue?.(option.id);
  }

  // Handles the arrows for the whole container, whether the trigger or a row has the focus.
  function moveByArrow(event: KeyboardEvent) {
    // Keys other than the two arrows give undefined and are ignored.
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    if (!step) return;
    // Keeps the page or the list from scrolling along with the move.
    event.preventDefault();
    // The first arrow press just opens the list and leaves the focus on the trigger; the next one
    // enters the rows.
    if (!expanded) return toggle();
    const rows = [...event.currentTarget.querySelectorAll<HTMLElement>('[role="option"]')];
    // Gives -1 while the focus is on the trigger.
    const focused = rows.indexOf(document.activeElement as HTMLElement);
    // With nothing chosen this is the first row, which is the clearing row when the choice is
    // optional.
    const selected = rows.find((row) => row.ariaSelected === 'true') ?? rows[0];
    // Movement stops at the ends instead of wrapping: with 3 rows, Down from 2 looks up `rows[3]`
    // and Up from 0 looks up `rows[-1]`, both undefined, so the focus stays put.
    (focused < 0 ? selected : rows[focused + step])?.focus();
  }

  function closeOnEscape(event: KeyboardEvent) {
    // With the list closed, Escape is left untouched for whatever surrounds the dropdown.
    if (event.key !== 'Escape' || !expanded) return;
    // A dialog around it stays open.
    event.preventDefault();
    setExpanded(false);
    // The focused row disappears with the list, so the trigger takes the focus back.
    trigger.current?.focus();
  }

  /** The open list would cover the field to which Tab leads. */
  function closeBehindFocus({ relatedTarget, currentTarget }: FocusEvent) {
    // There is no related target when the window loses focus or a press lands on something
    // unfocusable; the list then stays open here, and `usePressOutside` deals with presses.
    if (relatedTarget && !currentTarget.contains(relatedTarget)) setExpanded(false);
  }

  return (
    <div
      ref={container}
      id={id}
      className={cx(outer, stretchWidth && stretched)}
      onKeyDown={(event) => {
        // Both handlers see each key, but they respond to different ones, so at most one acts.
        closeOnEscape(event);
        moveByArrow(event);
      }}
      onBlur={closeBehindFocus}
    >
      <div
        ref={trigger}
        id={`${id}-list`}
        className={triggerStyle}
        role={AriaRole.Button}
        aria-haspopup="listbox"
        aria-expanded={expanded}
        aria-disabled={disabled || undefined}
        aria-labelledby={props.ariaLabelledby && `${props.ariaLabelledby} ${id}-list`}
        tabIndex={disabled ? -1 : 0}
        onClick={toggle}
        onKeyDown={onActivationKey(consuming(toggle))}
      >
        {props.children ?? (
          <FilterLink
            id={id}
            disabled={disabled}
            filterText={props.displayName}
            defaultValue={props.defaultValue}
            selectedValue={props.shortName ? chosen?.selectedName : chosen?.displayName}
            isOpen={expanded}
            borderless={props.borderless}
            stretchWidth={stretchWidth}
          />
        )}
      </div>
      {expanded && (
        <div
          ref={reveal}
          id={`${id}-options`}
          className={cx(panel, floating)}
          style={{
            minWidth: stretchWidth ? `max(100%, ${minWidth}px)` : minWidth,
            [props.showOnLeft ? 'right' : 'left']: 0,
            [props.popUp ? 'bottom' : 'top']: 'calc(100% + 4px)',
          }}
          role={AriaRole.Listbox}
          aria-labelledby={props.ariaLabelledby ?? `${id}-list`}
        >
          <ScrollArea className={css({ minHeight: 33, maxHeight })}>
            {rows.map((option) => (
              <DropdownOption
                key={option.id}
                option={option}
                selected={option === chosen}
                choose={() => choose(option)}
              />
            ))}
          </ScrollArea>
        </div>
      )}
    </div>
  );
}
