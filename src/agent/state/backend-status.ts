/*
 * Records in a single flag whether the backend is down; it starts as false, and the latest
 * `setStatus` simply overwrites it.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { RootState } from './root';

const initialState = { isDown: false };

export const backendSlice = createSlice({
  name: 'backend',
  initialState,
  reducers: {
    setStatus(state, { payload }: PayloadAction<{ isDown: boolean }>) {
      state.isDown = payload.isDown;
    },
  },
});

export const backendActions = backendSlice.actions;

export const selectIsBackendDown = (state: RootState) => state.backendStatus.isDown;
