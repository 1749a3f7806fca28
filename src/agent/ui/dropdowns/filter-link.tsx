/*
 * Draws the closed box of a dropdown from its props alone, holding no state of its own.
 * `FilterLink` picks one look for the box, then fills it with an optional label, the chosen value
 * or its default, and the arrow. When a filter count is given, `FilterCount` adds the phrase for
 * it in the language of the string table.
 */
import { css, cx } from '@emotion/css';
import { StrellIcon } from '#kit/react/icon';
import { formatNumber } from '../format/numbers';
import { AnalyticsThemeTokens } from '../theme/analytics-tokens';
import { designTokens } from '../theme/design-tokens';
import { useStringTable } from '../use-strings';
import { filterCountStrings } from './filter-link.strings';

const { colours } = designTokens;

/**
 * The order in which `cx` receives these decides which one wins. `borderless` and `stretched` come
 * after `box` and so override its height and width. The wide right padding of `box` keeps the text
 * clear of the arrow, which is positioned absolutely.
 */
const looks = {
  box: css({
    position: 'relative',
    display: 'flex',
    alignItems: 'center',
    gap: 4,
    width: 'fit-content',
    height: 32,
    padding: '0 36px 0 11px',
    borderRadius: designTokens.inputBorderRadius,
    whiteSpace: 'nowrap',
    cursor: 'pointer',
    '& > .dropdown-arrow': { position: 'absolute', right: 12, display: 'flex' },
  }),
  standard: css({
    border: `1px solid ${colours.input.borderDefault}`,
    background: colours.input.bgDefault,
    '&:hover, &[data-open="true"]': { outline: `2px solid ${colours.input.borderFocused}`, outlineOffset: -2 },
  }),
  borderless: css({
    height: 24,
    fontWeight: 500,
    '&:hover, &[data-open="true"]': { background: colours.background.hovered },
  }),
  hasSelection: css({ background: colours.background.selected }),
  disabled: css({
    border: `1px solid ${colours.input.borderDisabled}`,
    background: colours.input.bgDisabled,
    color: colours.input.textDisabled,
    cursor: 'default',
  }),
  stretched: css({ width: '100%' }),
  multi: css({ color: AnalyticsThemeTokens.analyticsPrimaryDefault }),
  short: css({ maxWidth: 40 }),
};

interface FilterCountProps {
  selected: number;
  total?: number;
  linkText?: string;
  /**
   * Drops the total from the "all" text, so "All (1,200)" becomes "All". It has no effect on a
   * partial selection.
   */
  hideCount?: boolean;
}

export function FilterCount({ selected, total = 0, linkText, hideCount }: FilterCountProps) {
  const strings = useStringTable(filterCountStrings);
  const all = hideCount ? strings.all : `${strings.all} (${formatNumber(total)})`;
  // An empty `linkText` also falls back to the numbers, such as "3 of 1,200".
  const some = linkText || `${formatNumber(selected)} ${strings.of} ${formatNumber(total)}`;
  // Nothing selected reads the same as everything selected, as with 0 or 1,200 out of 1,200.
  return <span data-testid="filter-count">{selected === total || selected === 0 ? all : some}</span>;
}

function DropdownArrow() {
  return (
    <span className="dropdown-arrow">
      <StrellIcon type="ic-chevron-down-16" />
    </span>
  );
}

interface FilterLinkProps {
  id: string;
  disabled?: boolean;
  filterText?: string;
  defaultValue?: string;
  selectedValue?: string;
  isOpen?: boolean;
  borderless?: boolean;
  stretchWidth?: boolean;
  /**
   * Takes effect only together with `borderless`, and not while disabled.
   */
  hasSelection?: boolean;
  filterCount?: number;
  totalFilters?: number;
  /**
   * Replaces the "3 of 1,200" phrase of a partial selection.
   */
  linkHeading?: string;
  concatLinkText?: boolean;
  isFilter?: boolean;
  /**
   * This and `isMultiShort` change the text only when `isFilter` is set too.
   */
  isMulti?: boolean;
  isMultiShort?: boolean;
}

/** The box of a dropdown: a label, the chosen value or a count, and an arrow. */
export function FilterLink(props: FilterLinkProps) {
  const { id, disabled = false, filterText, selectedValue, borderless, filterCount, totalFilters, isFilter } = props;
  // With both numbers present the count speaks for an absent value, so the default text is left
  // out. Otherwise "Choose" and the like would stand beside "All (1,200)".
  const isCounting = filterCount !== undefined && totalFilters !== undefined;
  const enabledLook = borderless ? cx(looks.borderless, props.hasSelection && looks.hasSelection) : looks.standard;
  return (
    <div
      id={`${id}-wrapper`}
      className={cx(looks.box, disabled ? looks.disabled : enabledLook, props.stretchWidth && looks.stretched)}
      data-qa="filterLink"
      data-qa-disabled={disabled}
      data-open={props.isOpen}
    >
      {filterText && `${filterText}: `}
      <span
        id={`${id}-selected`}
        className={cx(
          'strell-truncate',
          isFilter && props.isMulti && looks.multi,
          isFilter && props.isMultiShort && looks.short,
        )}
      >
        {isCounting ? selectedValue : (selectedValue ?? props.defaultValue)}
        {filterCount !== undefined && (
          <FilterCount
            selected={filterCount}
            total={totalFilters}
            linkText={props.linkHeading}
            hideCount={props.concatLinkText}
          />
        )}
      </span>
      <DropdownArrow />
    </div>
  );
}
