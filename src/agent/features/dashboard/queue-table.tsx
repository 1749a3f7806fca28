/*
 * Shows the queue statistics: two metric cards above a table that lists either every queue or just
 * the unhealthy ones. Queues come from the store, the chosen filter lives in the table's own
 * state, and the rows are derived from both. The cards read the store themselves, so the filter
 * does not touch their figures.
 */
import { css } from '@emotion/css';
import { useMemo, useState } from 'react';
import { type QueueRow, selectQueues, useAppSelector } from '../../state';
import { colours, DataTable, type DataTableColumn, SegmentedControl, useLocalizedStrings } from '../../ui';
import { QueueNameCell, QueueNumberCell, QueueTypeCell, WaitTimeCell } from './queue-cells';
import { queueStatisticsStrings } from './queue-table.strings';
import { QueuesExceedingMetricCard, TotalQueuesMetricCard } from './queue-tiles';

type Filter = 'all' | 'exceeding';

const filterIds = { all: 'all-queues', exceeding: 'queues-exceeding-wait-threshold' };

/**
 * With minmax(0, 1fr) the two tiles stay equally wide, and a long queue name can't push its tile
 * beyond half the width.
 */
const tiles = css({ display: 'grid', gridTemplateColumns: 'repeat(2, minmax(0, 1fr))', gap: 20, marginBottom: 20 });
const filterRow = css({ marginBottom: 4 });
const header = css({ borderTop: 0, background: colours.background.defaultComponent, fontSize: 13 });

function columnsFor(strings: typeof queueStatisticsStrings.en): DataTableColumn<QueueRow>[] {
  // The later spread or property wins: every column starts from text, the figure columns add right
  // alignment and the number cell, and the wait column then replaces that cell with its own. In
  // the same way the name column's 3.5 overrides the width of 3.
  const text = { width: 3, disableSortBy: true };
  const figure = { ...text, rightAligned: true, Cell: QueueNumberCell };
  return [
    { ...text, Header: strings.queue, accessor: 'name', Cell: QueueNameCell, width: 3.5 },
    { ...text, Header: strings.type, accessor: 'type', Cell: QueueTypeCell },
    { ...figure, Header: strings.interactions, accessor: 'interactions' },
    { ...figure, Header: strings.waitTime, accessor: 'waitTime', Cell: WaitTimeCell },
    { ...figure, Header: strings.agents, accessor: 'agents' },
    { ...figure, Header: strings.available, accessor: 'available' },
  ];
}

export function QueueStatisticsTable({ forceFilter = 'all' }: { forceFilter?: Filter }) {
  const { strings, language } = useLocalizedStrings(queueStatisticsStrings);
  const queues = useAppSelector(selectQueues);
  // The prop just seeds the state. A new forceFilter on a mounted table does not change which rows
  // are listed.
  const [filter, setFilter] = useState(forceFilter);
  const columns = useMemo(() => columnsFor(strings), [strings]);
  // Under 'all' this is the store's own array, not a copy, so it must not be sorted or changed in
  // place. The memo keeps the filtered array the same between renders until the queues or the
  // filter change.
  const rows = useMemo(() => (filter === 'all' ? queues : queues.filter((queue) => !queue.healthy)), [queues, filter]);

  const options = [
    { id: filterIds.all, text: strings.allQueues, action: () => setFilter('all') },
    { id: filterIds.exceeding, text: strings.queuesExceeding, action: () => setFilter('exceeding') },
  ];
  // noResults tells an empty filter result from an empty list. With five healthy queues and the
  // 'exceeding' filter, no rows remain and it is true; with no queues at all it is false, although
  // the rows are empty too.
  return (
    <>
      <div id="contact-center-queues-filter" className={filterRow}>
        <SegmentedControl
          id="queues"
          ariaLabel={strings.queues}
          options={options}
          activeType={filterIds[forceFilter]}
        />
      </div>
      <DataTable
        id="queue-list"
        ariaLabel={strings.queues}
        columns={columns}
        data={rows}
        noResults={queues.length > 0 && rows.length === 0}
        noResultsText={strings.noneExceeding}
        language={language}
        pageSize={1000}
        overflowYMode
        columnMinWidth={90}
        headerClass={header}
      />
    </>
  );
}

export function QueueStatisticsPanel() {
  return (
    <>
      <div className={tiles}>
        <TotalQueuesMetricCard />
        <QueuesExceedingMetricCard />
      </div>
      <QueueStatisticsTable />
    </>
  );
}
