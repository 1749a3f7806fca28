/*
 * Puts together a data table from header cells, rows and an optional pager, with TanStack Table
 * holding the sorting and paging state. Records pass through its row models, and the resulting
 * page goes to the rows component as the original objects. When the caller takes over paging, the
 * records are shown as one ready page and the pager's requests go to the caller instead of the
 * table's state. Sorting is decided column by column: a column either sorts the records at hand or
 * asks the caller. A live region announces loading, loaded and empty states.
 */
import { cx } from '@emotion/css';
import {
  type ColumnDef,
  createPaginatedRowModel,
  createSortedRowModel,
  rowPaginationFeature,
  rowSortingFeature,
  sortFn_alphanumeric,
  sortFn_text,
  tableFeatures,
  useTable,
} from '@tanstack/react-table';
import { type CSSProperties, useEffect, useMemo } from 'react';
import { AriaLive } from '../accessibility/aria';
import { useLiveAnnouncement } from '../accessibility/use-live-announcement';
import { useStringTable } from '../use-strings';
import { type DataTableColumn, type DataTableRecord, idOf, type PagingAndSortingConfig } from './columns';
import { dataTableStrings } from './data-table.strings';
import * as styles from './data-table.styles';
import { HeaderCell } from './header-cell';
import { Pager } from './pager';
import { DataTableRows } from './rows';

/**
 * Kept outside the component so that it is the same object at each render.
 */
const features = tableFeatures({
  rowSortingFeature,
  sortedRowModel: createSortedRowModel(),
  sortFns: { alphanumeric: sortFn_alphanumeric, text: sortFn_text },
  rowPaginationFeature,
  paginatedRowModel: createPaginatedRowModel(),
});

interface Overflow {
  /** Scrolls in both directions. */
  overflowMode?: boolean;
  /** Scrolls vertically. */
  overflowYMode?: boolean;
  /** Keeps a sticky pager in the flow. */
  paginationOverride?: boolean;
  noResults?: boolean;
}

interface DataTableProps<Row> extends Overflow {
  id: string;
  /** Keep the list the same between renders: only then are unchanged rows skipped. */
  columns: DataTableColumn<Row>[];
  data: Row[];
  language?: string;
  ariaLabel?: string;
  pageSize?: number;
  pageIndex?: number;
  sortBy?: string;
  desc?: boolean;
  hasPagination?: boolean;
  stickyPagination?: boolean;
  /** `data` is one page, and the caller pages and sorts. */
  overridePagingAndSorting?: boolean;
  pagingAndSortingConfig?: PagingAndSortingConfig;
  setPagingAndSortingConfig?: (config: PagingAndSortingConfig) => void;
  /**
   * Number of records over all pages, for the pager; without it the length of the data counts.
   */
  dataLength?: number;
  noResultsText?: string;
  sortableTable?: boolean;
  showSortState?: boolean;
  headerClass?: string;
  stickyHeaderTopValue?: number;
  columnMinWidth?: number;
  shortRows?: boolean;
  disableScrollbar?: boolean;
}

function bodyLimits({ overflowMode, overflowYMode, paginationOverride, noResults }: Overflow): CSSProperties {
  // Scrolling both ways takes precedence over vertical only. A pager kept in the flow takes 37
  // pixels more from the body's height.
  if (overflowMode) return { maxHeight: `calc(100vh - ${paginationOverride ? 660 : 623}px)` };
  return overflowYMode ? { maxHeight: 'calc(100vh - 520px)', minHeight: noResults ? 0 : 56 } : {};
}

