/*
 * Arranges the caller ids an agent may present and keeps the chosen ones. A loaded list is ordered
 * so that its first entry is the default, and the options for display are built from it in two
 * groups. The caller's own number can be added to the first group and taken out again, and it is
 * kept in the list and the options alike. Choices are made by id and looked up in that list, so it
 * has to be loaded before them.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import { newGuid } from '#shared/values/new-guid';
import { markFailed, markLoading, type RequestState, settled } from './requests';
import type { RootState } from './root';

/** The id of the entry that presents the caller's own number. */
export const CALLERS_ID = 'callersId';

export interface CallerId {
  id: string;
  callingName: string;
  callingNumber: string;
  callerIdType: 'Global' | 'Team' | 'Other' | 'Default';
  isDummy?: boolean;
}

export interface CallerIdOption {
  id: string;
  value: string;
  secondaryInfo: string;
  isDummy?: boolean;
}

export interface CallerIdState {
  isReady: boolean;
  callerIds: RequestState<CallerId[]>;
  /** Two groups: the default, and the others. */
  options: [CallerIdOption[], CallerIdOption[]?];
  transferConference?: CallerId;
  default?: CallerId;
  preselectedCallerId?: PreselectedCallerIds;
}

export type PreselectedCallerIds = Partial<Record<'transferConference' | 'outbound', string>>;

const initialState: CallerIdState = { isReady: false, callerIds: settled([]), options: [[]] };

const ofType = (list: CallerId[], type: CallerId['callerIdType']) =>
  list.filter(({ callerIdType }) => callerIdType === type);

const toOption = ({ id, callingName, callingNumber }: CallerId): CallerIdOption => ({
  id,
  value: callingName,
  secondaryInfo: callingNumber,
});

/**
 * An unknown id gives undefined, so choosing one clears the choice.
 */
const byId = (state: CallerIdState, id: string) => state.callerIds.value.find((callerId) => callerId.id === id);

/**
 * Puts the default first and returns at least one entry. Only the first Team and the first Global
 * id are considered.
 */
function defaultAndOthers(list: CallerId[]): [CallerId, ...CallerId[]] {
  const [global] = ofType(list, 'Global');
  const [team] = ofType(list, 'Team');
  const others = ofType(list, 'Other');
  // The global id stays available at the end, unless another entry already has its name. Team T,
  // global G and others A and B give T, A, B, G; if A is named like G, the result is T, A, B.
  if (team && global && others.every(({ callingName }) => callingName !== global.callingName))
    return [team, ...others, global];
  const own = team ?? global;
  if (own) return [own, ...others];
  const [first] = others;
  // With neither a team nor a global id, the first of the others is promoted. Filtering by id
  // keeps it from being listed twice.
  if (first) return [{ ...first, callerIdType: 'Default' }, ...others.filter(({ id }) => id !== first.id)];
  // The dummy keeps the list from being empty, so the code that takes the first entry always finds
  // one.
  return [{ id: newGuid(), callingName: '', callingNumber: '', callerIdType: 'Default', isDummy: true }];
}

function hideCallersId(state: CallerIdState): void {
  // A single option is the default by itself, so there is nothing to take out.
  if (state.options[0].length === 1) return;
  state.callerIds.value = state.callerIds.value.filter(({ id }) => id !== CALLERS_ID);
  state.options[0] = state.options[0].filter(({ id }) => id !== CALLERS_ID);
}

export const callerIdSlice = createSlice({
  name: 'callerId',
  initialState,
  reducers: {
    setAvailableCallersInfoRequested(state) {
      markLoading(state.callerIds);
    },
    setAvailableCallersInfoFailed(state) {
      markFailed(state.callerIds);
    },
    setAvailableCallersInfoSucceeded(state, { payload }: PayloadAction<CallerId[]>) {
      const [first, ...others] = defaultAndOthers(payload);
      const { id, callingName, callingNumber, callerIdType, isDummy = false } = first;
      // A team or global default is shown under a general label, while a promoted one keeps its
      // own name.
      const value = callerIdType === 'Default' ? callingName : 'My Default ID';
      state.callerIds = settled([first, ...others]);
      state.default = { id, callingName, callingNumber, callerIdType, isDummy };
      // Only the options of the second group are sorted by name; the stored list keeps its order,
      // because its first entry has to remain the default. Replacing both also drops a caller's
      // own number that was shown before.
      state.options = [
        [{ ...toOption(first), value, isDummy }],
        others.map(toOption).sort((a, b) => Number(a.value > b.value) - Number(a.value < b.value)),
      ];
    },
    setTransferConferenceCallerId(state, { payload }: PayloadAction<{ id: string }>) {
      state.transferConference = byId(state, payload.id);
    },
    setDefaultCallerId(state, { payload }: PayloadAction<{ id: string }>) {
      state.default = byId(state, payload.id);
    },
    resetDefaultCallerIdToDefault(state) {
      // Relies on the default being first in the list, as defaultAndOthers puts it.
      state.default = state.callerIds.value[0];
    },
    showCallersId(state, { payload: callingNumber }: PayloadAction<string>) {
      // Takes out a number shown earlier, so a second one replaces it instead of being listed
      // beside it.
      hideCallersId(state);
      // Has to be read after hiding, which may put a new array in this place.
      const [group] = state.options;
      // Before the list is loaded the group is empty, and nothing is added.
      if (group.length !== 1) return;
      const callersId: CallerId = { id: CALLERS_ID, callingName: "Caller's ID", callingNumber, callerIdType: 'Other' };
      state.callerIds.value.push(callersId);
      group.push(toOption(callersId));
      // A dummy cannot be presented, so the first real entry becomes the default. As a dummy
      // stands alone in the list, that is the number just added.
      if (group[0]?.isDummy) state.default = state.callerIds.value.find(({ isDummy }) => !isDummy);
    },
    hideCallersId,
    setIsReady(state, { payload }: PayloadAction<boolean>) {
      state.isReady = payload;
    },
    setPreselectedCallerId(state, { payload }: PayloadAction<PreselectedCallerIds>) {
      // Merges the two purposes, so giving only outbound keeps the id for transferConference.
      state.preselectedCallerId = { ...state.preselectedCallerId, ...payload };
    },
  },
});

export const callerIdActions = callerIdSlice.actions;

export const selectCallerIdState = (state: RootState) => state.callerId;
export const selectDefaultCallerId = (state: RootState) => state.callerId.default;
export const selectTransferConferenceCallerId = (state: RootState) => state.callerId.transferConference;

/**
 * Goes by type and not by position: team, then global, then a promoted or dummy default. It does
 * not depend on what the agent has chosen, and is undefined for an empty list.
 */
export function selectPreferredCallerId(state: RootState): CallerId | undefined {
  const list = state.callerId.callerIds.value;
  return ofType(list, 'Team')[0] ?? ofType(list, 'Global')[0] ?? ofType(list, 'Default')[0];
}
