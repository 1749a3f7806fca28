/*
 * Renders the rows of a combobox list, group by group, as selectable options or as headings. The
 * position of an option is counted across all groups and supplies its DOM id, its tab index and
 * its place in the keyboard order. The rows hold no state: what is active or selected comes in
 * through `list`, and a click goes back out through `choose`.
 */
import { cx } from '@emotion/css';
import type { ReactNode } from 'react';
import { StrellIcon } from '#kit/react/icon';
import { AriaRole } from '../accessibility/aria';
import * as styles from './combobox.styles';
import { checkMark, row } from './panel.styles';

export interface ComboboxItem {
  id: string;
  value: string;
  icon?: ReactNode;
  /** A second line under the value. */
  secondaryInfo?: string;
  /** Not listed, but shown in the trigger when it is the chosen one. */
  hide?: boolean;
  /** A heading. */
  nonSelectable?: boolean;
  customClass?: string;
  action?: (option: ComboboxItem) => void;
}

interface ListState {
  /** The options of all groups that can be chosen; the keyboard's position counts among these. */
  selectable: ComboboxItem[];
  /**
   * An index into `selectable`, not into a group or the unfiltered data.
   */
  activeIndex: number;
  selectedId?: string;
  showIcons: boolean;
  choose(option: ComboboxItem): void;
}

function ComboboxOption({ option, list }: { option: ComboboxItem; list: ListState }) {
  const { id, value, icon, secondaryInfo, nonSelectable, customClass } = option;
  // The lookup is by object identity, so `selectable` has to hold the very objects that are
  // rendered; copies would give -1. For the groups [heading, A] and [B], `selectable` is [A, B],
  // so B gets index 1 and the id "option-1".
  const index = list.selectable.indexOf(option);
  const tabIndex = index === list.activeIndex ? 0 : -1;
  // A heading is not marked as selected even when its id equals the selected one.
  const isSelected = !nonSelectable && id === list.selectedId;
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the list handles the keys
    <div
      id={nonSelectable ? id : `option-${index}`}
      className={cx(row, nonSelectable && styles.heading, customClass)}
      data-qa="dropdown-option"
      autotest-selector={`option-value-${value}`}
      role={nonSelectable ? undefined : AriaRole.Option}
      aria-selected={nonSelectable ? undefined : isSelected}
      tabIndex={nonSelectable ? undefined : tabIndex}
      onClick={nonSelectable ? undefined : () => list.choose(option)}
    >
      {list.showIcons && icon}
      {secondaryInfo ? (
        <span className={styles.lines}>
          <span className="strell-truncate" data-qa-primary-info={value}>
            {value}
          </span>
          <span className="strell-truncate strell-caption" data-qa-secondary-info={secondaryInfo}>
            {secondaryInfo}
          </span>
        </span>
      ) : (
        <span className="strell-truncate" data-qa-value={value}>
          {value}
        </span>
      )}
      {isSelected && <StrellIcon type="ic-checkmark-16" className={checkMark} />}
    </div>
  );
}

interface ComboboxOptionGroupProps {
  options: ComboboxItem[];
  nextGroup?: ComboboxItem[];
  list: ListState;
}

export function ComboboxOptionGroup({ options, nextGroup, list }: ComboboxOptionGroupProps) {
  // A following group whose options are all hidden draws nothing, so no dividing line is wanted
  // before it.
  const isSeparated = nextGroup?.some((option) => !option.hide);
  return (
    <div className={cx(styles.group, isSeparated && styles.separated)}>
      {options.map((option) => !option.hide && <ComboboxOption key={option.id} option={option} list={list} />)}
    </div>
  );
}
