import * as v from 'valibot';
import { maybe } from '../values/maybe';

/** Below `monitoringHubUrl`. */
export const queuesHubPath = '/v7/hub/queues';

export const supervisorPermissions = ['queueInteractions', 'agentsInHierarchy'] as const;
export type SupervisorPermission = (typeof supervisorPermissions)[number];

// The service leaves out what it has no value for, or sends null. Points in time are milliseconds since the epoch.

const count = v.nullish(v.number(), 0);
const text = v.nullish(v.string(), '');
const flag = v.nullish(v.boolean(), false);

const monitoredQueue = v.object({
  id: v.number(),
  name: text,
  type: text,
  waiting: count,
  /** Of the waiting, those who have waited longer than the queue allows. */
  exceeding: count,
  /** The start of the longest current wait. */
  minStartTime: maybe(v.number()),
  callbacks: count,
  agentsLogged: count,
  agentsAvailable: count,
  /** The supervisor works in this queue. */
  joinLeaveState: flag,
});
export type MonitoredQueue = v.InferOutput<typeof monitoredQueue>;

const monitoredAgent = v.object({
  /** Names the agent's session towards supervisors. Unlike the session's own id, it is no credential. */
  sessionId: v.string(),
  name: text,
  title: text,
  team: text,
  status: text,
  activity: maybe(v.string()),
  statusStartTime: maybe(v.number()),
  queueIds: v.nullish(v.array(v.number()), []),
});
export type MonitoredAgent = v.InferOutput<typeof monitoredAgent>;

const call = {
  interactionId: v.string(),
  callingNumber: maybe(v.string()),
  interactionThresholdMs: maybe(v.number()),
};

const activeVoiceInteraction = v.object({
  ...call,
  /** Of the `MonitoredAgent` who handles the call. */
  sessionId: text,
  callingName: maybe(v.string()),
  interactionStartTime: maybe(v.number()),
  holdStartTime: maybe(v.number()),
  holdThresholdMs: maybe(v.number()),
});
export type ActiveVoiceInteraction = v.InferOutput<typeof activeVoiceInteraction>;

const waitingVoiceInteraction = v.object({
  ...call,
  callerName: maybe(v.string()),
  callStartTime: v.number(),
  dueDate: maybe(v.number()),
  priority: maybe(v.number()),
});
export type WaitingVoiceInteraction = v.InferOutput<typeof waitingVoiceInteraction>;

const ofQueue = v.tuple([v.number()]);

/** The hub's streams. Each gives an item at once, and another whenever that would differ. */
export const queueStreams = {
  Supervisor: {
    arguments: v.tuple([]),
    item: v.object({ permissions: v.array(v.string()), assistUrl: text }),
  },
  Queues: {
    arguments: v.tuple([]),
    item: v.object({
      /** Otherwise `queues` holds only the new and the changed. */
      isWhole: flag,
      queues: v.array(monitoredQueue),
      removedIds: v.nullish(v.array(v.number()), []),
      serviceLevel: maybe(v.number()),
    }),
  },
  /** Those who are logged on. */
  Agents: { arguments: v.tuple([]), item: v.array(monitoredAgent) },
  ActiveInteractions: { arguments: ofQueue, item: v.array(activeVoiceInteraction) },
  /** Takes the queue's id, and how many to list from its head. */
  WaitingInteractions: {
    arguments: v.tuple([v.number(), v.pipe(v.number(), v.integer(), v.minValue(1))]),
    item: v.object({ interactions: v.array(waitingVoiceInteraction), total: count }),
  },
  /** For the assist page. It ends with the session. */
  DelegationToken: { arguments: v.tuple([]), item: v.string() },
};

export type QueueStream = keyof typeof queueStreams;
export type StreamArguments<Name extends QueueStream> = v.InferOutput<(typeof queueStreams)[Name]['arguments']>;
export type StreamItem<Name extends QueueStream> = v.InferOutput<(typeof queueStreams)[Name]['item']>;
/** As the service sends it. */
export type SentItem<Name extends QueueStream> = v.InferInput<(typeof queueStreams)[Name]['item']>;
