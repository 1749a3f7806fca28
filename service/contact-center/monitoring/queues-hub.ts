/*
 * Streams the state of queues, agents and calls to a supervisor. Opening a stream checks its name
 * and arguments and gives a poll, which the JSON hub calls at once and again at each change of the
 * center. Each poll remembers what it last gave and returns undefined if nothing differs, so
 * unchanged records cost no traffic. A poll that throws, for want of a permission or a queue, ends
 * its stream.
 */
import { parse } from 'valibot';
import {
  type QueueStream,
  queueStreams,
  queuesHubPath,
  type SentItem,
  type StreamArguments,
} from '#shared/contact-center/queue-monitoring';
import type { SocketRoute } from '../../http/sockets';
import type { State } from '../../state';
import type { Center } from '../center/center';
import { type Queue, serviceLevelPercent } from '../center/queue';
import type { Session } from '../center/session';
import { assistPath } from './assist';
import { jsonHub, type Poll } from './json-hub';
import { activeCalls, describeActiveCall, describeAgent, describeQueue, describeWaitingCall } from './queue-records';
import { monitoringPath } from './supervisors';

/**
 * Ties each stream's name to its own arguments and item, so a missing stream or a wrong record is
 * a type error.
 */
type Streams = { [Name in QueueStream]: (...args: StreamArguments<Name>) => () => SentItem<Name> | undefined };

/**
 * Compares by JSON text, since the records are built anew at each read and would never be the same
 * objects. The memory belongs to one opened stream, so a second one starts with a full item.
 */
function whenChanged<Item>(read: () => Item): () => Item | undefined {
  let sent: string | undefined;
  return () => {
    const item = read();
    const before = sent;
    sent = JSON.stringify(item);
    return sent === before ? undefined : item;
  };
}

/** After the first item, only what has changed: there may be thousands. */
function changedQueues(center: Center, { agent }: Session): () => SentItem<'Queues'> | undefined {
  let sent: { queues: Map<number, string>; serviceLevel: number } | undefined;
  return () => {
    const before = sent;
    const all = center.queues.map((queue) => describeQueue(queue, center, agent));
    // Keeps each queue's text under its id, to find changed, new and removed queues in one
    // comparison. If one of three queues changes, the item holds that one alone.
    const now = new Map(all.map((queue) => [queue.id, JSON.stringify(queue)]));
    const serviceLevel = serviceLevelPercent(center.queues);
    sent = { queues: now, serviceLevel };
    const queues = all.filter(({ id }) => now.get(id) !== before?.queues.get(id));
    const removedIds = [...(before?.queues.keys() ?? [])].filter((id) => !now.has(id));
    // Before the first item there is no service level to match, so even a center without queues
    // sends one.
    const isSame = queues.length + removedIds.length === 0 && serviceLevel === before?.serviceLevel;
    return isSame ? undefined : { isWhole: !before, queues, removedIds, serviceLevel };
  };
}

function streamsOf({ origin, contactCenter }: State, session: Session): Streams {
  const { center, monitoring } = contactCenter;
  const { supervisors } = monitoring;
  /** The permission is checked for every item. */
  const insideQueue = <Item>(queueId: number, read: (queue: Queue) => Item) =>
    whenChanged(() => {
      supervisors.require('queueInteractions');
      // Looked up for each item, so the stream fails once the queue is gone.
      const queue = center.queues.find(({ id, type }) => id === queueId && type === 'Voice');
      if (!queue) throw new Error(`There is no voice queue ${queueId}.`);
      return read(queue);
    });

  return {
    Supervisor: () =>
      whenChanged(() => ({ permissions: [...supervisors.permissions], assistUrl: origin + assistPath })),
    // Not wrapped in whenChanged, because it keeps its own memory to send parts.
    Queues: () => changedQueues(center, session),
    Agents: () => whenChanged(() => center.agents.filter(({ isLoggedOn }) => isLoggedOn).map(describeAgent)),
    ActiveInteractions: (queueId) =>
      insideQueue(queueId, (queue) =>
        activeCalls(center)
          .filter((call) => call.queue === queue)
          .map(describeActiveCall),
      ),
    // The limit shortens the list but not the total: with a limit of 50 and 120 waiting, 50
    // records come with a total of 120.
    WaitingInteractions: (queueId, limit) =>
      insideQueue(queueId, (queue) => ({
        interactions: queue.waiting.slice(0, limit).map((call) => describeWaitingCall(call, queue)),
        total: queue.waiting.length,
      })),
    // A session keeps its token, so this gives one item and then stays quiet until the permission
    // is withdrawn, which ends it.
    DelegationToken: () =>
      whenChanged(() => {
        supervisors.require('queueInteractions');
        return supervisors.delegate(session);
      }),
  };
}

export function queuesHub(state: State): SocketRoute {
  return jsonHub(state, monitoringPath + queuesHubPath, 'queues-hub', (session) => ({
    stream(name, args) {
      // Takes own names only; an inherited one such as "toString" would otherwise pass for a
      // stream.
      if (!Object.hasOwn(queueStreams, name)) throw new Error(`There is no stream ${name}.`);
      // The cast gives up the types of the arguments, so the schema's parse below has to vouch for
      // them.
      const open = streamsOf(state, session)[name as QueueStream] as (...args: unknown[]) => Poll;
      return open(...parse(queueStreams[name as QueueStream].arguments, args));
    },
  }));
}
