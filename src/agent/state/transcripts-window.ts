/*
 * Keeps what is asked of the transcripts window apart from the condition it is in. An event action
 * records the wish and the call, and a condition action then reports it done and clears the event.
 * Showing call 'a' gives 'show' while still 'closed', then 'opened' with no event.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { RootState } from './root';

export enum TranscriptsWindowCondition {
  Opened = 'opened',
  Closed = 'closed',
}

export enum TranscriptsWindowEvent {
  Show = 'show',
  Close = 'close',
}

export interface TranscriptsWindowState {
  windowCondition: TranscriptsWindowCondition;
  currentEvent: TranscriptsWindowEvent | null;
  currentCallId: string | null;
}

const initialState: TranscriptsWindowState = {
  windowCondition: TranscriptsWindowCondition.Closed,
  currentEvent: null,
  currentCallId: null,
};

export const transcriptsWindowSlice = createSlice({
  name: 'transcriptsWindow',
  initialState,
  reducers: {
    setTranscriptsWindowEventShow(state, { payload }: PayloadAction<{ callId: string }>) {
      state.currentEvent = TranscriptsWindowEvent.Show;
      state.currentCallId = payload.callId;
    },
    setTranscriptsWindowConditionOpen(state) {
      // The call id stays, so the open window still has its call.
      state.currentEvent = null;
      state.windowCondition = TranscriptsWindowCondition.Opened;
    },
    setTranscriptsWindowEventClose(state, { payload }: PayloadAction<string>) {
      state.currentEvent = TranscriptsWindowEvent.Close;
      state.currentCallId = payload;
    },
    // Forgets the call along with the event.
    setTranscriptsWindowConditionClosed: () => initialState,
  },
});

export const transcriptsWindowActions = transcriptsWindowSlice.actions;

export const selectTranscriptsWindow = (state: RootState) => state.transcriptsWindow;
