/*
 * Keeps the app's configuration, the backend version, the mode and the app version in one Redux
 * slice. The configuration and the backend version are held as request states, which their
 * requested, failed and succeeded actions replace as a whole. The selectors hide that wrapping by
 * reading `.value`, so a caller sees undefined until an answer has been stored. They look for the
 * slice under `applicationConfigState`, so the root state has to mount it there.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { AppConfig, AppMode } from '../model';
import { setterFor } from './reducers';
import { failed, loading, type RequestState, settled } from './requests';
import type { RootState } from './root';

export interface AppConfigState {
  mode?: AppMode;
  applicationConfig: RequestState<AppConfig | undefined>;
  backendVersion: RequestState<string | undefined>;
  appVersion?: string;
}

const initialState: AppConfigState = { applicationConfig: settled(undefined), backendVersion: settled(undefined) };

const set = setterFor<AppConfigState>();

export const appConfigSlice = createSlice({
  name: 'appConfig',
  initialState,
  reducers: {
    setAppType: set('mode'),
    setAppVersion: set('appVersion'),
    appConfigRequested(state) {
      // Replaces the whole request state, so a reload drops the configuration loaded before, and
      // the feature selectors read as off or undefined until the answer arrives.
      state.applicationConfig = loading(undefined);
    },
    appConfigFailed(state) {
      state.applicationConfig = failed(undefined);
    },
    appConfigSucceeded(state, { payload }: PayloadAction<AppConfig>) {
      state.applicationConfig = settled(payload);
    },
    backendVersionRequested(state) {
      state.backendVersion = loading(undefined);
    },
    backendVersionFailed(state) {
      state.backendVersion = failed(undefined);
    },
    backendVersionSucceeded(state, { payload }: PayloadAction<string | undefined>) {
      state.backendVersion = settled(payload);
    },
    toggleEmailFeature(state, { payload }: PayloadAction<boolean>) {
      // Without a loaded configuration the toggle is dropped, not remembered, and a configuration
      // that arrives later replaces whatever was toggled here.
      if (state.applicationConfig.value) state.applicationConfig.value.emailEnabled = payload;
    },
  },
});

export const appConfigActions = appConfigSlice.actions;

export const selectAppConfigState = (state: RootState) => state.applicationConfigState;
export const selectAppConfig = (state: RootState) => state.applicationConfigState.applicationConfig.value;
export const selectAppMode = (state: RootState) => state.applicationConfigState.mode;
export const selectIsMirrowMode = (state: RootState) => selectAppMode(state) === 'mirrow';
/**
 * The double negation makes a missing configuration, a missing field and a false one all read as
 * false, while `selectIsChatEnabled` and `selectIsEmailEnabled` pass undefined through.
 */
export const selectIsConfigFeatureOn = (state: RootState, name: keyof AppConfig) => !!selectAppConfig(state)?.[name];
export const selectIsChatEnabled = (state: RootState) => selectAppConfig(state)?.chatEnabled;
export const selectIsMultichatEnabled = (state: RootState) => selectIsConfigFeatureOn(state, 'multichatEnabled');
export const selectIsEmailEnabled = (state: RootState) => selectAppConfig(state)?.emailEnabled;
export const selectAppInsightsConfig = (state: RootState) => selectAppConfig(state)?.appInsights;
export const selectBackendVersion = (state: RootState) => state.applicationConfigState.backendVersion.value;
