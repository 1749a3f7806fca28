/*
 * The column, cell and paging shapes that the table's parts share, with two helpers that give
 * header and body cells the same key and the same width.
 */
import type { ComponentType, CSSProperties } from 'react';

export interface DataTableRecord {
  id: string | number;
}

export interface DataTableCellProps<Row, Value = Row[keyof Row]> {
  value: Value;
  row: Row;
  columnId: string;
  language?: string;
}

export interface DataTableColumn<Row> {
  /** Needed only by a column without an accessor. */
  id?: string;
  accessor?: keyof Row & string;
  Header?: string;
  Cell?: ComponentType<DataTableCellProps<Row>>;
  /** The column's share of the width. */
  width?: number;
  disableSortBy?: boolean;
  hideTitle?: boolean;
  rightAligned?: boolean;
  columnClass?: string;
  enableBackendSorting?: boolean;
  backendSortingColumn?: string;
  isBackendSorted?: boolean;
  isBackendDesc?: boolean;
}

export interface PagingAndSortingConfig {
  offset: number;
  size: number;
  sortColumn?: string;
  descending?: boolean;
}

/**
 * An explicit id wins over the accessor, which lets two columns show the same field.
 */
export const idOf = <Row>(column: DataTableColumn<Row>): string => column.id ?? column.accessor ?? '';

/**
 * Width serves as both grow factor and basis, so widths 2 and 4 share 600 pixels as 200 and 400,
 * before padding and minimum widths.
 */
export const sizeOf = ({ width = 2 }: { width?: number }): CSSProperties => ({ flex: `${width} 0 ${width}px` });
