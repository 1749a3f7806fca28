import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { RootState } from './root';

export interface Toast {
  /** Of the application's own texts: it can be translated anew, and withdrawn. */
  key?: string;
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
    /** Whoever shows it takes a toast without a text away. */
    withdraw(state, { payload: key }: PayloadAction<string>) {
      if (!state.toast || state.toast.key === key) state.toast = { key, text: '', type: 'default' };
    },
    clear: () => initialState,
  },
});

export const toastActions = toastSlice.actions;

export const selectToast = (state: RootState) => state.toast.toast;
