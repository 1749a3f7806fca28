/*
 * Holds the agent's calls and moves them from mode to mode. The first call starts through an
 * incoming or outbound reducer, becomes Active in setOnCall, may branch into transfer or
 * conference modes, and ends in setEndCall, after which removeCaller empties the slot. The second
 * call lives beside it while another party is consulted or dialled. Hold, mute and recording share
 * one pattern: the wanted value is stored at once as loading, then success settles it or failure
 * turns it back. That turning back works by negation, so a request has to come before its failure.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import {
  type CallDirection,
  type Caller,
  CallMode,
  INCOMING_MODES,
  SecondCallMode,
  type ServerInitiatedCallType,
} from '../model';
import { callTransferActions, type TransferControl, type TransferField } from './call-transfer';
import { setterFor, signal } from './reducers';
import { type FlagState, failed, flagOff, loading, markSettled, type RequestState, settled } from './requests';

export interface FirstCall {
  audioPathId?: string;
  caller: Caller;
  mode?: CallMode;
  direction?: CallDirection;
  /**
   * Holds the wanted value together with the progress of its request, so the value already shows
   * the new setting while the request is still loading.
   */
  isMuted: FlagState;
  isOnHold: FlagState;
  isRecording: FlagState;
  /** The agent's own end of the call, or refusal to take it. */
  endCall: RequestState<{ callId?: string; ended: boolean }>;
  isDeskPhone: boolean;
  /** What became of it on the agent's phone, where the host can tell. */
  onPhone?: 'ringing' | 'answered' | 'over';
  transferInfoData?: TransferField[];
  /** What the agent has filled in for whoever takes the call next. */
  writtenInfo: TransferControl[];
}

/** The party that is consulted in a warm transfer or dialled for a conference. */
export interface SecondCall {
  isOnHold: FlagState;
  mode?: SecondCallMode;
  callId?: string;
  isAnswered: boolean;
  isRecording: FlagState;
}

/**
 * The destination becomes the caller of the first call. The type may be told later, by an action
 * of its own.
 */
export interface ServerInitiatedCallers {
  origin: Caller;
  destination: Caller;
  type?: ServerInitiatedCallType;
  queueId?: string;
}

export interface CallState {
  firstCall: FirstCall;
  secondCall: SecondCall;
  /** The backend may still dial a second party that the agent has cancelled. */
  isDiallingCancelled: boolean;
  serverInitiatedCallers?: ServerInitiatedCallers;
  /**
   * Undefined means that nothing has been remembered, which is different from false: a failed
   * toggle then leaves it alone.
   */
  wasBeingRecorded?: boolean;
  callIncomingInMirrow: boolean;
  mirrowCallConfirmation: FlagState;
  agentAssistInfo: { isEnabled: boolean; insightsEnabled: boolean; botId?: string };
  endedCallId?: string;
  requestedCallId?: string;
  /** May be picked up without being on the screen: dialled a moment ago, or taken off it by a change of status. */
  awaitedCaller?: Caller;
}

/** A flag concerns the first call alone; naming a call swaps the two. */
export type HoldRequest = boolean | { callId: string; isOnHold: boolean };

/**
 * Assigned whole, so that one step clears the id, mode, answer and flags of the second call. A
 * reducer must not write to it after assigning it in the same run: Immer has not drafted the
 * object yet, and the write would hit this shared constant.
 */
const noSecondCall: SecondCall = { isOnHold: flagOff, isAnswered: false, isRecording: flagOff };

const initialState: CallState = {
  firstCall: {
    caller: {},
    isMuted: flagOff,
    isOnHold: flagOff,
    isRecording: flagOff,
    endCall: settled({ ended: false }),
    isDeskPhone: false,
    writtenInfo: [],
  },
  secondCall: noSecondCall,
  isDiallingCancelled: false,
  callIncomingInMirrow: false,
  mirrowCallConfirmation: flagOff,
  agentAssistInfo: { isEnabled: false, insightsEnabled: false },
};

/**
 * The Record type makes the compiler ask for a mode whenever a new kind of call is added.
 * Click2Dial starts as Dialing, while the other two are presented as incoming.
 */
const serverInitiatedModes: Record<ServerInitiatedCallType, CallMode> = {
  CallbackCall: CallMode.IncomingCallback,
  ScheduledOutboundCall: CallMode.IncomingScheduledCall,
  Click2Dial: CallMode.Dialing,
};

