/*
 * Implements a select-like dropdown whose trigger shows the chosen option and whose list takes the
 * focus while it is open. The option data and the chosen id come from the caller; the state here
 * is the open flag and the id reached by arrow keys. Opening or moving changes the active index,
 * and an effect then focuses the matching row. A choice is reported through `select` and the
 * option's own action, after which the list closes. A compact variant presets the same component.
 */
import { css, cx } from '@emotion/css';
import { useMergeRefs } from '@floating-ui/react';
import {
  type AriaAttributes,
  type CSSProperties,
  type KeyboardEvent,
  type Ref,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
} from 'react';
import { AriaRole } from '../accessibility/aria';
import { consuming, onOpenKey } from '../accessibility/keys';
import { ChevronDownIcon, ChevronUpIcon } from '../controls/chevrons';
import * as styles from './combobox.styles';
import { type ComboboxItem, ComboboxOptionGroup } from './combobox-options';
import { panel } from './panel.styles';
import { StatusSwitcherTimer } from './status-switcher-timer';
import { usePressOutside } from './use-press-outside';

export interface ComboboxDropdownProps {
  /** Receives the trigger. */
  ref?: Ref<HTMLDivElement>;
  /**
   * Prefix of the DOM ids: the wrapper gets "-list" and the list itself "-options".
   */
  id: string;
  /** Groups of options. */
  data: ComboboxItem[][];
  selectedId?: string;
  placeholder?: string;
  select?: (option: ComboboxItem) => void;
  canOpen?: boolean;
  /** Whether it is open at first. */
  show?: boolean;
  /**
   * Closes the list when it turns true; staying true does not prevent a later opening.
   */
  forceCloseOptions?: boolean;
  /**
   * Runs just before a user's opening, but not for a list that starts open through `show`.
   */
  onShowDropPanel?: () => void;
  /**
   * Also runs after mounting, with the initial state.
   */
  onToggle?: (open: boolean) => void;
  useTimer?: boolean;
  hideSelectedValue?: boolean;
  hideSelectedIcon?: boolean;
  showOptionIcons?: boolean;
  outline?: boolean;
  small?: boolean;
  /** A filled trigger. */
  isSecondary?: boolean;
  isLastInGroup?: boolean;
  customClass?: string;
  width?: number;
  optionsFloat?: 'left' | 'right';
  /** The list opens upwards. */
  isBottom?: boolean;
  positionOverride?: CSSProperties['position'];
  dataQa?: string;
  role?: AriaRole;
  ariaHaspopup?: AriaAttributes['aria-haspopup'];
  triggerAriaLabel?: string;
  ariaLabelledby?: string;
  listAriaLabel?: string;
}

/**
 * Receives the raw props, so its defaults have to agree with those in `ComboboxDropdown`.
 */
function triggerLook({ canOpen = true, outline = true, isSecondary }: ComboboxDropdownProps): string | undefined {
  if (isSecondary) return canOpen ? styles.filled : styles.filledDisabled;
  // A trigger that cannot open and is not filled gets no extra look and keeps just the base style.
  if (canOpen) return outline ? styles.outlined : styles.bare;
}

/**
 * With the default static position the offsets have no effect and the list takes up room in the
 * layout; it floats once `positionOverride` is, for example, "absolute". The offset of 100% plus 4
 * pixels then leaves a small gap to the wrapper's edge.
 */
function listPlace({ positionOverride, width, optionsFloat, isBottom }: ComboboxDropdownProps): CSSProperties {
  return {
    position: positionOverride ?? 'static',
    width: width ?? '100%',
    [optionsFloat === 'left' ? 'left' : 'right']: 0,
    [isBottom ? 'bottom' : 'top']: 'calc(100% + 4px)',
  };
}

