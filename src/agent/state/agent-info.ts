/*
 * Keeps the agent's name and number in the store, empty until they are set.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { AgentInfo } from '../model';
import type { RootState } from './root';

const initialState: AgentInfo = {};

export const agentInfoSlice = createSlice({
  name: 'agentInfo',
  initialState,
  reducers: {
    // Replaces the whole state instead of merging: a payload with only a name drops the number.
    setAgentInfo: (_state, { payload }: PayloadAction<AgentInfo>) => payload,
  },
});

export const agentInfoActions = agentInfoSlice.actions;

export const selectAgentInfo = (state: RootState) => state.agentInfo;
