/*
 * Holds what the agent enters to classify an interaction, the settings that govern it and the
 * progress of fetching and saving. Updates are merged into the current disposition, and a save
 * request takes a prepared copy of what it is given. A disposition whose saving is postponed moves
 * to unsaved under the id of its interaction, where it outlives the clearing of everything else.
 * The selectors at the end derive from mode and validity whether the agent has done what is asked.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import {
  type CallDirection,
  type ClassificationChannel,
  type ClassificationList,
  type ClassificationSet,
  type ClassificationSettings,
  type DispositionData,
  initialDisposition,
  mergeDisposition,
  prepareDisposition,
} from '../model';
import { setterFor, signal } from './reducers';
import { type FlagState, failed, flagOff, loading, type RequestState, settled } from './requests';
import type { RootState } from './root';

export interface ClassificationState {
  initialFetched: FlagState;
  queueLevelFetched: FlagState;
  /**
   * The call id goes with the flag in one object, so setClassificationActive replaces both
   * together and an old id can't stay behind.
   */
  isActive: { isActive: boolean; callId?: string };
  isEnabled: boolean;
  isRequired: boolean;
  isValid: boolean;
  isEdited: boolean;
  settings: { initial?: ClassificationSettings };
  settingsForCurrentInteraction?: ClassificationSet;
  /**
   * Built up piece by piece through updateCurrentDisposition. It is separate from saveDisposition,
   * so a save that fails doesn't touch what was entered.
   */
  currentDisposition: DispositionData;
  saveDisposition: RequestState<DispositionData | undefined>;
  /** What is sent again while the agent goes on, by the id of its call, chat or e-mail. */
  unsaved: Record<string, DispositionData>;
}

/** What the agent has entered for an interaction that is over. */
export interface ClosedClassification {
  channel: ClassificationChannel;
  /** That of the call, the chat or the e-mail. */
  id: string;
  sessionId: string;
  dispositionData: DispositionData;
  /** Others have ended the wrap-up, so the agent can't mend what the backend refuses. */
  isCutShort?: boolean;
}

/**
 * The caller types aren't saved as such: they are handed to prepareDisposition together with the
 * data.
 */
export interface DispositionToSave {
  dispositionData: DispositionData;
  callerTypes?: ClassificationList;
}

const initialState: ClassificationState = {
  initialFetched: flagOff,
  queueLevelFetched: flagOff,
  isActive: { isActive: false },
  isEnabled: false,
  isRequired: false,
  isValid: false,
  isEdited: false,
  settings: {},
  currentDisposition: initialDisposition,
  saveDisposition: settled(undefined),
  unsaved: {},
};

const set = setterFor<ClassificationState>();

function forgetUnsaved({ unsaved }: ClassificationState, { payload: id }: PayloadAction<string>) {
  // Serves both the start of a saving and the end of a postponed one. Deleting an id that isn't
  // there does nothing, so neither has to know whether something was stored.
  delete unsaved[id];
}