export function DataTable<Row extends DataTableRecord>(props: DataTableProps<Row>) {
  const { columns, data, language, pageSize = 25, sortBy, noResults, stickyHeaderTopValue: top } = props;
  // The caller's page is used only when both the flag and a config are given; otherwise the
  // table's own state says which page shows.
  const backend = props.overridePagingAndSorting ? props.pagingAndSortingConfig : undefined;
  const strings = useStringTable(dataTableStrings, language);

  const definitions = useMemo(
    () =>
      columns.map(
        (column): ColumnDef<typeof features, Row> => ({
          id: idOf(column),
          // A column without an accessor gets the record's id as its value, and is left unsortable
          // below.
          accessorFn: (row) => row[column.accessor ?? 'id'],
          enableSorting: Boolean(column.accessor) && !column.disableSortBy,
        }),
      ),
    [columns],
  );
  // The initial state counts only at the start, so later changes to the sort props or page index
  // don't move the table. Sorting starts ascending and then alternates, never returning to
  // unsorted, and at most two columns sort together. With manual pagination the rows aren't
  // sliced.
  const table = useTable({
    features,
    columns: definitions,
    data,
    initialState: {
      pagination: { pageIndex: props.pageIndex ?? 0, pageSize },
      sorting: sortBy && !backend ? [{ id: sortBy, desc: Boolean(props.desc) }] : [],
    },
    manualPagination: props.overridePagingAndSorting,
    enableSortingRemoval: false,
    sortDescFirst: false,
    maxMultiSortColCount: 2,
  });
  const { setPageSize } = table;
  // Carries a later change of the page size prop into the table's state, which the initial state
  // can't do.
  useEffect(() => setPageSize(pageSize), [setPageSize, pageSize]);

  // Unwrapped to the caller's records, which the row memo compares.
  const rows = table.getRowModel().rows.map((row) => row.original);
  // No rows means loading until the caller says that there are no results.
  const emptyText = noResults ? (props.noResultsText ?? '') : strings.pageIsLoading;
  const [announcement, clearAnnouncement] = useLiveAnnouncement(rows.length > 0 ? strings.pageLoaded : emptyText);

  const { pagination } = table.state;
  // Own state counts in pages and the pager in records: page index 2 with size 25 is offset 50.
  const page = backend ?? { offset: pagination.pageIndex * pagination.pageSize, size: pagination.pageSize };
  // The change is spread last and the rest of the config is kept, so turning a page preserves the
  // sort column and direction, and a new sort keeps the offset.
  const askCaller = (change: Partial<PagingAndSortingConfig>) =>
    props.setPagingAndSortingConfig?.({ ...page, ...props.pagingAndSortingConfig, ...change });
  // Needs an offset that is a multiple of the size, or the page index isn't whole. The pager keeps
  // to this by stepping a full size and rounding down when the size changes.
  const turnPage = ({ offset, size }: typeof page) => table.setPagination({ pageIndex: offset / size, pageSize: size });

  function sortingOf(column: DataTableColumn<Row>) {
    // These columns bypass the table's sorting: the state shown is what the caller put on the
    // column, and changes only when the caller passes new columns.
    if (column.enableBackendSorting) {
      return {
        sorted: Boolean(column.isBackendSorted) && (column.isBackendDesc ? ('desc' as const) : ('asc' as const)),
        // Asks for the opposite of the current direction. A column with no direction set yet asks
        // for descending first, unlike the table's own sorting.
        onSort: () => askCaller({ sortColumn: column.backendSortingColumn, descending: !column.isBackendDesc }),
      };
    }
    const own = table.getColumn(idOf(column));
    // Without a handler the header renders as plain text, with no button role, tab stop or arrow.
    return {
      sorted: own?.getIsSorted() ?? false,
      onSort: own?.getCanSort() ? own.getToggleSortingHandler() : undefined,
    };
  }

  // Set on the root so that header and rows inherit them. The row height follows the window: 56
  // pixels from a height of 800, 46 at 790, and 40 at 784 or less.
  const sizes = {
    '--column-min-width': `${props.overflowMode || props.overflowYMode ? (props.columnMinWidth ?? 150) : 1}px`,
    // In a low window the rows move closer, so that more of them show.
    '--row-height': props.shortRows ? '40px' : 'clamp(40px, 100vh - 744px, 56px)',
    '--row-padding': props.sortableTable ? 0 : '2px',
  };

  // A sticky top of 0 still counts, since the check is for undefined. Any key pressed inside the
  // table clears the announcement.
  return (
    <>
      <span className="strell-sr-only" aria-live={AriaLive.Polite}>
        {announcement}
      </span>
      <div
        id={props.id}
        className={cx(styles.table, props.overflowMode ? styles.scrollingSideways : styles.iconsOnHover)}
        style={sizes as CSSProperties}
        role="table"
        aria-label={props.ariaLabel}
        onKeyDown={clearAnnouncement}
      >
        <div className={cx(top !== undefined && styles.stickyHeader)} style={{ top }} role="rowgroup" data-qa="headers">
          <div
            className={cx(styles.headerRow, props.sortableTable && styles.sortableHeaderRow, props.headerClass)}
            role="row"
          >
            {columns.map((column) => (
              <HeaderCell
                key={idOf(column)}
                column={column}
                showSortState={props.showSortState ?? true}
                {...sortingOf(column)}
              />
            ))}
          </div>
        </div>
        <DataTableRows
          rows={rows}
          columns={columns}
          language={language}
          limits={bodyLimits(props)}
          noResults={noResults}
          noResultsText={props.noResultsText}
          disableScrollbar={props.disableScrollbar}
        />
      </div>
      {props.hasPagination && (
        <Pager
          offset={page.offset}
          size={page.size}
          total={props.dataLength ?? data.length}
          onChange={backend ? askCaller : turnPage}
          language={language}
          sticky={props.stickyPagination}
          fixed={props.stickyPagination && !props.paginationOverride}
        />
      )}
    </>
  );
}
