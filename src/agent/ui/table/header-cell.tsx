/*
 * Renders one column header: its title, a sort arrow and a tooltip for a title that doesn't fit.
 * Whether it acts as a button depends only on the presence of a sort handler, which mouse and
 * keyboard share. The sort state itself comes from the table; the cell keeps nothing but whether
 * its title is cut off.
 */
import { cx } from '@emotion/css';
import { type SyntheticEvent, useState } from 'react';
import { StrellTooltip } from '#kit/react/tooltip';
import { AriaRole } from '../accessibility/aria';
import { onActivationKey } from '../accessibility/keys';
import { colours } from '../theme/colours';
import { type DataTableColumn, idOf, sizeOf } from './columns';
import * as styles from './data-table.styles';

interface SortingArrowIconProps {
  /** 1 points up, -1 down. */
  direction?: 1 | -1;
  active?: boolean;
  fill?: string;
}

/**
 * Draws nothing without a direction. The fill applies only to an active arrow; an inactive one
 * takes the disabled colour.
 */
export function SortingArrowIcon({ direction, active, fill = colours.icon.intense }: SortingArrowIconProps) {
  if (!direction) return null;
  return (
    <svg id="sorting-arrow-icon" className="strell-icon" width={8} height={8} viewBox="0 0 8 8" aria-hidden="true">
      <path d={direction === 1 ? 'M4 1 8 7H0Z' : 'M4 7 0 1h8Z'} fill={active ? fill : colours.icon.disabled} />
    </svg>
  );
}

interface HeaderCellProps<Row> {
  column: DataTableColumn<Row>;
  sorted: false | 'asc' | 'desc';
  /**
   * Governs only the emphasis of the title; the arrow and the aria-sort attribute show the state
   * regardless.
   */
  showSortState: boolean;
  /** Absent where the column can't be sorted. */
  onSort?: (event: SyntheticEvent) => void;
}

/**
 * The table's short names translated to the values that ARIA defines.
 */
const ariaSort = { asc: 'ascending', desc: 'descending' } as const;

export function HeaderCell<Row>({ column, sorted, showSortState, onSort }: HeaderCellProps<Row>) {
  // Measured each time the mouse enters, since the column's width may have changed; the tooltip
  // stays off while the title fits.
  const [isCutOff, setCutOff] = useState(false);
  const id = idOf(column);
  // The outer element is rendered even when the title is hidden, so the column keeps its width and
  // its header role. The arrow points up for descending and down otherwise, so an unsorted column
  // shows a pale arrow pointing down.
  return (
    <div
      id={id}
      className={styles.headerCell}
      style={sizeOf(column)}
      role="columnheader"
      aria-sort={sorted ? ariaSort[sorted] : undefined}
      data-qa-header={id}
      data-qa-display-value={column.Header}
    >
      {!column.hideTitle && (
        <>
          <StrellTooltip content={column.Header} distance={10} disableTooltip={!isCutOff}>
            <span
              className={cx(
                'strell-truncate',
                styles.title,
                column.rightAligned ? styles.rightAligned : !onSort && styles.leftAligned,
                sorted && showSortState && styles.sortedTitle,
                column.columnClass,
              )}
              role={onSort && AriaRole.Button}
              tabIndex={onSort && 0}
              data-qa={sorted ? 'sorted' : 'unsorted'}
              data-qa-direction={sorted === 'desc' ? 'up' : 'down'}
              onClick={onSort}
              onKeyDown={onSort && onActivationKey(onSort)}
              onMouseEnter={({ currentTarget }) => setCutOff(currentTarget.scrollWidth > currentTarget.clientWidth)}
            >
              {column.Header}
            </span>
          </StrellTooltip>
          {onSort && <SortingArrowIcon direction={sorted === 'desc' ? 1 : -1} active={Boolean(sorted)} />}
        </>
      )}
    </div>
  );
}
