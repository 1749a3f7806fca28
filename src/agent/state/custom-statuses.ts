/*
 * Keeps the agent's custom statuses as the value of a single request, whose state moves between
 * loading, failed and settled, starting out as settled with an empty list.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { StatusOption } from '../model';
import { markFailed, markLoading, settled } from './requests';
import type { RootState } from './root';

const initialState = settled<StatusOption[]>([]);

export const customStatusesSlice = createSlice({
  name: 'customStatuses',
  initialState,
  reducers: {
    customStatusRequested: markLoading,
    customStatusFailed: markFailed,
    // The new list replaces the old one whole; nothing is merged.
    customStatusSucceeded: (_state, { payload }: PayloadAction<StatusOption[]>) => settled(payload),
  },
});

export const customStatusesActions = customStatusesSlice.actions;

export const selectCustomStatuses = (state: RootState) => state.customStatuses;
export const selectCustomStatusList = (state: RootState) => state.customStatuses.value;
