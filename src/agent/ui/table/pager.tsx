/*
 * Shows which records are on the page and lets the user turn pages or change the page size. It
 * keeps no state of its own: each action reports a full offset and size through one callback, and
 * the display follows once new props arrive. That lets the same pager serve a table that pages
 * itself and one whose caller does.
 */
import { cx } from '@emotion/css';
import { AnalyticsButton } from '../controls/analytics-button';
import { Dropdown } from '../dropdowns/dropdown';
import { formatNumber } from '../format/numbers';
import { useStringTable } from '../use-strings';
import { dataTableStrings } from './data-table.strings';
import * as styles from './data-table.styles';

interface Page {
  /**
   * Zero-based index of the first record on the page.
   */
  offset: number;
  size: number;
}

interface PagerProps extends Page {
  total: number;
  onChange: (page: Page) => void;
  language?: string;
  sticky?: boolean;
  fixed?: boolean;
}

const pageSizes = [25, 50, 100];
const optionId = (size: number) => `rows-per-page-option-${size}`;

export function Pager({ offset, size, total, onChange, language, sticky, fixed }: PagerProps) {
  const strings = useStringTable(dataTableStrings, language);
  // At offset 25 with size 25 the result is 0, which is still a page; at offset 0 there is none
  // before.
  const hasPrevious = offset - size >= 0;
  // Strictly less, so that 75 records at offset 50 and size 25 don't offer an empty fourth page.
  const hasNext = offset + size < total;
  // Both buttons disappear when everything fits on one page; with more pages, the one that leads
  // nowhere is only disabled.
  const button = { narrow: true, secondary: sticky, tertiary: !sticky, hidden: !hasPrevious && !hasNext };
  // From offset 75, choosing 50 gives 75 - 25 = 50, and records 51 to 100 still include the 76th.
  const options = pageSizes.map((rows) => ({
    id: optionId(rows),
    value: String(rows),
    displayName: String(rows),
    // The first row shown stays on the new page.
    action: () => onChange({ size: rows, offset: offset - (offset % rows) }),
  }));

  // Both ends of the range are capped at the total: 60 records at offset 50 read 51 - 60, and an
  // empty table reads 0 - 0.
  return (
    <div id="pagination" className={cx(styles.pager, fixed && styles.fixedPager)}>
      <span
        id="rows-per-page-label"
        data-qa-label="Rows per page"
        data-qa-display-value={strings.rowsPerPage}
      >{`${strings.rowsPerPage}: `}</span>
      <Dropdown
        id="rows-per-page-dropdown"
        ariaLabelledby="rows-per-page-label"
        options={options}
        selectedValue={optionId(size)}
        language={language}
        minWidth={75}
        borderless
        popUp
      />
      <span id="current-page">{`${formatNumber(Math.min(offset + 1, total))} - ${formatNumber(Math.min(offset + size, total))}`}</span>
      <span id="pagination-of-label" data-qa-label="of" data-qa-display-value={strings.of}>
        {strings.of}
      </span>
      <span id="pagination-total-rows">{formatNumber(total)}</span>
      <AnalyticsButton
        {...button}
        id="pagination-navigate-previous"
        disabled={!hasPrevious}
        onClick={() => onChange({ size, offset: offset - size })}
      >{`< ${strings.previous}`}</AnalyticsButton>
      <AnalyticsButton
        {...button}
        id="pagination-navigate-next"
        disabled={!hasNext}
        onClick={() => onChange({ size, offset: offset + size })}
      >{`${strings.next} >`}</AnalyticsButton>
    </div>
  );
}
