/*
 * Tracks the loading of a call summary in two stages: first the list of recent calls that have
 * one, then the summary itself.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { RecentCall, TranscriptSummary } from '#shared/contact-center/transcripts';
import type { RequestStatus } from './requests';
import type { RootState } from './root';

export type CallSummary = RecentCall & TranscriptSummary;

export interface CallSummaryState extends RequestStatus {
  summary?: CallSummary;
  callsWithSummary?: RecentCall[];
}

const initialState: CallSummaryState = { isLoading: false, isInError: false };

export const callSummarySlice = createSlice({
  name: 'callSummary',
  initialState,
  reducers: {
    // Returns a new state instead of changing the old one, so the former list and summary
    // disappear with it.
    setRecentCallSummaryRequested: () => ({ isLoading: true, isInError: false }),
    setCallSummaryFailed: () => ({ isLoading: false, isInError: true }),
    setCallsWithSummarySucceeded(state, { payload }: PayloadAction<RecentCall[]>) {
      state.callsWithSummary = payload;
      state.summary = undefined;
      // With calls in the list, loading goes on until the summary arrives; an empty list ends it,
      // as there is nothing left to wait for.
      state.isLoading = payload.length > 0;
    },
    setCallSummarySucceeded: (_state, { payload }: PayloadAction<CallSummary>) => ({
      ...initialState,
      summary: payload,
    }),
    clearCallSummary: () => initialState,
  },
});

export const callSummaryActions = callSummarySlice.actions;

export const selectCallSummary = (state: RootState) => state.callSummary;
