/*
 * Holds the interface state shared across the app: the routing flag, the spinner flag and the
 * language. Generated setters write one field at a time, and the language stays undefined until
 * `setLanguage` runs, so readers need a fallback.
 */
import { createSlice } from '@reduxjs/toolkit';
import { setterFor } from './reducers';
import type { RootState } from './root';

export interface AppState {
  isInRouting: boolean;
  isShowSpinner: boolean;
  language?: string;
}

const initialState: AppState = { isInRouting: false, isShowSpinner: false };

const set = setterFor<AppState>();

export const appSlice = createSlice({
  name: 'app',
  initialState,
  reducers: {
    setIsInRouting: set('isInRouting'),
    setIsShowSpinner: set('isShowSpinner'),
    setLanguage: set('language'),
  },
});

export const appActions = appSlice.actions;

export const selectLanguage = (state: RootState) => state.app.language;
export const selectIsInRouting = (state: RootState) => state.app.isInRouting;
export const selectIsShowSpinner = (state: RootState) => state.app.isShowSpinner;
