/*
 * Renders the table's body: the rows, or one message in their place, inside a custom or a native
 * scroller. Each row is memoized and compares its record field by field, so an update redraws only
 * the rows whose values changed. The columns are compared by identity, so a new list redraws every
 * row.
 */
import { type CSSProperties, memo } from 'react';
import { shallowEqual } from 'react-redux';
import { ScrollArea } from '../layout/scroll-area';
import { type DataTableColumn, type DataTableRecord, idOf, sizeOf } from './columns';
import * as styles from './data-table.styles';

interface RowProps<Row> {
  row: Row;
  columns: DataTableColumn<Row>[];
  language?: string;
}

/**
 * Records must be replaced, not changed in place: the same object, or a nested one kept by
 * reference, counts as unchanged and the row isn't redrawn.
 */
function RowView<Row extends DataTableRecord>({ row, columns, language }: RowProps<Row>) {
  return (
    <div id={String(row.id)} className={styles.row} role="row" data-qa="row">
      {columns.map((column) => {
        // A column without an accessor shows the id. Null and undefined come out as an empty cell,
        // while 0 and false are printed.
        const value = row[column.accessor ?? 'id'];
        return (
          <div key={idOf(column)} className={styles.cell} style={sizeOf(column)} role="cell">
            {column.Cell ? (
              <column.Cell value={value} row={row} columnId={idOf(column)} language={language} />
            ) : (
              String(value ?? '')
            )}
          </div>
        );
      })}
    </div>
  );
}

// Compared by value: each update from the server brings new records, most of them unchanged.
const TableRow = memo(
  RowView,
  (before, now) =>
    before.columns === now.columns && before.language === now.language && shallowEqual(before.row, now.row),
) as typeof RowView;

interface DataTableRowsProps<Row> extends Omit<RowProps<Row>, 'row'> {
  /**
   * Keyed by record id, so ids must be unique within the page.
   */
  rows: Row[];
  limits: CSSProperties;
  noResults?: boolean;
  noResultsText?: string;
  disableScrollbar?: boolean;
}

export function DataTableRows<Row extends DataTableRecord>(props: DataTableRowsProps<Row>) {
  const { rows, columns, language, limits, noResults, disableScrollbar } = props;
  // A tab stop lets keyboard users focus and scroll the rows; with nothing to scroll it is left
  // out.
  const attributes = { role: 'rowgroup', 'data-qa': 'rows', tabIndex: !noResults && rows.length > 0 ? 0 : undefined };

  // The flag wins over any rows that are passed along with it.
  const content = noResults ? (
    <div id="noResults" className={styles.noResults} role="row">
      <div id="noResultsHead" role="cell" data-qa-display-value="No Results">
        {props.noResultsText}
      </div>
    </div>
  ) : (
    rows.map((row) => <TableRow key={row.id} row={row} columns={columns} language={language} />)
  );

  // The height limit sits on the outer element and the scroller shrinks to fit in it. Both
  // scrollers get the same role and tab stop.
  return (
    <div className={styles.body} style={limits}>
      {disableScrollbar ? (
        <div className={styles.scroller} {...attributes}>
          {content}
        </div>
      ) : (
        <ScrollArea id="tablerows-scrollbar" className={styles.scroller} tableMode attributes={attributes}>
          {content}
        </ScrollArea>
      )}
    </div>
  );
}
