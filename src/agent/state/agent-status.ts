/*
 * Keeps the agent's status, the progress of a request to change it, and a timer for the time spent
 * in it. `setAgentStatus` brings a new status together with its timer, and each `agentStatusTick`
 * works out the elapsed seconds and whether they exceed the limit. A status to be forced is only
 * noted in the timer, by the tick or by `forceAgentStatus`; no reducer here makes it the current
 * one. Readers find it through the selectors at the end.
 */
import { createAction, createSlice, type PayloadAction } from '@reduxjs/toolkit';
import {
  type AgentRoute,
  AgentStatus,
  AgentStatusPresets,
  OVERTIME_STATUSES,
  RETURNABLE_STATUSES,
  type StatusOption,
  type StatusSettings,
} from '../model';
import { setterFor } from './reducers';
import type { RootState } from './root';
import type { AgentStatusPayload, ForceReason, StatusTimer } from './status-payloads';

export interface AgentStatusState {
  statusAvailability: {
    current: StatusOption;
    previous?: StatusOption;
    /**
     * The last status left that is among `RETURNABLE_STATUSES`, which may lie further back than
     * `previous`.
     */
    previousStatusToReturn?: StatusOption;
    isPending?: boolean;
    isInError?: boolean;
    mirrowPresence?: string;
  };
  settings: StatusSettings;
  timer: StatusTimer;
  activeTab?: AgentRoute;
  /** When the backend last took a status. */
  previousStatusChange: number;
}

export interface ForcedStatus {
  statusName?: AgentStatus;
  reason: ForceReason;
  availabilityStatus?: StatusOption;
  timerActive?: boolean;
}

const initialState: AgentStatusState = {
  statusAvailability: { isInError: false, isPending: false, current: AgentStatusPresets.NOT_READY },
  settings: { forceToAvailable: false, notSetTime: 0, wrapUpTime: 0 },
  timer: { active: false, seconds: 0, showMessage: false },
  previousStatusChange: 0,
};

const set = setterFor<AgentStatusState>();

export const agentStatusSlice = createSlice({
  name: 'agentStatus',
  initialState,
  reducers: {
    setAgentStatus(state, { payload }: PayloadAction<AgentStatusPayload>) {
      const { current, previousStatusToReturn } = state.statusAvailability;
      // Replaces the object whole, so the pending and error flags and the presence last only if
      // the payload brings them. The two previous statuses come after the spread and override the
      // payload's. Going from Available to BusyOnCall to BusyWrappingUp leaves BusyOnCall as
      // `previous` but Available as the one to return to.
      state.statusAvailability = {
        ...payload.statusAvailability,
        previous: current,
        previousStatusToReturn: RETURNABLE_STATUSES.includes(current.status) ? current : previousStatusToReturn,
      };
      // The old timer goes entirely, and with it any forced status it held.
      state.timer = payload.timer;
    },
    // New settings also restart the count from now. `seconds` and `showMessage` keep their old
    // values until the next tick.
    setStatusSettings(state, { payload }: PayloadAction<StatusSettings>) {
      state.settings = payload;
      state.timer.active = true;
      state.timer.initialTime = Date.now();
    },
    agentStatusTick({ timer, settings, statusAvailability }) {
      // A stopped timer keeps its last seconds, message and forced status.
      if (!timer.active) return;
      const { status } = statusAvailability.current;
      // Other statuses get `notSetTime` too, but it has no effect on them, as the overtime list
      // below lets only NotSet and BusyWrappingUp through.
      const limit = status === AgentStatus.BusyWrappingUp ? settings.wrapUpTime : settings.notSetTime;
      // Taken from the clock, not counted up, so late or missed ticks don't falsify it: 90,400 ms
      // give 90. Without a start time the result is 0.
      timer.seconds = Math.floor((Date.now() - (timer.initialTime ?? Date.now())) / 1000);
      // Strictly more than the limit: with 30 seconds allowed, the message appears at 31.
      timer.showMessage = timer.seconds > limit && OVERTIME_STATUSES.includes(status);
      const isForced = timer.showMessage && settings.forceToAvailable;
      // Each active tick writes both fields, so they are emptied again once the status is no
      // longer overdue or forcing is switched off.
      timer.forceStatus = isForced ? AgentStatus.Available : undefined;
      timer.forceStatusReason = isForced ? 'Timer' : undefined;
    },
    // These three change only the flags. The current status stays as it was until `setAgentStatus`
    // is dispatched, after a success as well.
    updateAgentStatusRequested(state) {
      Object.assign(state.statusAvailability, { isPending: true, isInError: false });
    },
    updateAgentStatusFailed(state) {
      Object.assign(state.statusAvailability, { isPending: false, isInError: true });
    },
    updateAgentStatusSuccessful(state) {
      Object.assign(state.statusAvailability, { isPending: false, isInError: false });
    },
    setActiveTab: set('activeTab'),
    setPreviousStatusChange: set('previousStatusChange'),
    // Absent members overwrite as undefined, so a payload without `statusName` withdraws a forced
    // status.
    forceAgentStatus({ timer }, { payload }: PayloadAction<ForcedStatus>) {
      timer.forceStatus = payload.statusName;
      timer.forceStatusReason = payload.reason;
      timer.forceStatusAvailability = payload.availabilityStatus;
      // Stops the timer unless told otherwise, because the next active tick would overwrite the
      // forced status and its reason.
      timer.active = payload.timerActive ?? false;
    },
    setAgentMirrowPresence(state, { payload }: PayloadAction<string>) {
      state.statusAvailability.mirrowPresence = payload;
    },
  },
});

export const agentStatusActions = agentStatusSlice.actions;

/** Only an embedder dispatches it. */
export const setAvailable = createAction<AgentStatusPayload>('SET_AVAILABLE');

export const selectCurrentStatus = (state: RootState) => state.agentStatus.statusAvailability.current;
export const selectCurrentStatusName = (state: RootState) => selectCurrentStatus(state).status;
export const selectCurrentStatusLabel = (state: RootState) => selectCurrentStatus(state).label;
export const selectCurrentAvailability = (state: RootState) => selectCurrentStatus(state).availability;
/**
 * Undefined until the first `setAgentStatus`.
 */
export const selectPreviousStatusName = (state: RootState) => state.agentStatus.statusAvailability.previous?.status;
export const selectPreviousStatusToReturn = (state: RootState) =>
  state.agentStatus.statusAvailability.previousStatusToReturn;
export const selectPreviousStatusChange = (state: RootState) => state.agentStatus.previousStatusChange;
export const selectMirrowPresence = (state: RootState) => state.agentStatus.statusAvailability.mirrowPresence;
export const selectStatusTimer = (state: RootState) => state.agentStatus.timer;
export const selectIsStatusTimerActive = (state: RootState) => selectStatusTimer(state).active;
export const selectShowOverTimeMessage = (state: RootState) => selectStatusTimer(state).showMessage;
export const selectForceStatus = (state: RootState) => selectStatusTimer(state).forceStatus;
export const selectForceStatusReason = (state: RootState) => selectStatusTimer(state).forceStatusReason;
export const selectForceStatusAvailability = (state: RootState) => selectStatusTimer(state).forceStatusAvailability;
export const selectActiveTab = (state: RootState) => state.agentStatus.activeTab;
