import * as v from 'valibot';

/** Below `monitoringHubUrl`. */
export const queuesHubPath = '/v7/hub/queues';

export const supervisorPermissions = ['queueInteractions', 'agentsInHierarchy'] as const;
export type SupervisorPermission = (typeof supervisorPermissions)[number];

// Points in time are milliseconds since the epoch.

const monitoredQueue = v.object({
  id: v.number(),
  name: v.string(),
  type: v.string(),
  waiting: v.number(),
  /** Of the waiting, those who have waited longer than the queue allows. */
  exceeding: v.number(),
  /** The start of the longest current wait. */
  minStartTime: v.optional(v.number()),
  callbacks: v.number(),
  agentsLogged: v.number(),
  agentsAvailable: v.number(),
  /** The supervisor works in this queue. */
  joinLeaveState: v.boolean(),
});
export type MonitoredQueue = v.InferOutput<typeof monitoredQueue>;

const monitoredAgent = v.object({
  /** Names the agent's session towards supervisors. Unlike the session's own id, it is no credential. */
  sessionId: v.string(),
  name: v.string(),
  title: v.string(),
  team: v.string(),
  status: v.string(),
  activity: v.optional(v.string()),
  statusStartTime: v.number(),
  queueIds: v.array(v.number()),
});
export type MonitoredAgent = v.InferOutput<typeof monitoredAgent>;

const call = {
  interactionId: v.string(),
  callingNumber: v.optional(v.string()),
  interactionThresholdMs: v.optional(v.number()),
};

const activeVoiceInteraction = v.object({
  ...call,
  /** Of the `MonitoredAgent` who handles the call. */
  sessionId: v.string(),
  callingName: v.optional(v.string()),
  interactionStartTime: v.optional(v.number()),
  holdStartTime: v.optional(v.number()),
  holdThresholdMs: v.optional(v.number()),
});
export type ActiveVoiceInteraction = v.InferOutput<typeof activeVoiceInteraction>;

const waitingVoiceInteraction = v.object({
  ...call,
  callerName: v.optional(v.string()),
  callStartTime: v.number(),
  dueDate: v.optional(v.number()),
  priority: v.optional(v.number()),
});
export type WaitingVoiceInteraction = v.InferOutput<typeof waitingVoiceInteraction>;

const ofQueue = v.tuple([v.number()]);

/** The hub's streams. Each gives an item at once, and another whenever that would differ. */
export const queueStreams = {
  Supervisor: {
    arguments: v.tuple([]),
    item: v.object({ permissions: v.array(v.string()), assistUrl: v.pipe(v.string(), v.url()) }),
  },
  Queues: {
    arguments: v.tuple([]),
    item: v.object({
      /** Otherwise `queues` holds only the new and the changed. */
      isWhole: v.boolean(),
      queues: v.array(monitoredQueue),
      removedIds: v.array(v.number()),
      serviceLevel: v.optional(v.number()),
    }),
  },
  /** Those who are logged on. */
  Agents: { arguments: v.tuple([]), item: v.array(monitoredAgent) },
  ActiveInteractions: { arguments: ofQueue, item: v.array(activeVoiceInteraction) },
  /** Takes the queue's id, and how many to list from its head. */
  WaitingInteractions: {
    arguments: v.tuple([v.number(), v.pipe(v.number(), v.integer(), v.minValue(1))]),
    item: v.object({ interactions: v.array(waitingVoiceInteraction), total: v.number() }),
  },
  /** For the assist page. It ends with the session. */
  DelegationToken: { arguments: v.tuple([]), item: v.string() },
};

export type QueueStream = keyof typeof queueStreams;
export type StreamArguments<Name extends QueueStream> = v.InferOutput<(typeof queueStreams)[Name]['arguments']>;
export type StreamItem<Name extends QueueStream> = v.InferOutput<(typeof queueStreams)[Name]['item']>;
