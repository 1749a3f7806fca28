/*
 * Sorts the monitored queues by a named column, with one upward comparison for each column. The
 * sort's column is a free string, so an unknown one has to be handled here.
 */
import type { MonitoredQueue } from '#shared/contact-center/queue-monitoring';

export interface QueueSort {
  active: string;
  direction?: 'asc' | 'desc';
}

export const DEFAULT_QUEUES_SORT: QueueSort = { active: 'name', direction: 'asc' };

/**
 * Numeric collation puts "Queue 2" before "Queue 10".
 */
const { compare } = new Intl.Collator(undefined, { numeric: true });

type Comparison = (a: MonitoredQueue, b: MonitoredQueue) => number;

/** Upwards means the shortest wait first, which is the latest start. */
const waitOf = ({ minStartTime }: MonitoredQueue) => -(minStartTime ?? Number.MAX_SAFE_INTEGER);

const comparisons: Record<string, Comparison> = {
  name: (a, b) => compare(a.name, b.name),
  type: (a, b) => compare(a.type, b.type),
  waiting: (a, b) => a.waiting - b.waiting,
  exceeding: (a, b) => a.exceeding - b.exceeding,
  // Starts at 1000 and 5000 give -1000 and -5000, so upwards the later start comes first. A queue
  // without a start comes before both.
  minStartTime: (a, b) => waitOf(a) - waitOf(b),
  callbacks: (a, b) => a.callbacks - b.callbacks,
  agentsLogged: (a, b) => a.agentsLogged - b.agentsLogged,
  agentsAvailable: (a, b) => a.agentsAvailable - b.agentsAvailable,
};

export const QUEUES_SORT_FIELDS = Object.keys(comparisons);

/** Equal queues keep the service's order. */
export function sortQueues(queues: MonitoredQueue[], { active, direction }: QueueSort): MonitoredQueue[] {
  // The check against the own keys keeps out inherited names such as "toString", which a plain
  // lookup would find.
  const comparison = QUEUES_SORT_FIELDS.includes(active) ? comparisons[active] : undefined;
  if (!comparison || !direction) return queues;
  // Swapping the arguments, unlike reversing the result, keeps equal queues in order. The sorted
  // copy leaves the store's array untouched.
  return queues.toSorted(direction === 'asc' ? comparison : (a, b) => comparison(b, a));
}