const set = setterFor<CallState>();

/** One whose details are still to come has no mode. */
export const isUnanswered = ({ caller, mode }: FirstCall) =>
  !!caller.callId && (!mode || mode === CallMode.Dialing || INCOMING_MODES.includes(mode));

/** It may be the former one, offered again. */
function begin({ firstCall }: CallState, caller: Caller, direction: CallDirection): void {
  // The mode and the mute, hold and recording flags are left as they are; setting a mode is up to
  // the reducers that call this.
  firstCall.caller = caller;
  firstCall.direction = direction;
  // Without this reset, a call offered again under the same id would still match the stored one,
  // and selectHasAgentEndedCall would take it for ended by the agent.
  firstCall.endCall = initialState.firstCall.endCall;
  firstCall.onPhone = undefined;
  firstCall.writtenInfo = [];
}

/**
 * Makes a reducer that changes the mode and nothing else. Going back to the call or the conference
 * this way therefore leaves the second call and all flags as they were.
 */
const enter = (mode: CallMode) => (state: CallState) => {
  state.firstCall.mode = mode;
};

/**
 * Serves two actions that have the same effect on the state but stay distinct by type. The wanted
 * value is stored before the outcome is known.
 */
function requestRecording(state: CallState, { payload }: PayloadAction<boolean>): void {
  state.firstCall.isRecording = loading(payload);
}

