/*
 * Stores queue figures as they are delivered. Each of the three reducers overwrites one member
 * with its payload, and none is derived from another, so the total can differ from the length of
 * the list.
 */
import { createSlice } from '@reduxjs/toolkit';
import { setterFor } from './reducers';
import type { RootState } from './root';

export interface QueueRow {
  id: string;
  name: string;
  interactions: number;
  /** Seconds. */
  waitTime: number;
  agents: number;
  available: number;
  healthy: boolean;
  type?: string;
}

export interface QueuesExceeding {
  queuesExceeding: number;
  longestWaitQueueName: string;
  longestWait: number;
}

export interface QueuesState {
  queues: QueueRow[];
  totalQueues: { total: number };
  queuesExceeding: QueuesExceeding;
}

const initialState: QueuesState = {
  queues: [],
  totalQueues: { total: 0 },
  queuesExceeding: { queuesExceeding: 0, longestWaitQueueName: '', longestWait: 0 },
};

/**
 * The state type is fixed first so that each key below types its own payload: 'totalQueues' takes
 * { total: 3 }, not a bare 3.
 */
const set = setterFor<QueuesState>();

export const queuesSlice = createSlice({
  name: 'queues',
  initialState,
  reducers: {
    setQueues: set('queues'),
    setTotalQueues: set('totalQueues'),
    setQueuesExceeding: set('queuesExceeding'),
  },
});

export const queuesActions = queuesSlice.actions;

export const selectQueues = (state: RootState) => state.queues.queues;
export const selectQueuesExceeding = (state: RootState) => state.queues.queuesExceeding;
export const selectTotalQueues = (state: RootState) => state.queues.totalQueues;
/**
 * Where a name occurs twice the first row wins. An unknown or undefined name gives undefined.
 */
export const selectQueueByName = (state: RootState, name: string | undefined) =>
  selectQueues(state).find((queue) => queue.name === name);
