/*
 * Tells each session how the queues of its agent are doing. The figures are worked out from the
 * center at the moment of sending and nothing is kept, so every call sends full records rather
 * than differences.
 */
import type { QueueStatusRecord } from '#shared/contact-center/hubs';
import type { Center } from '../center/center';
import type { Queue } from '../center/queue';

function statusOf(center: Center, queue: Queue): QueueStatusRecord {
  const agents = center.agentsIn(queue);
  return {
    Id: queue.id,
    Name: queue.name,
    Type: queue.type,
    Calls: queue.waiting.length,
    WaitTime: String(queue.longestWaitSeconds),
    Agents: agents.length,
    Available: agents.filter(({ isAvailable }) => isAvailable).length,
    QueueStatus: queue.exceeding > 0 ? 'exceeded' : 'healthy',
  };
}

/** Every agent gets the own queues. */
export function sendQueueStatus(center: Center): void {
  for (const session of center.sessions) {
    const records = [...session.agent.queues].map((queue) => statusOf(center, queue));
    session.tell('QueueHub', 'sendQueueStatus', records);
  }
}
