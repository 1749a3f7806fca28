/*
 * Keeps the agent's figures for the day as the value of one request, which starts out settled with
 * zeros, so views have numbers to show before the first answer.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import { markFailed, markLoading, settled } from './requests';
import type { RootState } from './root';

/**
 * Also the source of the DailyStatistics type, so a field added here is at once required in the
 * payload of dailyStatisticsSucceeded.
 */
const noStatistics = {
  averageWrapUpTime: 0,
  averageCallTime: 0,
  totalAvailableTime: 0,
  totalWrapUpTime: 0,
  totalNotReadyTime: 0,
  totalOnCallTime: 0,
  totalOnBreakTime: 0,
  totalOnOtherTime: 0,
  callsHandled: 0,
  transferOut: 0,
  missedCalls: 0,
};

/** Times are in seconds. */
export type DailyStatistics = typeof noStatistics;

const initialState = settled(noStatistics);

export const dailyStatisticsSlice = createSlice({
  name: 'dailyStatistics',
  initialState,
  reducers: {
    dailyStatisticsRequested: markLoading,
    dailyStatisticsFailed: markFailed,
    dailyStatisticsSucceeded: (_state, { payload }: PayloadAction<DailyStatistics>) => settled(payload),
  },
});

export const dailyStatisticsActions = dailyStatisticsSlice.actions;

export const selectDailyStatistics = (state: RootState) => state.dailyStatistics.value;
