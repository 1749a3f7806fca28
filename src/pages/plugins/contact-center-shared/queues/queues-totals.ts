/*
 * Adds up the figures of all queues in one pass and picks out the fullest queue and the one with
 * the longest wait.
 */
import type { MonitoredQueue } from '#shared/contact-center/queue-monitoring';

export interface QueuesTotals {
  totalQueues: number;
  waiting: number;
  exceeding: number;
  callbacks: number;
  maxCustomersQueue?: Pick<MonitoredQueue, 'id' | 'name' | 'waiting'>;
  longestWaitTimeQueue?: Pick<MonitoredQueue, 'id' | 'name' | 'minStartTime' | 'exceeding'>;
}

export function totalsOf(queues: MonitoredQueue[]): QueuesTotals {
  const totals: QueuesTotals = { totalQueues: queues.length, waiting: 0, exceeding: 0, callbacks: 0 };
  for (const queue of queues) {
    totals.waiting += queue.waiting;
    totals.exceeding += queue.exceeding;
    totals.callbacks += queue.callbacks;
    // Starting from 0 leaves this undefined when nobody waits. With 3, 5 and 5 waiting, the first
    // queue with 5 stays, as a tie does not replace it.
    if (queue.waiting > (totals.maxCustomersQueue?.waiting ?? 0)) totals.maxCustomersQueue = queue;
    // The earliest start is the longest wait. A queue without a start counts as Infinity and is
    // never chosen.
    if ((queue.minStartTime ?? Infinity) < (totals.longestWaitTimeQueue?.minStartTime ?? Infinity)) {
      totals.longestWaitTimeQueue = queue;
    }
  }
  return totals;
}
