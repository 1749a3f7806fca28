/*
 * Decides which optional features are on, by asking the host's interop service for each by name.
 * Some features also need a second condition from the agent's settings or the call state.
 */
import { selectIsAgentAssistInsights } from './call-state-selectors';
import { type HostFeature, idleInterop } from './interop';
import { selectPersonalSettings } from './personal-settings';
import type { RootState } from './root';

/**
 * Without a host the idle service answers, and it reports every feature as off.
 */
export const selectKessaInterop = (state: RootState) => state.kessaInterop ?? idleInterop;

export const selectIsHostFeatureOn = (state: RootState, name: HostFeature) =>
  selectKessaInterop(state).isFeatureEnabled(name);

export const selectIsDestinationSearchMultiFields = (state: RootState) =>
  selectIsHostFeatureOn(state, 'destinationSearchMultiFields');
export const selectIsDestinationListMultiFields = (state: RootState) =>
  selectIsHostFeatureOn(state, 'destinationListMultiFields');
export const selectIsEmailTemplatesEnabled = (state: RootState) => selectIsHostFeatureOn(state, 'emailTemplates');
export const selectIsLanguageSelectorEnabled = (state: RootState) => selectIsHostFeatureOn(state, 'languageSelector');
export const selectIsCallNotificationEnabled = (state: RootState) => selectIsHostFeatureOn(state, 'callNotification');
/**
 * The host must allow the feature and the agent must have it turned on. A setting that is absent
 * counts as off.
 */
export const selectIsReturnToPreviousStatusEnabled = (state: RootState) =>
  selectIsHostFeatureOn(state, 'returnToPreviousStatus') && !!selectPersonalSettings(state).statusReturnEnabled;
export const selectIsAiNotesEnabled = (state: RootState) =>
  selectIsHostFeatureOn(state, 'aiClassificationNotes') && selectIsAgentAssistInsights(state);
