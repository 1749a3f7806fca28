import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { RootState } from './root';

export interface Toast {
  text: string;
  type: 'red' | 'orange' | 'default';
  /** Milliseconds; with 0 it stays until it is closed. */
  ttl?: number;
}

export interface ToastState {
  toast?: Toast;
}

const initialState: ToastState = {};

export const toastSlice = createSlice({
  name: 'toast',
  initialState,
  reducers: {
    showToast(state, { payload }: PayloadAction<Toast>) {
      state.toast = payload;
    },
    clear: () => initialState,
  },
});

export const toastActions = toastSlice.actions;

export const selectToast = (state: RootState) => state.toast.toast;