export const callStateSlice = createSlice({
  name: 'callState',
  initialState,
  reducers: {
    setIncomingCall(state, { payload }: PayloadAction<{ caller: Caller; direction: CallDirection }>) {
      begin(state, payload.caller, payload.direction);
      state.firstCall.mode = CallMode.Ringing;
    },
    // Gives the call a caller but no mode, because the kind may not be known yet.
    // setIncomingServerInitiatedOutboundCallType supplies the mode.
    setIncomingServerInitiatedOutboundCall(state, { payload }: PayloadAction<ServerInitiatedCallers>) {
      state.serverInitiatedCallers = payload;
      begin(state, payload.destination, 'inbound');
    },
    setIncomingServerInitiatedOutboundCallType(state, { payload }: PayloadAction<ServerInitiatedCallType | undefined>) {
      // An undefined type clears the stored one but leaves the mode alone. With "Click2Dial" the
      // mode becomes Dialing, even if no server-initiated callers are stored.
      if (state.serverInitiatedCallers) state.serverInitiatedCallers.type = payload;
      if (payload) state.firstCall.mode = serverInitiatedModes[payload];
    },
    setOutboundCallInitiated(state, { payload }: PayloadAction<Caller>) {
      begin(state, payload, 'outbound');
      state.firstCall.mode = CallMode.Dialing;
    },
    setOnCall(state, { payload }: PayloadAction<CallDirection>) {
      // The awaited caller fills an empty slot only; a caller with an id is kept. It is cleared
      // afterwards in both cases, so that a later call cannot take it over.
      if (!state.firstCall.caller.callId && state.awaitedCaller) state.firstCall.caller = state.awaitedCaller;
      state.awaitedCaller = undefined;
      state.firstCall.direction = payload;
      state.firstCall.mode = CallMode.Active;
      // An active call starts with no second party, so whatever a former consultation left is
      // dropped.
      state.secondCall = noSecondCall;
    },
    setFirstCallMode(state, { payload }: PayloadAction<CallMode>) {
      state.firstCall.mode = payload;
    },
    // Keeps the caller, direction and written information, so the ended call can still be shown
    // and worked on. removeCaller takes those away later.
    setEndCall({ firstCall }) {
      firstCall.mode = CallMode.Ended;
      firstCall.isDeskPhone = false;
      firstCall.isMuted = flagOff;
      firstCall.isOnHold = flagOff;
      firstCall.isRecording = flagOff;
    },
    setConferenceMode: enter(CallMode.StartingConference),
    setConferenceSelecting: enter(CallMode.ConferenceSelecting),
    // Both calls change mode in one action, so no subscriber sees the first dialling without the
    // second. setWarmTransferMode does the same.
    setConferenceDiallingMode(state) {
      state.firstCall.mode = CallMode.ConferenceDialling;
      state.secondCall.mode = SecondCallMode.ConferenceDialling;
    },
    setOnConference(state) {
      state.firstCall.mode = CallMode.OnConference;
      // A joined call is no longer held. This also replaces a hold request that is still loading,
      // so its late failure finds nothing to turn back.
      state.firstCall.isOnHold = flagOff;
      state.secondCall = noSecondCall;
    },
    setTransferMode: enter(CallMode.TransferSelecting),
    setWarmTransferMode(state) {
      state.firstCall.mode = CallMode.TransferDialling;
      state.secondCall.mode = SecondCallMode.TransferDialling;
    },
    backToCall: enter(CallMode.Active),
    backToConference: enter(CallMode.OnConference),
    // Empties the slot but does not touch mute, hold, recording or the desk phone flag. Those are
    // switched off by setEndCall, which has to run first if the next call is to start without
    // them.
    removeCaller({ firstCall }) {
      firstCall.caller = {};
      firstCall.mode = undefined;
      firstCall.direction = undefined;
      firstCall.audioPathId = undefined;
      firstCall.transferInfoData = undefined;
      firstCall.writtenInfo = [];
      firstCall.endCall = initialState.firstCall.endCall;
    },
    // The payload is not read here; declaring it gives the action creator its argument. The first
    // call's mode stays as it is, and only the second call's mode, id and answer are cleared.
    setCallEnding(state, _action: PayloadAction<string>) {
      state.secondCall.mode = undefined;
      state.secondCall.callId = undefined;
      state.secondCall.isAnswered = false;
    },
    // The cancelled party keeps its id and gets a mode that selectHasSecondCall counts as no call.
    // If the same id is told again, setSecondCallId leaves this mark in place.
    setSecondCallEnding(state) {
      state.secondCall.mode = SecondCallMode.SecondCallCancelled;
      state.secondCall.isOnHold = flagOff;
      state.firstCall.isOnHold = flagOff;
    },
    /** One that was dropped a moment ago may still count as answered, but the same one may be told of twice. */
    setSecondCallId(state, { payload }: PayloadAction<string>) {
      if (state.secondCall.callId !== payload) state.secondCall = { ...noSecondCall, callId: payload };
    },
    setSecondCallAnswered(state) {
      state.secondCall.isAnswered = true;
    },
    removeSecondCaller(state) {
      state.secondCall = noSecondCall;
    },
    removeServerInitiatedCallers(state) {
      state.serverInitiatedCallers = undefined;
    },
    setFirstCallAudioPathId(state, { payload }: PayloadAction<string>) {
      state.firstCall.audioPathId = payload;
    },
    updateFirstCallerName(state, { payload }: PayloadAction<string>) {
      state.firstCall.caller.name = payload;
    },
    setTransferInfoData(state, { payload }: PayloadAction<TransferField[] | undefined>) {
      state.firstCall.transferInfoData = payload;
    },
    // The id is stored with the request because the success and failure actions carry none and
    // read it back from here.
    endCallRequested(state, { payload: callId }: PayloadAction<string>) {
      state.firstCall.endCall = loading({ callId, ended: false });
    },
    /** On the phone, which tells the backend by itself. */
    setCallDeclined({ firstCall }) {
      // The id comes from the caller, since no endCallRequested has stored one, and the state
      // settles without a loading stage.
      firstCall.endCall = settled({ callId: firstCall.caller.callId, ended: true });
    },
    setOnPhone({ firstCall }, { payload }: PayloadAction<FirstCall['onPhone']>) {
      // News from the phone is ignored once the slot is empty, so a late report does not mark the
      // next call.
      if (firstCall.caller.callId) firstCall.onPhone = payload;
    },
    endCallFailed({ firstCall }) {
      firstCall.endCall = failed({ callId: firstCall.endCall.value.callId, ended: false });
    },
    endCallSucceeded({ firstCall }) {
      firstCall.endCall = settled({ callId: firstCall.endCall.value.callId, ended: true });
    },
    recordByDefault(state) {
      // Sets the value without starting a request, so the loading and error marks stay as they
      // were.
      state.firstCall.isRecording.value = true;
    },
    toggleRecordRequested: requestRecording,
    toggleRecordButton: requestRecording,
    setIsRecordingLastState: set('wasBeingRecorded'),
    setToggleRecordingSucceeded(state) {
      markSettled(state.firstCall.isRecording);
    },
    setToggleRecordingFailed(state) {
      // The value was already changed by the request, so its opposite is the former one: asking
      // for true stores true as loading, and a failure gives back false.
      state.firstCall.isRecording = failed(!state.firstCall.isRecording.value);
      // Undefined has to be left out, because negating it would turn "not remembered" into true.
      if (state.wasBeingRecorded !== undefined) state.wasBeingRecorded = !state.wasBeingRecorded;
    },
    toggleHoldRequested({ firstCall, secondCall }, { payload }: PayloadAction<HoldRequest>) {
      if (typeof payload === 'boolean') {
        firstCall.isOnHold = loading(payload);
        return;
      }
      // Exactly one of two calls is held. With a second call "B", holding "B" gives false here:
      // the first resumes and "B" is held. Holding any other id gives true, and resuming "B" gives
      // true as well.
      const holdsFirst = payload.callId === secondCall.callId ? !payload.isOnHold : payload.isOnHold;
      firstCall.isOnHold = loading(holdsFirst);
      // Without an id there is no second call to hold, and its flag must not start loading.
      if (secondCall.callId) secondCall.isOnHold = loading(!holdsFirst);
    },
    toggleHoldSucceeded({ firstCall, secondCall }) {
      // Both are settled whichever call was named, because the request may have changed both.
      markSettled(firstCall.isOnHold);
      markSettled(secondCall.isOnHold);
      // A mute that was pressed meanwhile is still to come.
      if (!firstCall.isMuted.isLoading || !firstCall.isMuted.value) firstCall.isMuted = flagOff;
    },
    /** What has ended meanwhile, like the second call of those that were joined, is no longer to be turned back. */
    toggleHoldFailed({ firstCall, secondCall }) {
      // Only a loading flag holds a value that was set in advance. Negating a settled false would
      // put a call on hold that nobody asked to hold.
      if (firstCall.isOnHold.isLoading) firstCall.isOnHold = failed(!firstCall.isOnHold.value);
      if (secondCall.isOnHold.isLoading) secondCall.isOnHold = failed(!secondCall.isOnHold.value);
    },
    toggleMuteRequested(state, { payload }: PayloadAction<boolean>) {
      state.firstCall.isMuted = loading(payload);
    },
    toggleMuteSucceeded(state) {
      markSettled(state.firstCall.isMuted);
    },
    toggleMuteFailed(state) {
      state.firstCall.isMuted = failed(!state.firstCall.isMuted.value);
    },
    setCallIncomingInMirrow: set('callIncomingInMirrow'),
    // The two fields move together: an id marks a call as incoming, and undefined clears both.
    setRequestedCallId(state, { payload }: PayloadAction<string | undefined>) {
      state.requestedCallId = payload;
      state.callIncomingInMirrow = payload !== undefined;
    },
    setRequestedDeskphone(state, { payload }: PayloadAction<boolean>) {
      state.firstCall.isDeskPhone = payload;
    },
    // The value stays false until the confirmation succeeds, so loading and failure both read as
    // not confirmed. The direction is not used by the reducer.
    mirrowCallConfirmationRequested(state, _action: PayloadAction<CallDirection>) {
      state.mirrowCallConfirmation = loading(false);
    },
    mirrowCallConfirmationFailed(state, _action: PayloadAction<CallDirection>) {
      state.mirrowCallConfirmation = failed(false);
    },
    mirrowCallConfirmationSucceeded(state) {
      state.mirrowCallConfirmation = settled(true);
    },
    setEndedCallId: set('endedCallId'),
    setAwaitedCaller: set('awaitedCaller'),
    setAgentAssistInfo: set('agentAssistInfo'),
    cleanAgentAssistInfo(state) {
      state.agentAssistInfo = { isEnabled: false, insightsEnabled: false, botId: '' };
    },
    setIsDiallingCancelled: set('isDiallingCancelled'),
    /** Only the one that was cancelled is refused. */
    cancelledPartyDialled(state) {
      state.isDiallingCancelled = false;
    },
    callAcknowledgementFailed: signal<CallDirection>(),
    cleanUpCall: signal(),
  },
  extraReducers: (builder) =>
    builder.addCase(callTransferActions.saveTransferControl, ({ firstCall }, { payload }) => {
      // Answers the same action as the transfer slice, but needs no template. There is one entry
      // per label, with the latest at the end: after A and B, saving A again gives B, A.
      firstCall.writtenInfo = [...firstCall.writtenInfo.filter(({ label }) => label !== payload.label), payload];
    }),
});

export const callStateActions = callStateSlice.actions;
