/*
 * Draws the cells of the queue table, one component for each kind of column: name, plain figure,
 * type and wait. The table hands each component the row, the value, the column id and the
 * language, and marks turns two of these into the data-qa attributes on the cell's outer span.
 * Nothing is stored here; whether a wait is exceeded comes from the row's healthy flag, not from a
 * comparison with a limit.
 */
import { css, cx } from '@emotion/css';
import { getStoredLanguage } from '../../model';
import type { QueueRow } from '../../state';
import { type DataTableCellProps, formatDurationUnits, useStringTable } from '../../ui';
import { queueStatisticsStrings } from './queue-table.strings';
import { ExceededClock, exceeding, spokenWait } from './wait-time';

type CellProps = DataTableCellProps<QueueRow>;

/**
 * The clamp needs the box display, the vertical orientation and the hidden overflow together;
 * without one of them a long name would run on past two lines. At 16px a line, a full name takes
 * 32px.
 */
const name = css({
  display: '-webkit-box',
  WebkitBoxOrient: 'vertical',
  WebkitLineClamp: 2,
  overflow: 'hidden',
  overflowWrap: 'anywhere',
  fontWeight: 600,
  // Two lines stay clear of the row's borders.
  lineHeight: '16px',
});
const figure = css({
  display: 'flex',
  flex: 1,
  justifyContent: 'flex-end',
  minWidth: 0,
  whiteSpace: 'nowrap',
  fontVariantNumeric: 'tabular-nums',
});
/** A long wait takes a second line rather than the next column's place. */
const wait = css({ textAlign: 'right', whiteSpace: 'normal', wordBreak: 'keep-all' });

const marks = ({ columnId, value }: CellProps) => ({ 'data-qa-table-cell': columnId, 'data-qa-display-value': value });

export function QueueNameCell(cell: CellProps) {
  return (
    <span className={name} title={cell.row.name} {...marks(cell)}>
      {cell.value}
    </span>
  );
}

export function QueueNumberCell(cell: CellProps) {
  return (
    <span className={figure} {...marks(cell)}>
      {cell.value}
    </span>
  );
}

export function QueueTypeCell(cell: CellProps) {
  // Exact, case-sensitive match: 'Voice' gets its translated word, while 'voice' or a type not in
  // the map is shown just as it came.
  const { voice, chat, email } = useStringTable(queueStatisticsStrings, cell.language).queueType;
  const names = new Map<unknown, string>([
    ['Voice', voice],
    ['Chat', chat],
    ['Email', email],
  ]);
  return (
    <span className="strell-truncate" {...marks(cell)}>
      {names.get(cell.value) ?? cell.value}
    </span>
  );
}

/**
 * The wait is given twice: as words in the hidden span for screen readers, and as a short duration
 * that is aria-hidden. The wait class must follow figure in cx, since the later class wins and has
 * to lift figure's nowrap. The marks get the formatted duration in place of the raw value.
 */
export function WaitTimeCell(cell: CellProps) {
  const strings = useStringTable(queueStatisticsStrings, cell.language);
  const { waitTime, healthy } = cell.row;
  const duration = formatDurationUnits(waitTime, getStoredLanguage());
  return (
    <span className={cx(figure, wait)} {...marks({ ...cell, value: duration })}>
      <span className="strell-sr-only">{`${spokenWait(waitTime, strings.seconds)} ${healthy ? '' : strings.waitTimeExceeding}`}</span>
      <span
        className={cx(!healthy && exceeding)}
        aria-hidden
        data-qa-over-wait-time={!healthy}
        data-qa-display-value={duration}
      >
        {!healthy && <ExceededClock tooltip={strings.waitTimeExceeded} />}
        {duration}
      </span>
    </span>
  );
}