/** Owns whether its list is open and the keyboard's position in it; the chosen option is the caller's. */
export function ComboboxDropdown(props: ComboboxDropdownProps) {
  const { id, data, selectedId, canOpen = true, forceCloseOptions, isSecondary } = props;
  const [open, setOpen] = useState(Boolean(props.show));
  // An id rather than an index, so the position survives a change of the options. While it is
  // undefined the selected option counts as the position.
  const [movedTo, setMovedTo] = useState<string>();
  const wrapper = useRef<HTMLDivElement>(null);
  const trigger = useRef<HTMLDivElement>(null);
  const triggerRef = useMergeRefs([trigger, props.ref]);

  // Searches hidden options and headings too, since the trigger may show an option that is not
  // listed.
  const chosen = data.flat().find((option) => option.id === selectedId);
  const selectable = data.flat().filter((option) => !option.hide && !option.nonSelectable);
  // When neither the moved-to nor the selected id can be chosen, the search gives -1 and the first
  // option becomes active.
  const activeIndex = Math.max(
    0,
    selectable.findIndex((option) => option.id === (movedTo ?? selectedId)),
  );

  function close() {
    setOpen(false);
    // Forgetting the position makes the next opening start at the selected option again.
    setMovedTo(undefined);
  }

  function toggle() {
    // Checked before `canOpen`, so a list that is already open can still be closed after opening
    // has been disallowed.
    if (open) return close();
    if (!canOpen) return;
    props.onShowDropPanel?.();
    setOpen(true);
  }

  function choose(option: ComboboxItem) {
    // The general callback runs before the option's own action, and both run before the list
    // closes.
    props.select?.(option);
    option.action?.(option);
    close();
  }

  function onListKey(event: KeyboardEvent) {
    // Tab closes the list without sending the focus back to the trigger.
    if (event.key === 'Tab') return close();
    // Wraps at both ends. With 4 options, Down from 3 gives 4 % 4 = 0, and Up from 0 gives -1,
    // which `at` reads as the last. With no options the remainder is NaN and the id stays
    // undefined.
    const move = (step: number) => setMovedTo(selectable.at((activeIndex + step) % selectable.length)?.id);
    const leave = (option?: ComboboxItem) => {
      // The focused row is about to be unmounted, so the focus is moved to the trigger first.
      trigger.current?.focus();
      if (option) choose(option);
      else close();
    };
    const actions: Record<string, () => void> = {
      ArrowDown: () => move(1),
      ArrowUp: () => move(-1),
      Enter: () => leave(selectable[activeIndex]),
      ' ': () => leave(selectable[activeIndex]),
      Escape: leave,
    };
    // Keys outside the table are left to their default behaviour.
    const action = actions[event.key];
    if (action) consuming(action)(event);
  }

  // The effect event reads the latest `onToggle` without making it a dependency, so a new callback
  // from the caller does not cause another report.
  const reportToggle = useEffectEvent((isOpen: boolean) => props.onToggle?.(isOpen));
  useEffect(() => void reportToggle(open), [open]);

  const forceClose = useEffectEvent(close);
  useEffect(() => {
    if (forceCloseOptions) forceClose();
  }, [forceCloseOptions]);

  useEffect(() => {
    // The index fits because rows with the option role are rendered in the order of `selectable`:
    // headings carry no role and hidden options are not rendered.
    if (open) wrapper.current?.querySelectorAll<HTMLElement>('[role="option"]')[activeIndex]?.focus();
  }, [open, activeIndex]);

  usePressOutside(wrapper, open, close);

  const text = chosen?.value ?? props.placeholder ?? '';
  // With both parts hidden the trigger drops the selection block and keeps the pointer area.
  const iconOnly = props.hideSelectedValue && props.hideSelectedIcon;
  const Chevron = open ? ChevronUpIcon : ChevronDownIcon;
  const list = { selectable, activeIndex, selectedId, showIcons: props.showOptionIcons ?? true, choose };

  return (
    <div
      ref={wrapper}
      id={`${id}-list`}
      className={styles.wrapper}
      data-type="dropdown"
      data-qa={props.dataQa}
      data-qa-enabled={open}
    >
      <div
        ref={triggerRef}
        className={cx(
          styles.trigger,
          triggerLook(props),
          props.small && styles.small,
          iconOnly && styles.iconOnly,
          props.isLastInGroup && styles.lastInGroup,
        )}
        role={props.role ?? AriaRole.Combobox}
        aria-label={props.triggerAriaLabel}
        aria-labelledby={props.ariaLabelledby}
        aria-haspopup={props.ariaHaspopup ?? 'listbox'}
        aria-expanded={open}
        aria-controls={`${id}-options`}
        aria-disabled={!canOpen || undefined}
        tabIndex={canOpen ? 0 : -1}
        onClick={toggle}
        onKeyDown={onOpenKey(consuming(toggle))}
      >
        {!iconOnly && (
          <div
            id={`${id}-selected`}
            className={cx(styles.selected, props.customClass)}
            data-qa-selected={text}
            data-qa-selected-secondary={chosen?.secondaryInfo}
          >
            {!props.hideSelectedIcon && chosen?.icon}
            {!props.hideSelectedValue && <span className="strell-truncate">{text}</span>}
          </div>
        )}
        <div id={`${id}-pointer`} className={styles.pointer}>
          {props.useTimer && <StatusSwitcherTimer />}
          {(canOpen || isSecondary) && <Chevron secondary={isSecondary} disabled={!canOpen} />}
        </div>
      </div>
      {open && (
        <div
          id={`${id}-options`}
          className={cx(panel, styles.list)}
          style={listPlace(props)}
          role={AriaRole.Listbox}
          aria-label={props.listAriaLabel ?? props.triggerAriaLabel}
          aria-activedescendant={selectable.length > 0 ? `option-${activeIndex}` : undefined}
          tabIndex={-1}
          onKeyDown={onListKey}
        >
          {data.map((options, index) => (
            <ComboboxOptionGroup key={index} options={options} nextGroup={data[index + 1]} list={list} />
          ))}
        </div>
      )}
    </div>
  );
}

interface CompactDropdownProps {
  id: string;
  options: ComboboxItem[][];
  /**
   * Compared with the options' `id`, not with their `value`.
   */
  selectedValue?: string;
  triggerAriaLabel?: string;
}

const compact = css({ justifyContent: 'center', gap: 2 });

/** Its trigger shows only the icon of the chosen option. */
export function CompactDropdown({ options, selectedValue, ...props }: CompactDropdownProps) {
  // The list gets its own width, as the default of 100% would tie it to the narrow trigger. Its
  // rows go without icons, although the trigger shows one.
  return (
    <ComboboxDropdown
      {...props}
      data={options}
      selectedId={selectedValue}
      small
      positionOverride="absolute"
      width={258}
      showOptionIcons={false}
      outline={false}
      hideSelectedValue
      customClass={compact}
    />
  );
}