export const classificationSlice = createSlice({
  name: 'classification',
  initialState,
  reducers: {
    initialClassificationRequested(state) {
      // The flag goes back to false while a new fetch runs, and only success sets it to true.
      // Settings from an earlier fetch stay in place meanwhile, even if this one fails.
      state.initialFetched = loading(false);
    },
    initialClassificationFailed(state) {
      state.initialFetched = failed(false);
    },
    initialClassificationSucceeded(state, { payload }: PayloadAction<ClassificationSettings>) {
      state.initialFetched = settled(true);
      state.settings.initial = payload;
    },
    queueLevelClassificationRequested(state) {
      state.queueLevelFetched = loading(false);
    },
    queueLevelClassificationFailed(state) {
      state.queueLevelFetched = failed(false);
    },
    queueLevelClassificationSucceeded(state) {
      // Only the fact of the fetch is kept here. The settings that apply to the interaction are
      // put in by setSettingsForCurrentInteraction.
      state.queueLevelFetched = settled(true);
    },
    setClassificationEnabled: set('isEnabled'),
    setClassificationRequired: set('isRequired'),
    setClassificationValid: set('isValid'),
    setClassificationEdited: set('isEdited'),
    setClassificationActive: set('isActive'),
    setSettingsForCurrentInteraction: set('settingsForCurrentInteraction'),
    updateCurrentDisposition(
      state,
      { payload }: PayloadAction<{ dispositionData: DispositionData; isEditedByUser: boolean }>,
    ) {
      state.currentDisposition = mergeDisposition(state.currentDisposition, payload.dispositionData);
      // The latest update decides: after one by the user and then one with isEditedByUser false,
      // the disposition counts as not edited.
      state.isEdited = payload.isEditedByUser;
    },
    clearDispositionSubSubjectData(state) {
      delete state.currentDisposition.subSubject;
      delete state.currentDisposition.subSubjectDetail;
    },
    saveDispositionRequested(
      state,
      { payload }: PayloadAction<DispositionToSave & { callId: string; direction: CallDirection }>,
    ) {
      // The call id and the direction travel in the payload but aren't kept in the state.
      state.saveDisposition = loading(prepareDisposition(payload.dispositionData, payload.callerTypes));
    },
    saveEmailDispositionRequested(state, { payload }: PayloadAction<DispositionToSave>) {
      state.saveDisposition = loading(prepareDisposition(payload.dispositionData, payload.callerTypes));
    },
    wrapUpCutShort: signal(),
    savingBegun: forgetUnsaved,
    savingPostponed({ unsaved }, { payload: { id, dispositionData } }: PayloadAction<ClosedClassification>) {
      // One entry for each interaction: postponing the same id again replaces the earlier data.
      unsaved[id] = dispositionData;
    },
    postponedSavingEnded: forgetUnsaved,
    saveDispositionFailed(state) {
      state.saveDisposition = failed(undefined);
    },
    saveDispositionSucceeded(state) {
      state.saveDisposition = settled(undefined);
    },
    // The unsaved dispositions belong to interactions that are over and still have to be sent, so
    // they are carried across. All else returns to its start, the initial settings and the fetched
    // flags included, so selectInitialClassificationSettings gives undefined until the next
    // successful fetch.
    clearDispositionData: ({ unsaved }) => ({ ...initialState, unsaved }),
  },
});

export const classificationActions = classificationSlice.actions;

export const selectClassification = (state: RootState) => state.classification;
export const selectIsClassificationEnabled = (state: RootState) => state.classification.isEnabled;
export const selectIsClassificationRequired = (state: RootState) => state.classification.isRequired;
export const selectIsClassificationValid = (state: RootState) => state.classification.isValid;
export const selectIsClassificationEdited = (state: RootState) => state.classification.isEdited;
export const selectIsClassificationActive = (state: RootState) => state.classification.isActive.isActive;
export const selectClassificationCallId = (state: RootState) => state.classification.isActive.callId;
export const selectInitialClassificationSettings = (state: RootState) => state.classification.settings.initial;
export const selectClassificationSettingsForInteraction = (state: RootState) =>
  state.classification.settingsForCurrentInteraction;
/**
 * Undefined when nothing is waiting under this id, although the index type doesn't say so.
 */
export const selectUnsavedDisposition = (state: RootState, id: string) => state.classification.unsaved[id];
export const selectCurrentDisposition = (state: RootState) => state.classification.currentDisposition;
/**
 * Missing settings count as 'DISABLED' here, while selectIsChatClassificationEnabled takes missing
 * settings for enabled.
 */
export const selectClassificationMode = (state: RootState) =>
  selectClassificationSettingsForInteraction(state)?.mode ?? 'DISABLED';
export const selectIsClassificationOptional = (state: RootState) =>
  ['OPTIONAL', 'OPTIONAL_WITH_WARNINGS'].includes(selectClassificationMode(state));

export function selectIsClassificationSatisfied(state: RootState): boolean {
  // An optional classification has to be valid too: 'OPTIONAL' with isValid false gives false.
  // With 'DISABLED' nothing is asked, so the answer is true whatever isValid says.
  const isAsked = selectClassificationMode(state) === 'MANDATORY' || selectIsClassificationOptional(state);
  return !isAsked || selectIsClassificationValid(state);
}
