/*
 * Keeps the latest global statistics together with the state of the request for them. Polling
 * actions change the request state, and the selector hands out the figures alone.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import { markFailed, markLoading, markSettled, settled } from './requests';
import type { RootState } from './root';

export interface GlobalStatistics {
  /** Percent. */
  totalServiceLevel: number;
}

/**
 * Starts at 0 percent, so a 0 may also mean that no figures have come yet.
 */
const initialState = settled<GlobalStatistics>({ totalServiceLevel: 0 });

export const globalStatisticsSlice = createSlice({
  name: 'globalStatistics',
  initialState,
  reducers: {
    setGlobalStatisticsRequested: markLoading,
    setGlobalStatisticsFailed: markFailed,
    setGlobalStatisticsSucceeded: (_state, { payload }: PayloadAction<GlobalStatistics>) => settled(payload),
    globalStatisticsPollStart: markSettled,
    globalStatisticsPollStop: markSettled,
  },
});

export const globalStatisticsActions = globalStatisticsSlice.actions;

export const selectGlobalStatistics = (state: RootState) => state.globalStatistics.value;
