/*
 * Turns the queue records that the hub pushes into rows for the store, together with their total
 * and a summary of the queues that exceed their wait time. Each push replaces the whole list, and
 * a push without records empties it.
 */
import type { QueueStatusRecord } from '#shared/contact-center/hubs';
import type { HubHandlers } from '../../backend';
import { type QueueRow, type QueuesExceeding, queuesActions, selectQueues } from '../../state';

/**
 * Missing or non-numeric counts become 0, so sorting never meets NaN. A missing status counts as
 * healthy, and any value other than the two listed as exceeding.
 */
function mapQueueStatus({
  Id,
  Name,
  Type,
  Calls,
  WaitTime,
  Agents,
  Available,
  QueueStatus,
}: QueueStatusRecord): QueueRow {
  return {
    id: String(Id ?? ''),
    name: String(Name ?? ''),
    type: Type && String(Type),
    interactions: Number(Calls) || 0,
    waitTime: Number(WaitTime) || 0,
    agents: Number(Agents) || 0,
    available: Number(Available) || 0,
    healthy: !QueueStatus || QueueStatus === 'default' || QueueStatus === 'healthy',
  };
}

/** A row that has not changed stays the same object, so that it is not rendered again. */
function keepUnchanged(rows: QueueRow[], before: QueueRow[]): QueueRow[] {
  // Rows are matched by id, not position, so a reordered queue can still keep its old object.
  const known = new Map(before.map((row) => [row.id, row]));
  return rows.map((row) => {
    const old = known.get(row.id);
    return old && Object.entries(row).every(([key, value]) => old[key as keyof QueueRow] === value) ? old : row;
  });
}

function summarise(rows: QueueRow[]): QueuesExceeding {
  const exceeding = rows.filter(({ healthy }) => !healthy);
  // The sort works in place, but on the filtered copy, so the order of the rows is untouched. With
  // nothing exceeding, longest is undefined and the summary falls back to 0 and an empty name.
  const [longest] = exceeding.sort((first, second) => second.waitTime - first.waitTime);
  return {
    queuesExceeding: exceeding.length,
    longestWait: longest?.waitTime ?? 0,
    longestWaitQueueName: longest?.name ?? '',
  };
}

export const dashboardHubEvents: HubHandlers = {
  QueueHub: {
    sendQueueStatus({ store }, records?) {
      const rows = keepUnchanged((records ?? []).map(mapQueueStatus), selectQueues(store.getState()));
      store.dispatch(queuesActions.setQueues(rows));
      store.dispatch(queuesActions.setTotalQueues({ total: rows.length }));
      store.dispatch(queuesActions.setQueuesExceeding(summarise(rows)));
    },
  },
};
