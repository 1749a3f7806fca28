/*
 * Keeps the personal settings as one request record that starts out settled with defaults, so the
 * selectors have a value to read before anything is loaded. Loading and failing change just the
 * two status flags and leave the former settings in force, while success replaces them whole.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import { TransferStatusMode } from '../model';
import { markFailed, markLoading, settled } from './requests';
import type { RootState } from './root';

export interface PersonalSettings {
  noneProvided: boolean;
  isCallRecordingEnabled: boolean;
  clidName?: string;
  clidNumber?: string;
  transferStatusMode?: TransferStatusMode;
  supervisedCallTransferTimeout?: number;
  unsupervisedCallTransferTimeout?: number;
  dialoutMsTimeout?: number;
  showChatVisitorIpAddress?: boolean;
  summarizationEnabled?: boolean;
  statusReturnEnabled?: boolean;
}

export const defaultPersonalSettings: PersonalSettings = {
  noneProvided: true,
  isCallRecordingEnabled: false,
  transferStatusMode: TransferStatusMode.Legacy,
  summarizationEnabled: false,
};

/**
 * isLoading is false before the first request too, so it does not tell these defaults from loaded
 * settings.
 */
const initialState = settled(defaultPersonalSettings);

export const personalSettingsSlice = createSlice({
  name: 'personalSettings',
  initialState,
  reducers: {
    setPersonalSettingsRequested: markLoading,
    setPersonalSettingsFailed: markFailed,
    // Nothing is merged with the defaults: a payload without transferStatusMode leaves it
    // undefined, not Legacy.
    setPersonalSettingsSucceeded: (_state, { payload }: PayloadAction<PersonalSettings>) => settled(payload),
  },
});

export const personalSettingsActions = personalSettingsSlice.actions;

export const selectPersonalSettings = (state: RootState) => state.personalSettings.value;
export const selectTransferStatusMode = (state: RootState) => selectPersonalSettings(state).transferStatusMode;
export const selectShowChatVisitorIpAddress = (state: RootState) =>
  selectPersonalSettings(state).showChatVisitorIpAddress;
export const selectIsSummarizationEnabled = (state: RootState) => selectPersonalSettings(state).summarizationEnabled;
