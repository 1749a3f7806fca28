/*
 * Renders the table and works it as a user would, by clicks and keys, then reads the cells, the
 * pager and the live region. Between them the tests cover a table that sorts and pages its own
 * records, one that leaves both to the caller, the skipping of unchanged rows, and the
 * announcements.
 */
import { screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { byId, renderView } from '../../testing/render-view';
import type { DataTableColumn } from './columns';
import { DataTable } from './data-table';

interface Row {
  id: string;
  count: number;
}

/**
 * Counts rise from 0, so a cell's number tells which record it shows.
 */
const records = (length: number): Row[] => Array.from({ length }, (_, count) => ({ id: `row-${count}`, count }));
const columns: DataTableColumn<Row>[] = [{ Header: 'Count', accessor: 'count' }];
const shown = () => screen.getAllByRole('cell').map((cell) => Number(cell.textContent));

test('sorts in two directions and pages by itself', async () => {
  const { user } = renderView(<DataTable id="t" columns={columns} data={records(60)} pageSize={25} hasPagination />);
  await user.click(screen.getByText('Count'));
  // The click sorts ascending and Enter turns that round, so the highest count of 60 records, 59,
  // leads.
  await user.keyboard('{Enter}');
  expect(shown().slice(0, 2)).toEqual([59, 58]);

  await user.click(byId('pagination-navigate-next'));
  await user.click(byId('pagination-navigate-next'));
  // Two pages of 25 are behind, which leaves ten records on the third.
  expect(byId('current-page').textContent).toBe('51 - 60');
  expect(shown()).toHaveLength(10);
  expect(byId('pagination-navigate-next')).toHaveProperty('disabled', true);

  await user.click(byId('rows-per-page-dropdown-list'));
  await user.click(byId('rows-per-page-option-100'));
  // Offset 50 rounds down to 0 for a size of 100; all records then fit on one page and the buttons
  // hide.
  expect(shown()).toHaveLength(60);
  expect(byId('pagination-navigate-next').hidden).toBe(true);
});

test('asks the caller for other pages and orders', async () => {
  const ask = vi.fn();
  // Disabling the table's own sorting doesn't affect a column sorted by the caller.
  const sortable = [{ ...columns[0], disableSortBy: true, enableBackendSorting: true, backendSortingColumn: 'n' }];
  const { user } = renderView(
    <DataTable
      id="t"
      columns={sortable}
      data={records(30)}
      dataLength={1200}
      hasPagination
      overridePagingAndSorting
      pagingAndSortingConfig={{ offset: 75, size: 25 }}
      setPagingAndSortingConfig={ask}
    />,
  );
  // All 30 records show although the size is 25: the table doesn't cut a page supplied by the
  // caller.
  expect(shown()).toHaveLength(30);
  expect(byId('pagination').textContent).toContain('76 - 100of1,200');

  await user.click(screen.getByText('Count'));
  await user.click(byId('pagination-navigate-previous'));
  await user.click(byId('rows-per-page-dropdown-list'));
  await user.click(byId('rows-per-page-option-50'));
  // The config prop never changes here, so each request starts from offset 75: one page back is
  // 50, and a size of 50 rounds 75 down to 50.
  expect(ask.mock.calls.flat()).toEqual([
    { offset: 75, size: 25, sortColumn: 'n', descending: true },
    { offset: 50, size: 25 },
    { offset: 50, size: 50 },
  ]);
});

test('new records render only the rows that differ', () => {
  const rendered: string[] = [];
  // The push records the render, and the new length it returns is what the cell shows.
  const counting: DataTableColumn<Row>[] = [{ accessor: 'count', Cell: ({ row }) => rendered.push(row.id) }];
  const table = (data: Row[]) => <DataTable id="t" columns={counting} data={data} />;
  const { rerender } = renderView(table(records(5)));
  rendered.length = 0;
  // The records are all new objects, but only the one at index 3 differs in value.
  rerender(table(records(5).with(3, { id: 'row-3', count: 99 })));
  expect(rendered).toEqual(['row-3']);
});

test('announces loading, and that nothing was found', () => {
  const table = (noResults: boolean) => (
    <DataTable id="t" columns={columns} data={[]} noResults={noResults} noResultsText="Nothing" />
  );
  const { container, rerender } = renderView(table(false));
  const announcement = () => container.querySelector('[aria-live]')?.textContent;
  // Without rows and without the flag for no results, the table counts as loading.
  expect(announcement()).toBe('Page is loading');
  rerender(table(true));
  expect([announcement(), byId('noResults').textContent]).toEqual(['Nothing', 'Nothing']);
});
